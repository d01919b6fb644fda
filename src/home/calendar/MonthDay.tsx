/*
 * Draws one day of the month as a button, with up to two pictures of its events and its place in a
 * course. It holds no state: the month decides what is selected and which course covers the day.
 */
import type { CalendarEvent } from "../../api/home/content";
import { classNames } from "../../ui/class-names";
import { EventTypeArt } from "./CalendarIcon";
import type { CohortSpan } from "./cohorts";

interface MonthDayProps {
  day: number;
  /** As `dayNumber` gives it. */
  number: number;
  monthLabel: string;
  events: CalendarEvent[];
  /** The course that is taught on this day. */
  span?: CohortSpan;
  isToday: boolean;
  isSelected: boolean;
  onSelect: () => void;
}

export function MonthDay(props: MonthDayProps) {
  const { day, number, monthLabel, events, span, isToday, isSelected, onSelect } = props;
  // The label replaces the button's content for screen readers, so it has to carry the count
  // itself: "4 март 2026, мероприятий: 0", followed by the course's title if there is one.
  const name = `${day} ${monthLabel}, мероприятий: ${events.length}`;
  const classes = classNames("sv-day", isToday && "is-today", events.length > 0 && "has-events");
  return (
    <button
      type="button"
      className={classes}
      data-cohort-range={span && edgeOf(span, number)}
      aria-label={span ? `${name}, ${span.title}` : name}
      aria-pressed={isSelected}
      onClick={onSelect}
    >
      {day}
      {events.length > 0 && (
        <span className="sv-day__events">
          {events.slice(0, 2).map(({ id, type }) => (
            <EventTypeArt key={id} type={type} size={14} />
          ))}
          {/* How many more there are beside two pictures, and beside the one of narrow screens. */}
          {events.length > 2 && <small className="is-beyond-two">+{events.length - 2}</small>}
          {events.length > 1 && <small className="is-beyond-one">+{events.length - 1}</small>}
        </span>
      )}
    </button>
  );
}

/**
 * Expects a day within the span, as "inside" is simply what remains when it is neither edge. A
 * course of a single day gives "start end".
 */
function edgeOf({ start, end }: CohortSpan, number: number): string {
  const edges = [number === start && "start", number === end && "end"];
  return edges.filter(Boolean).join(" ") || "inside";
}
