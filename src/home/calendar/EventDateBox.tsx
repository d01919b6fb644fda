/*
 * Shows the day and short month of a start by the device's clock, hidden from screen readers; the
 * parent must say the date.
 */
import { dateFormatRu } from "../../core/dates-ru";
import "./EventDateBox.css";

const shortMonthOf = dateFormatRu({ month: "short" });

/** Like a leaf of a wall calendar. */
export function EventDateBox({ startsAt }: { startsAt: string }) {
  const start = new Date(startsAt);
  return (
    <span className="sv-date-box" aria-hidden="true">
      <b>{start.getDate()}</b>
      <small>{shortMonthOf(start).replace(".", "")}</small>
    </span>
  );
}
