/*
 * Turns a week of practice progress into bars and short Russian texts, and applies a newly chosen
 * weekly goal ahead of the server. The texts and bars are computed from their arguments alone,
 * with today passed in as a day key. The goal chooser is the part with state: it counts choices,
 * and reads and writes the progress through the store it is given.
 */
import type { PracticeProgress } from "../api/schemas/progress";
import { dateFormatRu, WEEKDAYS_RU } from "../core/dates-ru";
import { daysCountText, pluralRu } from "../core/plural-ru";

type Week = PracticeProgress["week"];
type GoalDays = Week["goalDays"];

export interface WeekBar {
  dayKey: string;
  label: string;
  state: "done" | "today" | "missed" | "future";
  /** Its height, from 0 to 1. */
  level: number;
  minutes: number;
}

/** The busiest day fills its bar, but only from this many minutes on. */
const LEAST_FULL_MINUTES = 10;

export function hubWeekBars({ days }: Week, todayKey: string): WeekBar[] {
  // A busiest day of 5 minutes is measured against 10, one of 40 against 40. The floor also keeps
  // the division below from ever being by 0.
  const full = Math.max(LEAST_FULL_MINUTES, ...days.map(({ minutes }) => minutes));
  return days.map(({ dayKey, practiced, minutes }, index) => {
    // The label goes by the place in the list and not by the date, so the days must come in the
    // order of `WEEKDAYS_RU`.
    const day = { dayKey, label: WEEKDAYS_RU[index] ?? "" };
    if (practiced) {
      // A practiced day starts at 0.45 even with 0 minutes, so it stands above an empty today
      // (0.42) and above missed and future days (0.16).
      const level = Math.round((0.45 + 0.55 * (minutes / full)) * 100) / 100;
      return { ...day, state: "done", level, minutes };
    }
    if (dayKey === todayKey) return { ...day, state: "today", level: 0.42, minutes: 0 };
    // The keys are compared as text, which matches the order of dates as long as they are written
    // year, month, day with leading zeros.
    return { ...day, state: dayKey < todayKey ? "missed" : "future", level: 0.16, minutes: 0 };
  });
}

export const goalDaysLabel = (days: number) => (days === 7 ? "Каждый день" : daysCountText(days));

export const weekGoalProgressText = ({ practicedDays, goalDays }: Week) =>
  `${practicedDays} из ${goalDays} дней на этой неделе`;

export function streakKeptText(days: number): string {
  // The pronoun and the verb have one plural, so their last two forms are the same; the count of
  // days has its own forms.
  const yours = pluralRu(days, "Ваш", "Ваши", "Ваши");
  const kept = pluralRu(days, "сохранился", "сохранились", "сохранились");
  return `Достаточно одной записи, раунда или карточки дикции в день. ${yours} ${daysCountText(days)} ${kept}.`;
}

export function weekStripLabel({ week, streak, minutesThisWeek }: PracticeProgress): string {
  const series = streak.current > 0 ? `серия ${daysCountText(streak.current)}` : "серии пока нет";
  return `Эта неделя: ${week.practicedDays} из ${week.goalDays} дней, ${series}, ${minutesThisWeek} мин речи`;
}

const fullDay = dateFormatRu({ weekday: "long", day: "numeric", month: "long", timeZone: "UTC" });

/** "Понедельник, 9 марта — 4 мин речи"; nothing of a day that is still to come. */
export function weekDayLine(day: Week["days"][number], todayKey: string): string | null {
  if (day.dayKey > todayKey) return null;
  // Noon UTC, formatted in UTC, keeps the date the same in whatever time zone the device is.
  const date = fullDay(new Date(`${day.dayKey}T12:00:00Z`));
  const name = date.charAt(0).toUpperCase() + date.slice(1);
  if (day.practiced) return `${name} — ${day.minutes} мин речи`;
  return day.dayKey === todayKey ? `${name} — занятий пока нет` : `${name} — занятий не было`;
}

/**
 * `goalMet` has to follow the goal: with 3 practiced days, going from 5 to 3 makes it true. The
 * progress passed in is left unchanged.
 */
export const withGoalDays = (progress: PracticeProgress, goalDays: GoalDays): PracticeProgress => ({
  ...progress,
  week: { ...progress.week, goalDays, goalMet: progress.week.practicedDays >= goalDays },
});

interface GoalDaysStore {
  read: () => PracticeProgress | null | undefined;
  write: (progress: PracticeProgress) => void;
  save: (goalDays: GoalDays) => Promise<PracticeProgress>;
  onSaved?: (goalDays: GoalDays) => void;
  onError: () => void;
}

/** A chosen goal shows at once. Only the latest choice takes the server's answer, or is taken back. */
export function goalDaysChooser(store: GoalDaysStore) {
  // Shared by the calls of one chooser. A second chooser would count for itself and not outdate
  // the choices of the first, so one must be kept for as long as saves may overlap.
  let choices = 0;
  return {
    async choose(goalDays: GoalDays): Promise<void> {
      const before = store.read();
      // Returns before the count goes up, so choosing the shown goal again sends nothing and
      // leaves a running save the latest.
      if (!before || before.week.goalDays === goalDays) return;
      choices += 1;
      const choice = choices;
      store.write(withGoalDays(before, goalDays));
      const saved = await store.save(goalDays).catch(() => null);
      // If 5 and then 7 are chosen, the answer for 5 finds `choice` 1 against `choices` 2 and is
      // dropped, with neither callback called.
      if (choice !== choices) return;
      store.write(saved ?? before);
      if (saved) store.onSaved?.(goalDays);
      else store.onError();
    },
  };
}
