/*
 * Draws one day of the program as a card: a header with the trainer's art, notices that depend on
 * the day's state, and the list of steps. It keeps no state; what can be opened follows from the
 * day, and a press is passed up with the step's place and target. The parent reports back through
 * openingIndex which button should show that it is loading.
 */
import { PROGRAM_COPY } from "../../../api/practice/program-copy";
import type { ProgramDay, ProgramStepTarget } from "../../../api/schemas/program";
import { CRITERION_LABELS } from "../../../api/trainers/trainer-constants";
import { classNames } from "../../../ui/class-names";
import { Icon } from "../../../ui/icons/Icon";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Chip } from "../../../ui/kit/Chip";
import { TRAINER_HUE } from "../../../ui/trainer-hue";
import { trainerArtUrl } from "../../../ui/trainer-names";
import {
  isProgramStepOpenable,
  programStepLine,
  programStepTitle,
  trainerOfDay,
} from "../program-view";
import "../../../ui/kit/Card.css";
import "../../../ui/kit/Row.css";
import "../../../ui/patterns/Stage.css";
import "./DayCard.css";

interface DayCardProps {
  day: ProgramDay;
  /** The step whose screen is on its way. */
  openingIndex: number | undefined;
  /**
   * The index is the step's place in day.steps, counted from 0, though the list shows it from 1.
   */
  onOpen: (index: number, target: ProgramStepTarget) => void;
}

export function DayCard({ day, openingIndex, onOpen }: DayCardProps) {
  const label = PROGRAM_COPY.dayLabel(day.day);
  const trainer = trainerOfDay(day);
  const isRepeat = day.kind === "repeat";
  const isUpcoming = day.state === "upcoming";
  // The intro to the repeated minute is shown only while that minute can still be recorded: the
  // day is a repeat, has begun, and its first_minute step is not done. Other unfinished steps do
  // not bring it up.
  const awaitsMinute =
    isRepeat &&
    !isUpcoming &&
    day.steps.some(({ done, target }) => !done && target.screen === "first_minute");
  // Steps done as true, false, false give 1. When all are done findIndex gives -1, the same value
  // as for an upcoming day, and no row matches it. This only marks the row; later unfinished steps
  // can have their buttons too.
  const nextIndex = isUpcoming ? -1 : day.steps.findIndex(({ done }) => !done);

  // A step gets a button when it is not done, the day is not upcoming, and its target can be
  // opened from here. Otherwise the row stays as plain text. Done steps swap their number for a
  // check, which is hidden from screen readers along with the numbers.
  return (
    <section className="sv-card sv-card-main sv-agenda" aria-label={label}>
      <header className="sv-stage sv-stage-side" data-hue={TRAINER_HUE[trainer]}>
        <div>
          <h2>
            {label}
            <span> · </span>
            <b>{CRITERION_LABELS[day.focus]}</b>
          </h2>
          {isRepeat && <Chip>{PROGRAM_COPY.repeatBadge}</Chip>}
        </div>
        <img src={trainerArtUrl(trainer)} alt="" />
      </header>
      {isUpcoming && <p>{PROGRAM_COPY.upcoming(day.day)}</p>}
      {day.state === "done" && <p className="is-done">{PROGRAM_COPY.dayDone}</p>}
      {awaitsMinute && <p>{PROGRAM_COPY.repeatIntro}</p>}
      <ol>
        {day.steps.map((step, index) => {
          // The minute is recognised by its target, not by the kind of day, and gets the primary
          // button with a label of its own.
          const isMinute = step.target.screen === "first_minute";
          return (
            <li
              // biome-ignore lint/suspicious/noArrayIndexKey: the server knows a step by its place too
              key={index}
              className={classNames(
                "sv-row",
                step.done && "is-done",
                index === nextIndex && "is-next",
                isMinute && "is-minute",
              )}
            >
              <i aria-hidden="true">{step.done ? <Icon name="check" size={16} /> : index + 1}</i>
              <span className="sv-row-text">
                <b>
                  <BoundText text={programStepTitle(step)} />
                </b>
                <small>{programStepLine(step)}</small>
              </span>
              {!step.done && !isUpcoming && isProgramStepOpenable(step.target) && (
                <Button
                  size="sm"
                  variant={isMinute ? "primary" : "secondary"}
                  loading={index === openingIndex}
                  onClick={() => onOpen(index, step.target)}
                >
                  {isMinute ? PROGRAM_COPY.repeatCta : PROGRAM_COPY.openStep}
                </Button>
              )}
            </li>
          );
        })}
      </ol>
    </section>
  );
}
