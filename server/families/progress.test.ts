/*
 * Runs the practice record against a Service with fresh state, under a clock that the tests move
 * through March 2026. Practice and analyses are noted on set days, then the progress and the
 * weekly report are read back through the client's own schemas. Days have to be given in rising
 * order, since a streak is judged from the day the clock stands on.
 */
import * as v from "valibot";
import { expect, test } from "vitest";
import { practiceProgressSchema } from "../../src/api/schemas/progress";
import { weeklyReportSchema } from "../../src/api/schemas/weekly-report";
import { Service } from "../service";
import { newState } from "../state";
import { lastWeek, noteAnalysis, notePractice, progressOf } from "./progress";

function someone() {
  const service = new Service(newState(), "1:bot");
  const account = service.createAccount({});
  /** Days of March 2026; the 2nd is a Monday. */
  const on = (day: number) => {
    // Noon UTC keeps the moment well away from midnight UTC, and storing an offset lets the clock
    // run on from there.
    const time = Date.UTC(2026, 2, day, 12);
    service.state.clockAheadMs = time - Date.now();
  };
  const practise = (...days: number[]) =>
    days.map((day) => {
      on(day);
      // 90 seconds round up to 2 minutes a day, hence 6 minutes for three days and 4 for two.
      return notePractice(service, account, { trainer: "impromptu", seconds: 90, xp: 5 });
    });
  return {
    on,
    practise,
    progress: () => v.parse(practiceProgressSchema, progressOf(service, account)),
    report: () => v.parse(weeklyReportSchema, lastWeek(service, account)),
    analyse: (clarity: number, quote?: string) => {
      const scores = { goalFit: 70, clarity, structure: 60, specificity: 70, vocabulary: 70 };
      noteAnalysis(service, account, { scores, quote });
    },
  };
}

test("one missed day is forgiven, and today may still come", () => {
  const { on, practise, progress } = someone();
  const earned = practise(2, 3, 5);
  expect(earned.map(({ achievementsUnlocked }) => achievementsUnlocked.map(({ code }) => code)))
    // The streak counts days of practice, not days on the calendar.
    .toEqual([["practice_first"], [], ["streak_3"]]);

  on(6);
  expect(progress()).toMatchObject({
    streak: { current: 3, longest: 3, freeMissRemaining: 0 },
    week: { practicedDays: 3, goalMet: false },
    minutesThisWeek: 6,
    firstWeek: { days: ["2026-03-02", "2026-03-03", "2026-03-05"] },
  });
  // The 6th is now a second missed day after the 4th, so the streak ends and a new free miss is
  // given.
  on(7);
  expect(progress().streak).toMatchObject({ current: 0, longest: 3, freeMissRemaining: 1 });
});

test("weeks that reach the goal add up", () => {
  const { practise, progress } = someone();
  practise(2, 3, 4, 5, 6, 9, 10, 11, 12);
  expect(progress()).toMatchObject({ weeksGoalStreak: 1, week: { goalMet: false } });
  // The 15th is the Sunday of the week of the 9th, and its fifth day of practice.
  practise(15);
  expect(progress()).toMatchObject({ weeksGoalStreak: 2, week: { goalMet: true } });
});

test("the report sets a week against the four before it", () => {
  const { on, practise, analyse, report } = someone();
  practise(3);
  analyse(50);
  practise(10, 11);
  analyse(64, "Решение есть.");
  on(16);
  expect(report()).toEqual({
    weekStart: "2026-03-09",
    minutes: 4,
    practicedDays: 2,
    goalDays: 5,
    bestCriterion: { key: "clarity", delta: 14 },
    bestQuote: "Решение есть.",
    nextFocus: { criterion: "structure", trainerId: "speech" },
  });
});
