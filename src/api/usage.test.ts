/*
 * Checks how the server's counters become `UsageCounters`: one test goes the whole way through
 * `getQuotas`, the others hand made-up values straight to the normalizers.
 */
import { expect, test } from "vitest";
import { signInToTestServer } from "./testing";
import { getQuotas, normalizeUsageCounter, normalizeUsageCounters } from "./usage";

test("the server's counters arrive whole", async () => {
  const { token, sent } = await signInToTestServer();
  const { counters, ...rest } = await sent("GET /v1/me/quotas");
  // The answer lists `prompter_follow` among the trainers, while `UsageCounters` keeps it beside
  // them.
  const { prompter_follow: prompterFollow, ...trainers } = counters;

  expect(await getQuotas(token)).toEqual({ ...rest, counters: trainers, prompterFollow });
});

test("only a plain yes allows a use, while numbers may come as texts", () => {
  // A refused use can still say "ok": that is the fallback when no known reason came.
  expect(normalizeUsageCounter({ allowed: "true", limit: "5", used: "2" })).toEqual({
    allowed: false,
    reason: "ok",
    limit: 5,
    used: 2,
    remaining: null,
  });
});

test("what the server doesn't count is free", () => {
  // The number 7 is dropped, not turned into text.
  const { counters, ...rest } = normalizeUsageCounters({ openedTongueIds: ["a", 7, ""] });
  expect(Object.keys(counters)).toHaveLength(7);
  expect(Object.values(counters).every(({ allowed, limit }) => allowed && limit === null)).toBe(
    true,
  );
  expect(rest).toEqual({ today: "", openedTongueIds: ["a"] });
});
