/*
 * Turns an active year into the slides of the year story, as plain text ready to show. Small
 * helpers word days, minutes, attempts and dates, and yourYearSlides puts them together from the
 * general to the particular: year, month, last month, season, previous year. The minutes wording
 * is shared with the weekly story.
 */
import { dateFormatRu, dateOf } from "../../core/dates-ru";
import { countWithPluralRu, daysCountText } from "../../core/plural-ru";
import type { ActiveYear } from "../../trainers/league/your-year";
import { WEEKLY_STORY_COPY } from "../weekly/model";

export interface YearSlide {
  /**
   * These names reach the page as the story's data-story-slide value, which the browser test
   * reads.
   */
  kind: "year" | "month" | "report" | "season" | "previous";
  eyebrow: string;
  big: string;
  text: string;
}

/**
 * The three forms follow Russian plurals, which go by the last digits: 21 takes the singular, "21
 * попытка".
 */
const attempts = (count: number) => countWithPluralRu(count, "попытка", "попытки", "попыток");
/**
 * Formatted in UTC, so the viewer's time zone plays no part in which day is named.
 */
const dayMonth = dateFormatRu({ day: "numeric", month: "long", timeZone: "UTC" });
/**
 * A day that dateOf can't turn into a date becomes an empty string, and the rest of the sentence
 * is still shown.
 */
const dayOf = (day: string) => {
  const date = dateOf(day);
  return date ? dayMonth(date) : "";
};
const { minutes: minutesLine } = WEEKLY_STORY_COPY;

/**
 * Only the label's first letter is raised: "этот год" with 5 days, 42 minutes and 21 attempts
 * reads "Этот год: 5 дней практики, 42 мин, 21 попытка."
 */
const totals = (label: string, { practicedDays, minutes, attempts: count }: ActiveYear["year"]) =>
  `${label.charAt(0).toUpperCase()}${label.slice(1)}: ${daysCountText(practicedDays)} практики, ${minutesLine(minutes)}, ${attempts(count)}.`;

/**
 * Gives three to five slides: last month and the previous year are left out when the view has
 * none, so callers can't count on fixed positions. Inside those optional arrays, "as const" keeps
 * kind a literal that fits YearSlide.
 */
export function yourYearSlides(view: ActiveYear): YearSlide[] {
  const { month, lastMonth, season, previousYear } = view;
  return [
    {
      kind: "year",
      eyebrow: "Ваш год · день",
      big: `${view.dayOfYear} из ${view.yearDays}`,
      text: totals(view.periodLabel, view.year),
    },
    {
      kind: "month",
      eyebrow: `Месяц ${month.index} из 12`,
      big: `${month.practicedDays} из ${month.goalDays}`,
      text: `Цель месяца — ${daysCountText(month.goalDays)} практики. Пока ${minutesLine(month.minutes)} и ${attempts(month.attempts)}.`,
    },
    ...(lastMonth
      ? [
          {
            kind: "report" as const,
            eyebrow: "Итог прошлого месяца",
            big: daysCountText(lastMonth.practicedDays),
            text: `${dayOf(lastMonth.start)} — ${dayOf(lastMonth.end)}. Цель была ${daysCountText(lastMonth.goalDays)}. ${minutesLine(lastMonth.minutes)}, ${attempts(lastMonth.attempts)}.`,
          },
        ]
      : []),
    {
      kind: "season",
      eyebrow: `Сезон ${season.index} из 4 · ${season.title}`,
      big: daysCountText(season.practicedDays),
      text: `${dayOf(season.start)} — ${dayOf(season.end)}. ${minutesLine(season.minutes)}, ${attempts(season.attempts)}.`,
    },
    ...(previousYear
      ? [
          {
            kind: "previous" as const,
            eyebrow: "Прошлый год",
            big: daysCountText(previousYear.practicedDays),
            text: totals(previousYear.label, previousYear),
          },
        ]
      : []),
  ];
}
