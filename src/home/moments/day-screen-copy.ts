/*
 * Holds the Russian texts of the screen shown when a day of practice has counted. Fixed labels are
 * strings, and texts that depend on numbers are functions which choose the plural form or the
 * wording.
 */
import { formatHourLabel } from "../../core/dates-ru";
import { countWithPluralRu, daysCountText, dayWord, pluralRu } from "../../core/plural-ru";
import type { DayCountedMoment } from "../day-counted";

export const DAY_SCREEN_COPY = {
  /** Follows the number. */
  streak: (days: number) => `${dayWord(days)} подряд`,
  counted: (nextDay: DayCountedMoment["nextDay"]) =>
    `День практики засчитан. Следующий — ${nextDay === "today" ? "сегодня" : "завтра"} после 05:00 по Москве.`,

  week: "Неделя",
  dayCounted: "засчитан",
  dayNotCounted: "не засчитан",
  goal,
  // The streak is raised to at least 1, so a goal met with a streak of 0 still reads as one week.
  goalNote: ({ goalMet, weeksGoalStreak }: DayCountedMoment) =>
    goalMet
      ? `${countWithPluralRu(Math.max(1, weeksGoalStreak), "неделя", "недели", "недель")} подряд с целью`
      : "Цель недели — ещё на шаг ближе",

  tomorrow: (title: string) => `Завтра — ${title}`,
  reminderSet: (hour: number) => `Напомню завтра в ${formatHourLabel(hour)}`,
  reminderOn: (hour: number) => `Напомню в ${formatHourLabel(hour)}`,

  remind: "Напомнить завтра",
  home: "На главную",
  more: "Ещё тренажёр",
} as const;

/**
 * A function declaration is hoisted, which lets the object above refer to it. With a goal of 5,
 * three days read as 3 из 5, five as 5 из 5, and six switch to the wording with уже.
 */
function goal({ goalMet, practicedDays, goalDays }: DayCountedMoment): string {
  if (!goalMet) {
    // The noun agrees with the goal, not with the days practised: из 1 дня, but из 5 дней.
    return `${practicedDays} из ${goalDays} ${pluralRu(goalDays, "дня", "дней", "дней")} на этой неделе`;
  }
  return practicedDays > goalDays
    ? `Цель недели выполнена: уже ${daysCountText(practicedDays)}`
    : `Цель недели выполнена: ${goalDays} из ${goalDays}`;
}
