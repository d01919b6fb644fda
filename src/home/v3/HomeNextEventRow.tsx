/*
 * Draws the calendar's place on home as one row with a button for the month beside it. The
 * calendar hands over its state and callbacks in a CalendarRow, and MainRow picks one of four
 * looks from them: loading, error, empty or the nearest event. The month button and the sheet stay
 * outside that choice, so the month can be asked for even while the row loads or has failed.
 */
import type { CalendarEvent } from "../../api/home/content";
import { clockTimeRu, dateFormatRu } from "../../core/dates-ru";
import { classNames } from "../../ui/class-names";
import { BoundText } from "../../ui/kit/BoundText";
import { FailureText } from "../../ui/kit/FailureText";
import { SkeletonBar, SkeletonBlock } from "../../ui/skeleton/pieces";
import { CalendarIcon } from "../calendar/CalendarIcon";
import { EventDateBox } from "../calendar/EventDateBox";
import { eventTitleLine } from "../calendar/events";
import type { CalendarRow } from "../calendar/HomeCalendarBlock";
import { HOME_COPY } from "../copy";
import { HOME_V3_COPY } from "./copy";
import "../../ui/kit/Row.css";
import "./HomeNextEventRow.css";

/** The nearest event, and beside it the way to the whole month. */
export const HomeNextEventRow = (row: CalendarRow) => (
  <section aria-label={HOME_V3_COPY.nextLabel}>
    <h2 className="sv-sr-only">{HOME_V3_COPY.nextLabel}</h2>
    <div className={classNames("sv-rows sv-next-event", row.reveal)}>
      <MainRow {...row} />
      <button
        type="button"
        className="sv-next-event__month"
        aria-label={HOME_V3_COPY.monthAria}
        onClick={row.onOpenMonth}
      >
        <CalendarIcon name="entry" size={20} />
      </button>
    </div>
    {row.monthSheet}
  </section>
);

/**
 * The order of the checks matters: a missing event means an empty calendar only once loading and
 * error are ruled out. Otherwise a failed load would tell people that nothing is planned.
 */
function MainRow({ state, nearest, ...row }: CalendarRow) {
  if (state === "loading") {
    return (
      <div className="sv-row" role="status" aria-busy="true" aria-label="Загружаем календарь">
        <span className="sv-skel sv-skel-row" onAnimationStart={row.onSkeletonShown}>
          <SkeletonBlock width={44} height={48} radius={12} />
          <span className="sv-skel-col">
            <SkeletonBar width="36%" height={10} />
            <SkeletonBar width="80%" />
            <SkeletonBar width="56%" height={10} />
          </span>
        </span>
      </div>
    );
  }
  // A div and not a button as in the two looks below, because it holds the retry button, and
  // buttons can't be nested.
  if (state === "error") {
    return (
      <div className="sv-row" role="alert">
        <CalendarTile />
        <span className="sv-row-text">
          <b>
            <FailureText text={HOME_COPY.calendarError} />
          </b>
          <button type="button" className="sv-link" onClick={row.onRetry}>
            {HOME_COPY.retry}
          </button>
        </span>
      </div>
    );
  }
  // With no event to open, a press on the row leads to the month instead.
  if (!nearest) {
    return (
      <button type="button" className="sv-row sv-row-tappable" onClick={row.onOpenMonth}>
        <CalendarTile />
        <span className="sv-row-text">
          <small>{HOME_V3_COPY.nextLabel}</small>
          <b>{HOME_V3_COPY.nextEmptyTitle}</b>
          <small>{HOME_V3_COPY.nextEmptyBody}</small>
        </span>
      </button>
    );
  }
  return <EventRow event={nearest} onSelect={row.onSelectEvent} />;
}

/**
 * Stands where the date box would be when there is no event to date. It is hidden from screen
 * readers because the text beside it says what matters.
 */
const CalendarTile = () => (
  <span className="sv-date-box" aria-hidden="true">
    <CalendarIcon name="entry" size={20} />
  </span>
);

interface EventRowProps {
  event: CalendarEvent;
  onSelect: (event: CalendarEvent) => void;
}

function EventRow({ event, onSelect }: EventRowProps) {
  const { startsAt, registered } = event;
  const title = eventTitleLine(event);
  // Used twice: on the screen, and in the aria-label. That label replaces the visible text for a
  // screen reader, so it has to carry the title and the time as well.
  const when = eventWhenLine(startsAt, registered);
  return (
    <button
      type="button"
      className="sv-row sv-row-tappable"
      aria-label={`${HOME_V3_COPY.nextLabel}: ${title}. ${when}`}
      onClick={() => onSelect(event)}
    >
      <EventDateBox startsAt={startsAt} />
      <span className="sv-row-text">
        <small>{HOME_V3_COPY.nextLabel}</small>
        <b>{title}</b>
        <small>
          <BoundText text={when} />
        </small>
      </span>
    </button>
  );
}

/**
 * Built once for the module and reused for each line.
 */
const weekdayOf = dateFormatRu({ weekday: "long" });

/** "четверг, 19:30 · вы записаны", by the clock of the device */
function eventWhenLine(startsAt: string, registered: boolean): string {
  const start = new Date(startsAt);
  const when = `${weekdayOf(start)}, ${clockTimeRu(start)}`;
  // Without a registration the line ends after the time, as in "четверг, 19:30", with no dot left
  // over.
  return registered ? `${when} · ${HOME_V3_COPY.nextRegistered}` : when;
}
