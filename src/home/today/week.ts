import type { PracticeProgress } from "../../api/schemas/progress";
import { dayMonthRu } from "../../core/dates-ru";
import { HOME_COPY } from "../copy";

/** A day of the practice week, as a bar. */
export interface TodayWeekBar {
  dayKey: string;
  state: "done" | "today" | "rest";
  /** Its height, from 0 to 1. */
  scale: number;
}

export interface TodayWeek {
  bars: TodayWeekBar[];
  title: string;
  sub: string;
}

/** The week's goal has just been met. */
export interface WeekReward {
  /** The bar that celebrates it. */
  barIndex: number;
  /** Called when the celebration begins. */
  onPlayed: () => void;
}

export interface WeekMinutes {
  value: number;
  /** What was last seen of this week; the number counts up from there. */
  previous: number | null;
  onSeen: () => void;
}

/** The bar grows, then it pops. */
export const REWARD_GROW_MS = 320;
export const REWARD_POP_MS = 280;

export const WEEK_BAR_REST_SCALE = 0.16;
const WEEK_BAR_TODAY_SCALE = 0.42;

/** Every day of practice is well to be seen; twenty minutes fill its bar. */
const weekBarScale = (minutes: number) =>
  Math.min(100, Math.round(45 + Math.max(0, minutes) * 2.75)) / 100;

export const todayWeekBars = ({ week }: PracticeProgress, todayKey: string): TodayWeekBar[] =>
  week.days.map(({ dayKey, practiced, minutes }) => {
    if (practiced) return { dayKey, state: "done", scale: weekBarScale(minutes) };
    return dayKey === todayKey
      ? { dayKey, state: "today", scale: WEEK_BAR_TODAY_SCALE }
      : { dayKey, state: "rest", scale: WEEK_BAR_REST_SCALE };
  });

export const practicedOnDay = (progress: PracticeProgress | null, dayKey: string): boolean =>
  progress?.week.days.some((day) => day.dayKey === dayKey && day.practiced) ?? false;

interface WeekCopyOptions {
  /** Nobody has practised yet. */
  isNew: boolean;
  /** When the copy was kept that is shown for want of a network. */
  savedAt: number | null;
  now?: number;
}

export function todayWeekCopy(
  { week, streak }: PracticeProgress,
  { isNew, savedAt, now = Date.now() }: WeekCopyOptions,
): Pick<TodayWeek, "title" | "sub"> {
  const { practicedDays, goalDays, goalMet } = week;
  const isFresh = isNew && practicedDays === 0 && streak.current === 0;
  const soFar = goalMet ? HOME_COPY.weekMet : HOME_COPY.weekProgress;
  const streakLine =
    streak.current > 0 ? HOME_COPY.weekStreak(streak.current) : HOME_COPY.weekStreakStart;
  return {
    title: isFresh ? HOME_COPY.weekGoal(goalDays) : soFar(practicedDays, goalDays),
    sub:
      savedAt === null ? (isFresh ? HOME_COPY.weekGoalHint : streakLine) : savedAgo(savedAt, now),
  };
}

function savedAgo(savedAt: number, now: number): string {
  const minutes = Math.floor((now - savedAt) / 60_000);
  if (minutes < 1) return HOME_COPY.savedJustNow;
  if (minutes < 60) return HOME_COPY.savedMinutes(minutes);
  const hours = Math.floor(minutes / 60);
  return hours < 24
    ? HOME_COPY.savedHours(hours)
    : HOME_COPY.savedOn(dayMonthRu(new Date(savedAt)));
}

/** Which day celebrates the goal: today, else the last one with practice; -1 without any. */
export function rewardBarIndex(bars: readonly TodayWeekBar[], todayKey: string): number {
  const isDone = (bar: TodayWeekBar) => bar.state === "done";
  const today = bars.findIndex((bar) => bar.dayKey === todayKey && isDone(bar));
  return today >= 0 ? today : bars.findLastIndex(isDone);
}

interface WeekGoal {
  goalMet: boolean;
  /** What is shown may be long out of date. */
  savedCopy: boolean;
  weekStart: string | null;
  celebratedWeek: string | null;
}

export const shouldCelebrateWeek = (goal: WeekGoal): boolean =>
  goal.goalMet && !goal.savedCopy && !!goal.weekStart && goal.weekStart !== goal.celebratedWeek;
