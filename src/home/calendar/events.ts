import type { CalendarEvent } from "../../api/home/content";
import { DAY_MS } from "../../core/app-day";
import { clockTimeRu, dateFormatRu, dateOf } from "../../core/dates-ru";
import { lookupTable } from "../../core/util/lookup-table";
import { HOME_COPY } from "../copy";
import { moscowMidnight } from "./moscow-days";

const NEAR_DAYS = 60;

/** In the order of the legend. The server may know more types than this version. */
export const EVENT_TYPE_LABELS = lookupTable<string>({
  cohort_start: "Поток",
  zoom: "Zoom",
  mastermind: "Мастермайнд",
  psychologist: "Психолог",
  module_unlock: "Модуль",
  webinar: "Вебинар",
});

type OfCourse = Pick<CalendarEvent, "courseId" | "courseTitle" | "cohortNumber">;

/** "Голос лидера · Поток №3", or null for an event of no course. */
export function eventCourseLabel({ courseId, courseTitle, cohortNumber }: OfCourse): string | null {
  if (!courseId) return null;
  const title = courseTitle?.trim() || "Курс";
  const hasNumber = Number.isInteger(cohortNumber) && Number(cohortNumber) > 0;
  return hasNumber ? `${title} · Поток №${cohortNumber}` : title;
}

/** Says what it is and what it is called, without saying it twice. */
export function eventTitleLine({ type, title }: Pick<CalendarEvent, "type" | "title">): string {
  const label = EVENT_TYPE_LABELS[type];
  const name = title.trim();
  if (!label || name.toLowerCase().startsWith(label.toLowerCase())) return name;
  return /[«"]/.test(name) ? `${label} ${name}` : `${label} «${name}»`;
}

/** "Ближайшее · 19:30 · вы записаны" */
export function nearestEventMeta({
  startsAt,
  registered,
}: Pick<CalendarEvent, "startsAt" | "registered">): string {
  const parts = [HOME_COPY.calendarNearest, clockTimeRu(new Date(startsAt))];
  return [...parts, ...(registered ? [HOME_COPY.calendarRegistered] : [])].join(" · ");
}

const whenText = dateFormatRu({
  weekday: "long",
  day: "numeric",
  month: "long",
  hour: "2-digit",
  minute: "2-digit",
});

/** "понедельник, 9 марта в 19:30", by the clock of the device; empty for a text that names no moment. */
export function eventTimeText(startsAt: string): string {
  const start = dateOf(startsAt);
  return start ? whenText(start) : "";
}

/** The next one to be at, or to come late to: it hasn't ended yet. */
export function nearestEvent(events: readonly CalendarEvent[], now: Date): CalendarEvent | null {
  const ahead = events.flatMap((event) => {
    const start = dateOf(event.startsAt);
    const end = dateOf(event.endsAt) ?? start;
    return start && end && end > now ? { event, start } : [];
  });
  ahead.sort((a, b) => a.start.getTime() - b.start.getTime());
  return ahead[0]?.event ?? null;
}

/** For the server: two months from this morning on, by Moscow. */
export function nearEventsRange(now: Date): { from: string; to: string } {
  const from = moscowMidnight(now);
  const to = new Date(from.getTime() + NEAR_DAYS * DAY_MS);
  return { from: from.toISOString(), to: to.toISOString() };
}
