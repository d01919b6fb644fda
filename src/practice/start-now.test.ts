/*
 * Checks which trainer is offered first for a goal, and when diction counts as done for the day.
 */
import { expect, test, vi } from "vitest";
import type { BaseTrainerKey } from "../api/trainers/start-now";
import { normalizeUsageCounters } from "../api/trainers/usage";
import { dictionDoneToday, pickGoalTrainer } from "./start-now";

// An unchosen goal is ignored even when its key says "work", which leads to "tongue". When the
// wanted trainer is not enabled the first enabled one is taken, and an empty list gives undefined.
test.each<[BaseTrainerKey[], Parameters<typeof pickGoalTrainer>[1], BaseTrainerKey | undefined]>([
  [["tongue", "trainer", "situation"], { goalChosen: true, goalKey: "work" }, "situation"],
  [["tongue", "trainer"], { goalChosen: true, goalKey: "public" }, "trainer"],
  [["trainer", "tongue"], { goalChosen: false, goalKey: "work" }, "tongue"],
  [["trainer", "speech"], { goalChosen: true, goalKey: "work" }, "trainer"],
  [[], { goalChosen: true, goalKey: "work" }, undefined],
])("of %o, for %o begin with %s", (enabled, goal, trainer) => {
  expect(pickGoalTrainer(enabled, goal)).toBe(trainer);
});

test("diction is done for today until five in the morning", () => {
  const counters = normalizeUsageCounters({
    today: "2026-03-09",
    counters: { tongue: { used: 2 } },
  });
  // This is 04:59 in Moscow, still the practice day of 9 March; one minute later the counter's day
  // no longer matches.
  vi.useFakeTimers({ now: new Date("2026-03-10T01:59:00Z") });
  expect(dictionDoneToday("tongue", counters)).toBe(true);
  // The same counters say nothing about other trainers, so the answer for them is false.
  expect(dictionDoneToday("trainer", counters)).toBe(false);
  vi.setSystemTime("2026-03-10T02:00:00Z");
  expect(dictionDoneToday("tongue", counters)).toBe(false);
  vi.useRealTimers();
});
