/*
 * Lists events as buttons in the order they are given, without sorting or filtering them. An empty
 * list shows `children` instead, so the caller decides how to explain the absence. A tap hands the
 * whole event back through `onSelectEvent`; nothing is kept here.
 */
import type { ReactNode } from "react";
import type { CalendarEvent } from "../../api/home/content";
import { EventTypeArt } from "./CalendarIcon";
import type { CohortRange } from "./cohorts";
import { EVENT_TYPE_LABELS, eventCourseLabel, eventTimeText } from "./events";

interface EventListProps {
  events: CalendarEvent[];
  cohortRanges: CohortRange[];
  onSelectEvent: (event: CalendarEvent) => void;
  /** When there are none. */
  children: ReactNode;
}

export function EventList({ events, cohortRanges, onSelectEvent, children }: EventListProps) {
  if (events.length === 0) return <p className="sv-calendar__empty">{children}</p>;
  // Compares ids only, so the dates of the range play no part. An event of no course has a null
  // `courseId`, which equals no range's string id, and stays unmarked.
  const isOwnCourse = ({ courseId }: CalendarEvent) =>
    cohortRanges.some((range) => range.courseId === courseId);
  return (
    <ul className="sv-calendar__events">
      {events.map((event) => (
        <li key={event.id}>
          <button
            type="button"
            className={isOwnCourse(event) ? "is-own-course" : undefined}
            onClick={() => onSelectEvent(event)}
          >
            <small>
              <EventTypeArt type={event.type} size={18} />
              {EVENT_TYPE_LABELS[event.type] ?? event.type}
            </small>
            <b>{event.title}</b>
            {event.courseId && (
              <small>
                {eventCourseLabel(event)} ·{" "}
                {event.visibility === "all" ? "Открытое мероприятие" : "Включено в ваш курс"}
              </small>
            )}
            <small>{eventTimeText(event.startsAt)}</small>
          </button>
        </li>
      ))}
    </ul>
  );
}
