import type { CourseSummary } from "../../api/learn/courses";
import { dateOf, formatMoscowDayMonth } from "../../core/dates-ru";
import { cohortEnrollmentLine } from "../../learn/cohort-enrollment";

type TaughtCourse = Pick<CourseSummary, "courseType" | "cohort" | "rollingEnrollment">;

/** When a group begins, or that people can still join it. Null for a course taken alone. */
export function courseCohortLine(course: TaughtCourse, now: Date): string | null {
  const { courseType, cohort, rollingEnrollment } = course;
  if (courseType !== "cohort" || !cohort) return null;
  if (rollingEnrollment) return cohortEnrollmentLine(cohort.endsAt);

  const line = `Поток №${cohort.number}`;
  const start = dateOf(cohort.startsAt);
  if (!start) return line;
  return `${line} · ${start > now ? "старт" : "идёт с"} ${formatMoscowDayMonth(start, now)}`;
}
