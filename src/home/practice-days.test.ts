/*
 * Checks that odd counts become whole numbers from zero up, and that times are grouped by app day.
 */
import { expect, test } from "vitest";
import { distinctDayCount, normalizeStreak, practiceDaysCount } from "./practice-days";

test("the streak comes from who knows it, and never breaks a number", () => {
  expect(normalizeStreak({ practiceStreak: 3, statsStreak: 9, freeMissRemaining: 1.9 })).toEqual({
    streak: 3,
    freeMissRemaining: 1,
  });
  expect(normalizeStreak({ practiceStreak: Number.NaN, statsStreak: 4.7 }).streak).toBe(4);
  // -2 is a finite number, so it still wins over statsStreak and is then raised to 0.
  expect(normalizeStreak({ practiceStreak: -2, statsStreak: 5 }).streak).toBe(0);
  expect(normalizeStreak({})).toEqual({ streak: 0, freeMissRemaining: 0 });
  expect(practiceDaysCount({ statsPracticeDays: 3.5, localActivityDays: 4 })).toBe(4);
  expect(practiceDaysCount({ localActivityDays: Number.POSITIVE_INFINITY })).toBe(0);
});

test("a practice before five in the morning in Moscow is one of the day before", () => {
  // 01:00 UTC is 04:00 in Moscow, before the day turns at five; 03:00 UTC is 06:00, after it. The
  // unreadable "soon" below is skipped.
  expect(distinctDayCount(["2026-03-10T01:00:00Z", "2026-03-10T03:00:00Z"])).toBe(2);
  expect(distinctDayCount(["2026-03-10T03:00:00Z", "2026-03-10T20:00:00Z", "soon"])).toBe(1);
});
