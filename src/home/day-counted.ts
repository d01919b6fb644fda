import type { PracticeProgress } from "../api/schemas/progress";
import { DAY_BEGINS_HOUR } from "../core/app-day";
import { WEEKDAYS_RU } from "../core/dates-ru";
import { moscowHour } from "./streak/evening";
import { practicedOnDay } from "./today/week";

/** A day that a practice has just made count. */
export interface DayCountedMoment {
  /** The app day. */
  dayKey: string;
  /** The streak, before and now. */
  from: number;
  to: number;
  week: { label: string; practiced: boolean; today: boolean }[];
  goalDays: number;
  practicedDays: number;
  goalMet: boolean;
  weeksGoalStreak: number;
  /** After midnight the next day of practice begins on the same date. */
  nextDay: "today" | "tomorrow";
}

interface DayCountedOptions {
  before: PracticeProgress | undefined;
  after: PracticeProgress;
  dayKey: string;
  now: Date;
}

/** Null unless the day counts now and didn't before. */
export function buildDayCountedMoment({
  before,
  after,
  dayKey,
  now,
}: DayCountedOptions): DayCountedMoment | null {
  if (!before || !practicedOnDay(after, dayKey) || !wasStillOpen(before, dayKey)) return null;
  const { week, streak, weeksGoalStreak } = after;
  const to = Math.max(1, streak.current);
  return {
    dayKey,
    from: to - 1,
    to,
    week: week.days.map((day, index) => ({
      label: WEEKDAYS_RU[index] ?? "",
      practiced: day.practiced,
      today: day.dayKey === dayKey,
    })),
    goalDays: week.goalDays,
    practicedDays: week.practicedDays,
    goalMet: week.goalMet,
    weeksGoalStreak,
    nextDay: moscowHour(now) < DAY_BEGINS_HOUR ? "today" : "tomorrow",
  };
}

/** A week that had ended by then knows nothing of the day, which is as good as a no. */
function wasStillOpen({ week }: PracticeProgress, dayKey: string): boolean {
  const day = week.days.find((day) => day.dayKey === dayKey);
  if (day) return !day.practiced;
  const lastDay = week.days.at(-1)?.dayKey;
  return lastDay !== undefined && lastDay < dayKey;
}
