/*
 * Checks how usage counters are read, normalized and spent, mostly against a test server that a
 * fresh sign-in provides. The tests that spend read the counters first, then compare what the
 * module holds afterwards with that earlier state. The one about overlapping calls replaces fetch
 * and the clock instead, to decide when answers arrive and how much time seems to pass.
 */
import { expect, test, vi } from "vitest";
import { slowAnswer } from "../../core/util/testing";
import { signInToTestServer } from "../testing";
import {
  consumeQuota,
  getQuotas,
  isUsageConsumeBusy,
  normalizeUsageCounter,
  normalizeUsageCounters,
  subscribeQuotaPatches,
} from "./usage";

test("the server's counters arrive whole", async () => {
  const { token, sent } = await signInToTestServer();
  const { counters, ...rest } = await sent("GET /v1/me/quotas");
  const { prompter_follow: prompterFollow, ...trainers } = counters;

  // The server lists prompter_follow among the counters; here it is lifted out into a field of its
  // own.
  expect(await getQuotas(token)).toEqual({ ...rest, counters: trainers, prompterFollow });
});

// The text "true" doesn't allow, yet "5" becomes 5. A missing remaining stays null and isn't
// worked out as 5 - 2.
test("only a plain yes allows a use, while numbers may come as texts", () => {
  expect(normalizeUsageCounter({ allowed: "true", limit: "5", used: "2" })).toEqual({
    allowed: false,
    reason: "ok",
    limit: 5,
    used: 2,
    remaining: null,
  });
});

test("what the server doesn't count is free", () => {
  const { counters, ...rest } = normalizeUsageCounters({ openedTongueIds: ["a", 7, ""] });
  expect(Object.keys(counters)).toHaveLength(7);
  for (const counter of Object.values(counters)) {
    expect(counter).toMatchObject({ allowed: true, limit: null });
  }
  expect(rest).toEqual({ today: "", openedTongueIds: ["a"] });
});

test("a use shows at once wherever the counters are kept", async () => {
  const { token, sent } = await signInToTestServer();
  const before = await getQuotas(token);
  const patches = vi.fn();
  const stop = subscribeQuotaPatches(patches);

  // The middle part of the use's key, c1, is what turns up in openedTongueIds below.
  const counter = await consumeQuota(token, "tongue", "tongue:c1:2026-12-19");
  stop();

  expect(counter).toEqual({ ...before.counters.tongue, used: 1 });
  const after = await getQuotas(token);
  expect(after).toEqual({
    ...before,
    counters: { ...before.counters, tongue: counter },
    openedTongueIds: ["c1"],
  });
  expect(patches).toHaveBeenCalledExactlyOnceWith(after, "tongue", counter);
  expect((await sent("GET /v1/me/quotas")).openedTongueIds).toEqual(after.openedTongueIds);
});

// The second tap, at 3 s, shares the first call. By 9 s that call no longer counts as busy, so the
// third tap sends its own, which makes two requests for three uses.
test("two taps are one use while the first is on its way, up to a hung call", async () => {
  const { token } = await signInToTestServer();
  const answers = [slowAnswer<Response>(), slowAnswer<Response>()];
  // The mock records a call before it runs this function, so the first call finds index 0.
  const server = vi.fn(() => answers[server.mock.calls.length - 1]?.answer);
  vi.stubGlobal("fetch", server);
  const clock = vi.spyOn(Date, "now");
  const at = (seconds: number) => clock.mockReturnValue(1_000_000 + seconds * 1000);

  at(0);
  const first = consumeQuota(token, "spin", "first");
  at(3);
  const second = consumeQuota(token, "spin", "second");
  at(9);
  expect(isUsageConsumeBusy(token, "spin")).toBe(false);
  const third = consumeQuota(token, "spin", "third");
  await vi.waitFor(() => expect(server).toHaveBeenCalledTimes(2));

  answers[0]?.give(Response.json({ allowed: true, used: 1 }));
  answers[1]?.give(Response.json({ allowed: true, used: 2 }));
  expect(await Promise.all([first, second, third])).toMatchObject([
    { used: 1 },
    { used: 1 },
    { used: 2 },
  ]);

  // The clock still reads 9 s, so the use counts as busy though its answer is in; 0.4 s later it
  // doesn't.
  expect(isUsageConsumeBusy(token, "spin")).toBe(true);
  at(9.4);
  expect(isUsageConsumeBusy(token, "spin")).toBe(false);
});

test("a refused use fails for every caller and leaves the counters alone", async () => {
  const { token, send } = await signInToTestServer();
  const before = await getQuotas(token);
  await send("POST /local/faults", { path: "/v1/me/quotas/consume", status: 429, code: "LIMIT" });

  const spends = [consumeQuota(token, "spin", "one"), consumeQuota(token, "spin", "two")];
  for (const spend of spends) await expect(spend).rejects.toMatchObject({ code: "LIMIT" });

  // Unlike after a success, nothing is held once a use has failed, so the next tap can go out at
  // once.
  expect(isUsageConsumeBusy(token, "spin")).toBe(false);
  // Compares by identity: the very same object comes back, neither patched nor loaded anew.
  expect(await getQuotas(token)).toBe(before);
});

test("following the prompter leaves the trainers' counters alone", async () => {
  const { token } = await signInToTestServer();
  const before = await getQuotas(token);
  expect(await consumeQuota(token, "prompter_follow", "one")).toMatchObject({ used: 1 });
  expect(await getQuotas(token)).toBe(before);
});
