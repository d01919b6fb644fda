/*
 * Hands one event to the calendar of the phone shell and gives back the sentence to show for it.
 * The plugin is looked up on each call, the event is cut down to the fields the plugin is given,
 * and its answer or error code picks a text, or null for silence. No state is kept between calls.
 */
import type { CalendarEvent } from "../../api/home/content";
import { HOUR_MS } from "../../core/app-day";
import { dateOf } from "../../core/dates-ru";
import { isAndroidShell } from "../../core/host/kind";
import { findNativePlugin } from "../../core/host/shell-plugin";
import { errorCodeOf } from "../../core/util/error-fields";
import { eventCourseLabel } from "./events";

const DEFAULT_LENGTH_MS = HOUR_MS;
const TITLE_MAX = 200;
const LOCATION_MAX = 200;
const NOTES_MAX = 2000;

const COPY = {
  added: "Событие в вашем календаре.",
  failed: "Не получилось открыть календарь.",
  deniedAndroid:
    "Нет доступа к календарю. Включите его в настройках телефона: Sanvel → Разрешения.",
  deniedIos: "Нет доступа к календарю. Включите его в настройках iPhone: Sanvel → Календари.",
} as const;

type EventTexts = Pick<
  CalendarEvent,
  "title" | "startsAt" | "endsAt" | "description" | "meetUrl"
> & { courseTitle: string | null };

/** What the phone's calendar takes; null for an event without a name or a start. */
export function nativeCalendarEvent(event: EventTexts) {
  const title = event.title.trim().replace(/\s+/g, " ").slice(0, TITLE_MAX);
  const start = dateOf(event.startsAt);
  // A title of spaces alone is empty after the trim, so it counts as no name.
  if (!title || !start) return null;
  const end = dateOf(event.endsAt);
  const link = event.meetUrl?.trim();
  const notes = [event.courseTitle?.trim(), event.description?.trim(), link]
    .filter(Boolean)
    .join("\n\n")
    .slice(0, NOTES_MAX);
  // An end that isn't later than the start counts as no end, and the event gets an hour: from
  // 16:30 it runs to 17:30. Empty notes or an empty link spread to nothing, so those keys are
  // absent rather than blank.
  return {
    title,
    startsAt: start.toISOString(),
    endsAt: (end && end > start
      ? end
      : new Date(start.getTime() + DEFAULT_LENGTH_MS)
    ).toISOString(),
    ...(notes && { notes }),
    ...(link && { location: link.slice(0, LOCATION_MAX) }),
  };
}

/** The phone shell's way to the calendar; null where there is none. */
const nativeCalendarPlugin = () => findNativePlugin("SanvelNativeCalendar", ["addEvent"]);

/** Says how it went, unless the person put the calendar away again. */
export async function addEventToCalendar(event: CalendarEvent): Promise<string | null> {
  const addEvent = nativeCalendarPlugin()?.addEvent;
  const entry = nativeCalendarEvent({ ...event, courseTitle: eventCourseLabel(event) });
  if (!addEvent || !entry) return COPY.failed;
  try {
    const answer = (await addEvent(entry)) as { added?: unknown } | null;
    return answer?.added === true ? COPY.added : null;
  } catch (error) {
    // A refusal has texts of its own because the way to the setting differs by platform; other
    // errors share the general one.
    if (errorCodeOf(error) !== "CALENDAR_DENIED") return COPY.failed;
    return isAndroidShell() ? COPY.deniedAndroid : COPY.deniedIos;
  }
}
