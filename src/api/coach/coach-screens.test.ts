/*
 * Checks that result keys are built and read back with a lower-case id, and that a bad id makes
 * building throw but parsing return null.
 */
import { expect, test } from "vitest";
import { coachResultKey, parseCoachResultKey } from "./coach-screens";

const ID = "0F8B9C3E-1D2A-4B5C-8D6E-7F8091A2B3C4";

test("a result's link names its trainer and its session", () => {
  const key = coachResultKey({ sessionId: ID, trainer: "persuasion" });
  expect(key).toBe(`coach_result__p__${ID.toLowerCase()}`);
  expect(parseCoachResultKey(`coach_result__i__${ID}`)).toEqual({
    sessionId: ID.toLowerCase(),
    trainer: "impromptu",
  });
});

test("nothing else passes for one", () => {
  // Only the first "-4" is replaced, turning the version digit into 9, outside the accepted 1 to
  // 8.
  const otherVersion = ID.replace("-4", "-9");
  for (const key of [`coach_result__x__${ID}`, `coach_result__d__${otherVersion}`, "", `${ID}`]) {
    expect(parseCoachResultKey(key)).toBeNull();
  }
  expect(() => coachResultKey({ sessionId: "../me", trainer: "diagnosis" })).toThrow(
    "Invalid coach session id",
  );
});
