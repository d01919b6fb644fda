import type { CalendarEvent } from "../../api/secondary/content";
import { dayMonthRu } from "../../core/dates-ru";
import { eventTitleLine, nearestEventMeta } from "./events";
import "../../ui/kit/Row.css";
import "./NearestEventRow.css";

interface NearestEventRowProps {
  event: CalendarEvent;
  onSelect: (event: CalendarEvent) => void;
}

export function NearestEventRow({ event, onSelect }: NearestEventRowProps) {
  const title = eventTitleLine(event);
  const meta = nearestEventMeta(event);
  return (
    <button
      type="button"
      className="sv-row sv-row-tappable sv-nearest-event"
      aria-label={`${dayMonthRu(new Date(event.startsAt))}. ${title}. ${meta}`}
      onClick={() => onSelect(event)}
    >
      <EventDateBox startsAt={event.startsAt} />
      <span className="sv-row-text" aria-hidden="true">
        <b>{title}</b>
        <small>{meta}</small>
      </span>
    </button>
  );
}

const shortMonth = new Intl.DateTimeFormat("ru", { month: "short" });

/** Like a leaf of a wall calendar. */
export function EventDateBox({ startsAt }: { startsAt: string }) {
  const start = new Date(startsAt);
  return (
    <span className="sv-date-box" aria-hidden="true">
      <b>{start.getDate()}</b>
      <small>{shortMonth.format(start).replace(".", "")}</small>
    </span>
  );
}
