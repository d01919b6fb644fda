/*
 * Draws one month as a grid of days, with a legend of courses and event types and a list of events
 * under it. The parent owns the month and supplies its events; the chosen day is kept here and
 * narrows the list. Events fall on days by the device's clock, while courses span Moscow's days,
 * and both meet in the grid as day numbers. Paging asks the parent for another month and drops the
 * chosen day.
 */
import { useState } from "react";
import type { CalendarEvent } from "../../api/home/content";
import { dateFormatRu, dateOf, dayMonthRu, WEEKDAYS_RU } from "../../core/dates-ru";
import { BoundText } from "../../ui/kit/BoundText";
import { HOME_COPY } from "../copy";
import { CalendarIcon, EventTypeArt } from "./CalendarIcon";
import { type CohortRange, cohortLegendText, cohortSpan } from "./cohorts";
import { EventList } from "./EventList";
import { EVENT_TYPE_LABELS } from "./events";
import { MonthDay } from "./MonthDay";
import { addMonths, monthGrid } from "./month";
import { dayNumber } from "./moscow-days";
import "../../ui/patterns/Days.css";
import "./MonthCalendar.css";

interface MonthCalendarProps {
  /** Its first day. */
  month: Date;
  events: CalendarEvent[];
  cohortRanges: CohortRange[];
  onSelectEvent: (event: CalendarEvent) => void;
  onMonthChange: (month: Date) => void;
  /** The events are still on their way. */
  pending: boolean;
}

const monthNameOf = dateFormatRu({ month: "long" });

export function MonthCalendar({
  month,
  events,
  cohortRanges,
  onSelectEvent,
  onMonthChange,
  pending,
}: MonthCalendarProps) {
  // A day of the shown month, or null for the whole month. Days start at 1, so the truth checks
  // below can't mistake a chosen day for none.
  const [selectedDay, setSelectedDay] = useState<number | null>(null);
  const year = month.getFullYear();
  const monthIndex = month.getMonth();
  const label = `${monthNameOf(month)} ${year}`;
  // Taken at each render by the device's clock; a calendar left open past midnight moves its mark
  // with the next render.
  const today = new Date();

  // Gives null for an event of another month or one whose start can't be read. The result also
  // serves as a filter for the whole month's list, since a day is never 0.
  const dayOf = ({ startsAt }: CalendarEvent) => {
    const start = dateOf(startsAt);
    return start?.getFullYear() === year && start.getMonth() === monthIndex
      ? start.getDate()
      : null;
  };
  const eventsOn = (day: number) => events.filter((event) => dayOf(event) === day);
  // Keeps the courses that touch this month, even if they begin before it or end after it. For
  // March 2026, a span from 20260304 to 20260428 stays: it starts no later than the 31st and ends
  // no earlier than the 1st. Ranges without a valid span drop out.
  const spans = cohortRanges.flatMap((range) => {
    const span = cohortSpan(range);
    const isInMonth =
      span &&
      span.start <= dayNumber(year, monthIndex, 31) &&
      span.end >= dayNumber(year, monthIndex, 1);
    return isInMonth ? span : [];
  });

  // The selection is a bare day number, so without the reset a chosen 9 March would turn into 9
  // April.
  function turn(count: number) {
    setSelectedDay(null);
    onMonthChange(addMonths(month, count));
  }
  // A day with exactly one event also opens that event at once. With none or several, the tap only
  // selects the day, and the list shows what there is.
  function selectDay(day: number) {
    setSelectedDay(day);
    const [event, ...others] = eventsOn(day);
    if (event && others.length === 0) onSelectEvent(event);
  }

  return (
    <div className="sv-calendar">
      <header className="sv-month-head">
        <button
          type="button"
          className="sv-icon-button"
          aria-label="Предыдущий месяц"
          onClick={() => turn(-1)}
        >
          <CalendarIcon name="prev" size={16} />
        </button>
        <span aria-live="polite">{label[0]?.toUpperCase() + label.slice(1)}</span>
        <button
          type="button"
          className="sv-icon-button"
          aria-label="Следующий месяц"
          onClick={() => turn(1)}
        >
          <CalendarIcon name="next" size={16} />
        </button>
      </header>
      <div className="sv-month">
        {WEEKDAYS_RU.map((name) => (
          <span key={name}>{name}</span>
        ))}
        {monthGrid(year, monthIndex).map((day, index) => {
          // biome-ignore lint/suspicious/noArrayIndexKey: a cell is its place
          if (day === null) return <i key={index} />;
          // Compared with each span's first and last day, both included. Where courses overlap,
          // the first match marks the day, though the legend names each of them.
          const number = dayNumber(year, monthIndex, day);
          return (
            <MonthDay
              // biome-ignore lint/suspicious/noArrayIndexKey: a cell is its place
              key={index}
              day={day}
              number={number}
              monthLabel={label}
              events={eventsOn(day)}
              span={spans.find(({ start, end }) => start <= number && number <= end)}
              isToday={number === dayNumber(today.getFullYear(), today.getMonth(), today.getDate())}
              isSelected={day === selectedDay}
              onSelect={() => selectDay(day)}
            />
          );
        })}
      </div>

      <ul className="sv-calendar__legend">
        {spans.map((span) => (
          <li key={`${span.courseId} ${span.start}`}>
            <i className="is-cohort" />
            <span>
              <BoundText text={cohortLegendText(span)} />
            </span>
          </li>
        ))}
      </ul>
      <ul className="sv-calendar__legend is-types">
        {Object.entries(EVENT_TYPE_LABELS).map(([type, name]) => (
          <li key={type}>
            <EventTypeArt type={type} size={18} />
            {name}
          </li>
        ))}
      </ul>

      {selectedDay && (
        <header className="sv-calendar__day">
          <h3>{dayMonthRu(new Date(year, monthIndex, selectedDay))}</h3>
          <button type="button" className="sv-link" onClick={() => setSelectedDay(null)}>
            {HOME_COPY.calendarAll}
          </button>
        </header>
      )}
      <EventList
        events={selectedDay ? eventsOn(selectedDay) : events.filter(dayOf)}
        cohortRanges={cohortRanges}
        onSelectEvent={onSelectEvent}
      >
        {selectedDay ? (
          "В этот день мероприятий нет."
        ) : (
          <span className={pending ? "is-pending" : undefined} aria-hidden={pending}>
            В этом месяце мероприятий пока нет.
          </span>
        )}
      </EventList>
    </div>
  );
}
