/*
 * Turns the courses somebody has access to into date ranges, then into spans of Moscow days for
 * the month grid and texts for its legend.
 */
import type { CourseSummary } from "../../api/learn/courses";
import { dateOf, moscowDayMonthRu } from "../../core/dates-ru";
import { moscowDayNumber } from "./moscow-days";

/** When one of somebody's courses is taught. */
export interface CohortRange {
  courseId: string;
  title: string;
  cohortNumber: number | null;
  startsAt: string;
  endsAt: string;
}

/** A range with its first and last day, as `dayNumber` gives them. */
export interface CohortSpan extends CohortRange {
  start: number;
  end: number;
}

export function cohortRangesOf(courses: readonly CourseSummary[]): CohortRange[] {
  return courses.flatMap(({ id, title, hasAccess, courseType, cohort }) => {
    // Courses without access, of another type or without a cohort yield nothing, and `flatMap`
    // drops them.
    if (!hasAccess || courseType !== "cohort" || !cohort) return [];
    const { number, startsAt, endsAt } = cohort;
    if (!startsAt || !endsAt || !dateOf(startsAt) || !dateOf(endsAt)) return [];
    // A number of 0 becomes null, so the legend leaves the cohort out.
    return { courseId: id, title, cohortNumber: number || null, startsAt, endsAt };
  });
}

export function cohortSpan(range: CohortRange): CohortSpan | null {
  const startsAt = dateOf(range.startsAt);
  const endsAt = dateOf(range.endsAt);
  // Equal moments pass: such a course lasts one day.
  if (!startsAt || !endsAt || endsAt < startsAt) return null;
  return { ...range, start: moscowDayNumber(startsAt), end: moscowDayNumber(endsAt) };
}

/** "Голос лидера · Поток №3 · 4 марта – 28 апреля" */
export function cohortLegendText({ title, cohortNumber, startsAt, endsAt }: CohortRange): string {
  // Parses without a check, so both dates must be readable, as `cohortRangesOf` ensures.
  const [from, to] = [startsAt, endsAt].map((text) => moscowDayMonthRu(new Date(text)));
  const cohort = cohortNumber ? [`Поток №${cohortNumber}`] : [];
  return [title, ...cohort, `${from} – ${to}`].join(" · ");
}
