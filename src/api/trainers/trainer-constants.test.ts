/*
 * Pins down the time budget of an analysis, the choice of the weakest criteria and the reading of
 * a trainer's screen settings, calling the real functions with plain values.
 */
import { expect, test } from "vitest";
import { analysisTimeBudgetMs, weakestCriteria } from "./trainer-constants";
import { trainerUiSettings } from "./trainer-ui-settings";

// Up to 15 s, or without a usable length, the budget is flat; above that it is 800 ms a second
// plus 10,000. So 15.5 s gives 12,400 + 10,000 = 22,400, and 120 s would give 106,000 but is
// capped at 90,000.
test.each([
  ["impromptu", 10, 7_000],
  ["impromptu", 60, 58_000],
  ["impromptu", 15.5, 22_400],
  ["job-interview", undefined, 10_000],
  ["job-interview", Number.NaN, 10_000],
  ["job-interview", 120, 90_000],
])("an analysis of %s, %d s long, may take %d ms", (scenario, seconds, budgetMs) => {
  expect(analysisTimeBudgetMs(scenario, seconds)).toBe(budgetMs);
});

test("criteria that look the same are equally weak", () => {
  const scores = { goalFit: 70.4, clarity: 70.2, structure: 80, specificity: 70, vocabulary: 90 };
  expect(weakestCriteria(scores)).toEqual({
    keys: ["goalFit", "clarity", "specificity"],
    score: 70,
  });
});

test("a trainer shows everything but what the config switches off", () => {
  const on = trainerUiSettings({ enabled: true });
  // Taken apart because speechMarks is an object, while the rest are plain booleans.
  const { speechMarks, ...switches } = on;
  expect(new Set(Object.values(switches))).toEqual(new Set([true]));
  expect(speechMarks).toMatchObject({ fillerCardPer100: 3, categories: { pause: true } });

  const settingsFor = (config: unknown) => trainerUiSettings({ enabled: true, config });
  expect(settingsFor({ spin: false, other: 1 })).toEqual({ ...on, spin: false });
  expect(settingsFor({ speechMarks: { categories: { hedge: false } } }).speechMarks).toEqual({
    ...speechMarks,
    categories: { ...speechMarks.categories, hedge: false },
  });
  // A length of 11 is over the maximum of 10, so even the valid share: false beside it is dropped.
  for (const wrong of [{ spin: "no" }, { share: false, speechMarks: { longPauseSec: 11 } }]) {
    expect(settingsFor(wrong)).toEqual(on);
  }
});

test("without its flag a trainer shows none of it", () => {
  const { speechMarks, ...switches } = trainerUiSettings({
    enabled: false,
    config: { spin: true },
  });
  expect(new Set(Object.values(switches))).toEqual(new Set([false]));
  expect(speechMarks.categories.filler).toBe(true);
});
