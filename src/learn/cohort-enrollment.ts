import { dateOf, moscowDayMonthRu } from "../core/dates-ru";

/** For a course that people may join while it runs. */
export function cohortEnrollmentLine(endsAt: string | null): string {
  const end = dateOf(endsAt);
  return end ? `Можно присоединиться · до ${moscowDayMonthRu(end)}` : "Можно присоединиться сейчас";
}
