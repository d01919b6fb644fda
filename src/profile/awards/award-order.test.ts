/*
 * Pins down the order that `sortAwards` gives and the award that `pickNewAward` chooses. Ages are
 * counted back from a fixed moment, so the results don't depend on the day the tests run.
 */
import { expect, test } from "vitest";
import type { GamificationAchievement as Award } from "../../api/account/profile";
import { pickNewAward } from "../blocks/week-marks";
import { sortAwards } from "./award-order";

const NOW = Date.parse("2026-03-09T12:00:00Z");
const award = (code: string, changes: Partial<Award> = {}) =>
  ({ code, sortOrder: 0, ...changes }) as Award;
const earned = (code: string, daysAgo: number) =>
  award(code, { unlocked: true, unlockedAt: new Date(NOW - daysAgo * 86_400_000).toISOString() });

// "ai_speech" is listed among the near awards yet ends last, because coming soon outweighs the
// list. "bravery" and "zeal" are in neither list and go by first letter.
test("earned awards come first, then the near, the far, the unknown and those still to come", () => {
  const awards = [
    award("ai_speech", { comingSoon: true }),
    award("zeal"),
    award("bravery"),
    award("streak_90"),
    award("streak_3"),
    earned("streak_30", 1),
  ];
  expect(sortAwards(awards).map(({ code }) => code)).toEqual([
    "streak_30",
    "streak_3",
    "streak_90",
    "bravery",
    "zeal",
    "ai_speech",
  ]);
});

test.each([
  [[], "later"],
  [["later"], "earlier"],
  [["later", "earlier"], undefined],
])("after %j were opened, the week's new award is %s", (seen, code) => {
  // Eight days ago is too old and two days ahead hasn't happened, so just the middle two can be
  // picked, the newer first.
  const awards = [earned("old", 8), earned("earlier", 6), earned("later", 1), earned("ahead", -2)];
  expect(pickNewAward(awards, seen, NOW)?.code).toBe(code);
});
