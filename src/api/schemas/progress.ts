import * as v from "valibot";
import { WEEK_GOAL_OPTIONS } from "../trainers/trainer-constants";
import { count, dayKey, whole } from "./atoms";

export const goalDays = v.picklist(WEEK_GOAL_OPTIONS);

const firstWeekSchema = v.object({
  /** The days on which the person practised, however far apart. */
  days: v.pipe(v.array(dayKey), v.maxLength(7)),
  trainers: v.optional(
    v.record(dayKey, v.pipe(v.array(v.pipe(v.string(), v.maxLength(40))), v.maxLength(12))),
  ),
});

export const practiceProgressSchema = v.object({
  week: v.object({
    days: v.pipe(
      v.array(v.object({ dayKey, practiced: v.boolean(), minutes: count })),
      v.length(7),
    ),
    practicedDays: whole(0, 7),
    goalDays,
    goalMet: v.boolean(),
  }),
  streak: v.object({
    current: count,
    longest: count,
    freeMissRemaining: count,
    /** "visit" when the streak began as one of visits. */
    carriedFrom: v.nullable(v.literal("visit")),
  }),
  minutesThisWeek: count,
  weeksGoalStreak: count,
  firstWeek: v.nullish(firstWeekSchema),
});
export type PracticeProgress = v.InferOutput<typeof practiceProgressSchema>;

/** Which day of the first week it is, 1 to 7. Null before it, and once it is over. */
export function firstWeekDayNumber(
  firstWeek: PracticeProgress["firstWeek"],
  today: string,
): number | null {
  if (!firstWeek) return null;
  const days = new Set(firstWeek.days);
  if (days.size > 7) return null;
  if (days.has(today)) return days.size;
  return days.size === 7 ? null : days.size + 1;
}

export function streakStepLabel(count: number): string {
  const days = Math.max(0, Math.trunc(count));
  return `Серия ${days} → ${days + 1}`;
}
