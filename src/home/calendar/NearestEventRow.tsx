/*
 * Shows the nearest event as one large button with its date, title and time. The visible parts are
 * hidden from screen readers, so the button's label repeats them as one sentence.
 */
import type { CalendarEvent } from "../../api/home/content";
import { dayMonthRu } from "../../core/dates-ru";
import { BoundText } from "../../ui/kit/BoundText";
import { EventDateBox } from "./EventDateBox";
import { eventTitleLine, nearestEventMeta } from "./events";
import "../../ui/kit/Row.css";

interface NearestEventRowProps {
  event: CalendarEvent;
  onSelect: (event: CalendarEvent) => void;
}

export function NearestEventRow({ event, onSelect }: NearestEventRowProps) {
  // Title and meta are built once for both the label and the visible text, so the two can't drift
  // apart.
  const title = eventTitleLine(event);
  const meta = nearestEventMeta(event);
  return (
    <button
      type="button"
      className="sv-row sv-row-tappable"
      aria-label={`${dayMonthRu(new Date(event.startsAt))}. ${title}. ${meta}`}
      onClick={() => onSelect(event)}
    >
      <EventDateBox startsAt={event.startsAt} />
      <span className="sv-row-text" aria-hidden="true">
        <b>{title}</b>
        <small>
          <BoundText text={meta} />
        </small>
      </span>
    </button>
  );
}
