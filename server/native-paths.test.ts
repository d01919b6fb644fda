/*
 * Spends a quota under a phone path and checks that phone and web then read the same counters,
 * that a missing token gives 401 and an unknown path 404.
 */
import { expect, test } from "vitest";
import { openTestServer } from "./testing";

test("a phone app gets the web's answers under its own paths", async () => {
  const { send, signUp } = await openTestServer();
  const token = await signUp();
  const use = { key: "spin", idempotencyKey: "spin:1" };
  await send("POST /v1/native/me/quotas/consume", use, token);

  const counters = await send("GET /v1/native/me/quotas?x=1", undefined, token);
  expect(counters.body).toEqual((await send("GET /v1/me/quotas", undefined, token)).body);
  expect(counters.body.counters.spin.used).toBe(1);
  expect((await send("GET /v1/native/me/quotas")).status).toBe(401);
  expect((await send("GET /v1/native/nowhere", undefined, token)).status).toBe(404);

  // One entry for each request, under the path that was asked for: an inner pass to the web's
  // route adds none, and the refused call is listed too.
  const calls = (await send("GET /local/calls?path=*quotas*")).body;
  expect(calls.map(({ path }: { path: string }) => path)).toEqual([
    "/v1/native/me/quotas/consume",
    "/v1/native/me/quotas",
    "/v1/me/quotas",
    "/v1/native/me/quotas",
  ]);
});
