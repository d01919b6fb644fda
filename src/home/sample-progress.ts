/*
 * Builds a whole PracticeProgress from a few options, working out the days, totals and goal from
 * the list of practiced days.
 */
import type { PracticeProgress } from "../api/schemas/progress";
import { addDaysToDayKey } from "./weekly/model";

/* Made-up weeks for tests and for the developers' pages. */

interface WeekOptions {
  monday?: string;
  /** The days with practice; Monday is 0. */
  practiced?: readonly number[];
  goalDays?: 3 | 5 | 7;
  /**
   * Spread over a streak of zeros, so a caller names only the fields that matter.
   */
  streak?: Partial<PracticeProgress["streak"]>;
  firstWeek?: readonly string[];
}

export function progressWith({
  monday = "2026-03-09",
  practiced = [],
  goalDays = 3,
  streak,
  firstWeek,
}: WeekOptions = {}): PracticeProgress {
  const days = Array.from({ length: 7 }, (_, index) => ({
    dayKey: addDaysToDayKey(monday, index),
    practiced: practiced.includes(index),
    minutes: practiced.includes(index) ? 5 : 0,
  }));
  // Totals come from the length of practiced, so its indexes should be distinct and from 0 to 6.
  // With [0, 2] there are 2 days and 10 minutes, and a goal of 3 isn't met.
  return {
    week: {
      days,
      practicedDays: practiced.length,
      goalDays,
      goalMet: practiced.length >= goalDays,
    },
    streak: { current: 0, longest: 0, freeMissRemaining: 0, carriedFrom: null, ...streak },
    minutesThisWeek: practiced.length * 5,
    weeksGoalStreak: 0,
    firstWeek: firstWeek ? { days: [...firstWeek] } : null,
  };
}
