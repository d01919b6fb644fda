import { moscowDayKey } from "../core/app-day";
import { dayWord } from "../core/plural-ru";

/** What isn't a number counts as none. */
const countOf = (value: number | null | undefined) =>
  Number.isFinite(value) ? Math.max(0, Math.floor(Number(value))) : 0;

interface StreakSources {
  practiceStreak?: number | null;
  /** Asked when the first doesn't know. */
  statsStreak?: number | null;
  freeMissRemaining?: number | null;
}

export const normalizeStreak = ({
  practiceStreak,
  statsStreak,
  freeMissRemaining,
}: StreakSources) => ({
  streak: countOf(Number.isFinite(practiceStreak) ? practiceStreak : statsStreak),
  freeMissRemaining: countOf(freeMissRemaining),
});

/** On how many app days these times fall. */
export function distinctDayCount(isoTimes: readonly string[]): number {
  const dates = isoTimes.map((time) => new Date(time));
  return new Set(
    dates.filter((date) => !Number.isNaN(date.getTime())).map((date) => moscowDayKey(date)),
  ).size;
}

interface PracticeDaySources {
  statsPracticeDays?: number | null;
  /** What this device knows of; the server may not have heard of it yet. */
  localActivityDays?: number | null;
}

export const practiceDaysCount = ({ statsPracticeDays, localActivityDays }: PracticeDaySources) =>
  Math.max(countOf(statsPracticeDays), countOf(localActivityDays));

/** Follows the number: "дня практики" */
export const practiceDaysPhrase = (n: number) => `${dayWord(n)} практики`;
