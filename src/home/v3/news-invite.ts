import type { FirstWeekModel } from "../first-week/first-week";

export interface NewsInviteInput {
  /** Whether it may be shown at all. */
  flag: boolean;
  progressKnown: boolean;
  /** Home has something to recommend: it neither loads nor lacks a network. */
  weekSettled: boolean;
  week: Pick<FirstWeekModel, "day" | "practicedToday"> | null;
  longestStreak?: number;
}

const LAST_DAY = 7;
const HABIT_DAYS = 3;

/** Only for those who have begun to make it a habit. */
export function newsInviteEligible(input: NewsInviteInput): boolean {
  const { flag, progressKnown, weekSettled, week, longestStreak = 0 } = input;
  if (!flag || !progressKnown || !weekSettled) return false;
  return week ? week.day >= LAST_DAY && week.practicedToday : longestStreak >= HABIT_DAYS;
}
