/*
 * Draws a sample month grid and a week strip from fixed data. Neither reads the clock, so the
 * picture is the same on any date. The month marks its days from two sets of numbers, and the week
 * takes a class name per weekday.
 */
import { WEEKDAYS_RU } from "../../../core/dates-ru";
import { classNames } from "../../../ui/class-names";
import { Glyph } from "../Glyph";
import type { KitSection } from "../kit-section";

/**
 * Matched by index with WEEKDAYS_RU. Dates start at 22, so "is-today" at index 4 gives 4 + 22 =
 * 26, the day the month marks as today. Done days show a check instead of the number.
 */
const WEEK = ["is-done", "is-missed", "is-done", "is-done", "is-today", "", ""];
const DONE = new Set([2, 3, 5, 9, 10, 16, 23, 24]);
const EVENTS = new Set([12, 29]);

/**
 * The 31 days and 4 from the next month make 35 cells, five full weeks. There are no leading
 * blanks, so the month has to start in the first column.
 */
export default {
  group: "Баллы и рост",
  title: "Месяц и неделя",
  content: (
    <>
      <div className="sv-card">
        <header className="sv-month-head">
          <button type="button" className="sv-icon-button" aria-label="Прошлый месяц">
            <Glyph name="back" />
          </button>
          Декабрь
          <button type="button" className="sv-icon-button" aria-label="Следующий месяц">
            <Glyph name="next" />
          </button>
        </header>
        <div className="sv-month">
          {WEEKDAYS_RU.map((name) => (
            <span key={name}>{name}</span>
          ))}
          {Array.from({ length: 31 }, (_, index) => index + 1).map((day) => (
            <button
              key={day}
              type="button"
              className={classNames("sv-day", day === 26 && "is-today")}
              aria-pressed={day === 29}
            >
              {day}
              {DONE.has(day) && <i />}
              {EVENTS.has(day) && <i className="is-event" />}
            </button>
          ))}
          {[1, 2, 3, 4].map((day) => (
            <button key={`next-${day}`} type="button" className="sv-day is-out">
              {day}
            </button>
          ))}
        </div>
      </div>
      <div className="sv-card sv-days">
        {WEEKDAYS_RU.map((name, index) => (
          <span key={name} className={WEEK[index]}>
            {name}
            <b>{WEEK[index] === "is-done" ? <Glyph name="check" /> : index + 22}</b>
          </span>
        ))}
      </div>
    </>
  ),
} satisfies KitSection;
