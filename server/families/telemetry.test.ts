/*
 * Posts good and bad reports to the three telemetry routes of a test server and compares nothing
 * but status codes: 200 for a well-formed report with a token, 401 without one, and 400 for a body
 * that breaks a rule.
 */
import { expect, test } from "vitest";
import { openTestServer } from "../testing";

test("what the client reports is taken from those who are signed in, in the agreed form", async () => {
  const { send, signUp } = await openTestServer();
  const token = await signUp();
  const view = { action: "section_view", metadata: {} };
  const issue = { source: "miniapp", code: "uncaught", message: "TypeError" };
  const statusOf = async (path: string, body: object, bearer?: string) =>
    (await send(`POST /v1/${path}`, body, bearer)).status;

  expect(await statusOf("user-behaviors", { events: [view] }, token)).toBe(200);
  expect(await statusOf("user-behaviors", view, token)).toBe(200);
  expect(await statusOf("client-issues", issue, token)).toBe(200);
  expect(await statusOf("traffic-source", { source: "tga_spring" }, token)).toBe(200);

  expect(await statusOf("user-behaviors", { events: [view] })).toBe(401);
  // One more than a batch may hold. The view itself is valid, so the number alone can bring the
  // 400.
  expect(await statusOf("user-behaviors", { events: Array(21).fill(view) }, token)).toBe(400);
  expect(await statusOf("user-behaviors", { events: [{ action: "free text" }] }, token)).toBe(400);
  expect(await statusOf("client-issues", { ...issue, message: "" }, token)).toBe(400);
  expect(await statusOf("traffic-source", { source: "trainer" }, token)).toBe(400);
});
