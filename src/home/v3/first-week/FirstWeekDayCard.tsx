/*
 * Draws the card for the current day of the first week: the bars of the days, the step's title and
 * task, and a row with the trainer's figure and one line of text. `practicedToday` chooses that
 * line, from `countedLine` after practice and from `whyLine` before it, and `d2` switches the
 * wording of both.
 */
import { Icon } from "../../../ui/icons/Icon";
import { TRAINER_HUE } from "../../../ui/trainer-hue";
import { trainerArtUrl } from "../../../ui/trainer-names";
import { FIRST_WEEK_COPY, FIRST_WEEK_D2_COPY } from "../../streak/copy";
import type { FirstWeekModel } from "../first-week";
import "../../../ui/kit/Card.css";
import "../../../ui/patterns/Stage.css";
import "./FirstWeekDayCard.css";

/** Today's step, with how many days have passed. */
export function FirstWeekDayCard({ week }: { week: FirstWeekModel }) {
  const { day, done, bars, today, practicedToday } = week;
  // Screen readers skip the bars and get the number of days done from the `sv-sr-only` line
  // instead.
  return (
    <section className="sv-card sv-card-main sv-week-day">
      <ol className="sv-week-day__bars" aria-hidden="true">
        {bars.map((state, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the days stand in their order
          <li key={index} className={`is-${state}`} />
        ))}
      </ol>
      <p className="sv-sr-only">{FIRST_WEEK_COPY.barsLabel(done)}</p>
      <span className="sv-eyebrow">{FIRST_WEEK_COPY.eyebrow(day)}</span>
      <h2>{today.title}</h2>
      <p>{today.task}</p>
      <div className="sv-week-day__row" data-hue={TRAINER_HUE[today.mascot]}>
        <span className="sv-figure">
          <img src={trainerArtUrl(today.mascot)} alt="" width={64} height={64} draggable={false} />
        </span>
        <span>
          {practicedToday && <Icon name="check" size={16} />}
          {practicedToday ? countedLine(week) : whyLine(week)}
        </span>
      </div>
    </section>
  );
}

function countedLine({ d2, day, tomorrow, tomorrowEffort }: FirstWeekModel): string {
  // Here a missing `tomorrow` goes on as an undefined title; with `d2` it selects another text,
  // which names no day.
  if (!d2) return FIRST_WEEK_COPY.counted(day, tomorrow?.title);
  return tomorrow
    ? FIRST_WEEK_D2_COPY.countedNoHour(day, tomorrow.title, tomorrowEffort)
    : FIRST_WEEK_D2_COPY.counted;
}

const whyLine = ({ d2, day, today, streak }: FirstWeekModel): string =>
  d2 ? FIRST_WEEK_D2_COPY.why({ day, minutes: today.minutes, streak }) : FIRST_WEEK_COPY.why;
