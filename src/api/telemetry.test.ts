/*
 * Sends three kinds of report to a local server, then reads back its log of POST calls to check
 * path, status and body.
 */
import { expect, test } from "vitest";
import { recordClientIssue, recordTrafficSource, recordUserBehaviors } from "./telemetry";
import { signInToTestServer } from "./testing";

test("reports arrive in the form that the server takes", async () => {
  const { send, token } = await signInToTestServer();
  const event = { action: "trainer_spin", metadata: { n: 1 } } as const;
  const issue = {
    source: "miniapp",
    code: "uncaught",
    message: "it broke",
    appVersion: "0.5.170",
    correlationId: "7",
    context: { route: "home" },
  } as const;
  await recordUserBehaviors(token, [event]);
  await recordClientIssue(token, issue);
  await recordTrafficSource(token, "tga_spring");

  const { body } = await send("GET /local/calls?method=POST");
  const calls = body.calls ?? body;
  // Logged calls may carry further fields, but there must be exactly these three, in the order in
  // which they were awaited above.
  expect(calls).toMatchObject([
    { path: "/v1/user-behaviors", status: 200, body: { events: [event] } },
    { path: "/v1/client-issues", status: 200, body: issue },
    { path: "/v1/traffic-source", status: 200, body: { source: "tga_spring" } },
  ]);
});
