/*
 * Builds the week's bars and texts, and decides whether a reward is due and which minutes to count
 * from. What was celebrated or seen is remembered per token and week, with the week's first day as
 * its key. The caller reports back through onPlayed and onSeen, which write that memory.
 */
import { useMemo, useState } from "react";
import { hapticNotify } from "../../core/bridge/haptics";
import type { HomeProgress } from "../../practice/loading/home-progress";
import {
  rewardBarIndex,
  shouldCelebrateWeek,
  type TodayWeek,
  todayWeekBars,
  todayWeekCopy,
  type WeekMinutes,
  type WeekReward,
} from "../today/week";
import {
  readCelebratedWeek,
  readMinutesSeen,
  writeCelebratedWeek,
  writeMinutesSeen,
} from "../today/week-memory";

interface WeekOptions {
  token: string;
  todayKey: string;
  /** Nobody has practised yet. */
  isNew: boolean;
  /** Home is before somebody's eyes, and what it shows is final. */
  isShown: boolean;
}

/** The week so far, and what is new in it. */
export function useWeek(
  { progress, progressSavedAt, networkFailed: offline }: HomeProgress,
  { token, todayKey, isNew, isShown }: WeekOptions,
): { week: TodayWeek | null; reward: WeekReward | null; minutes: WeekMinutes | null } {
  const [celebratedWeek, setCelebratedWeek] = useState(() => readCelebratedWeek(token));
  const weekStart = progress?.week.days[0]?.dayKey;
  const value = progress?.minutesThisWeek;
  // biome-ignore lint/correctness/useExhaustiveDependencies: other minutes begin at what was seen last
  const previous = useMemo(
    () => (weekStart ? readMinutesSeen(token, weekStart) : null),
    [token, weekStart, value],
  );
  // All three parts are withheld together until the progress, its first day and the minutes are
  // there. Zero minutes is a real value and passes.
  if (!progress || !weekStart || value === undefined) {
    return { week: null, reward: null, minutes: null };
  }

  const bars = todayWeekBars(progress, todayKey);
  const copy = todayWeekCopy(progress, { isNew, savedAt: offline ? progressSavedAt : null });
  // A negative index means there is no bar to reward, and then the week isn't celebrated at all.
  const barIndex = rewardBarIndex(bars, todayKey);
  const hasReward =
    isShown &&
    barIndex >= 0 &&
    shouldCelebrateWeek({
      goalMet: progress.week.goalMet,
      savedCopy: offline || progressSavedAt !== null,
      weekStart,
      celebratedWeek,
    });

  // Storage serves the next mount and the state serves this one: the following render already
  // passes this week as the celebrated one.
  const onPlayed = () => {
    writeCelebratedWeek(token, weekStart);
    setCelebratedWeek(weekStart);
    hapticNotify("success");
  };
  // Offline there are no minutes, so onSeen can't store a count taken from a saved copy.
  return {
    week: { bars, ...copy },
    reward: hasReward ? { barIndex, onPlayed } : null,
    minutes: offline
      ? null
      : { value, previous, onSeen: () => writeMinutesSeen(token, weekStart, value) },
  };
}
