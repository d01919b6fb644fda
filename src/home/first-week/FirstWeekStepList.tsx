/*
 * Lists the steps of the week with a mark, a title and a task for each, and the week badge on the
 * last. On a page the list stands in a card under its heading; in a sheet it comes bare and
 * carries its name in a label. The state of each step sets its class, its mark and what a screen
 * reader hears.
 */
import { type ReactNode, useId, useState } from "react";
import { classNames } from "../../ui/class-names";
import { Icon } from "../../ui/icons/Icon";
import { BoundText } from "../../ui/kit/BoundText";
import { isFirstRunPolish } from "../../ui/switches/switches";
import { TRAINER_HUE } from "../../ui/trainer-hue";
import { FIRST_WEEK_COPY, FIRST_WEEK_D2_COPY } from "./copy";
import type { FirstWeekModel, FirstWeekStep } from "./first-week";
import { stepMascotArt, WEEK_BADGE_ART } from "./step-art";
import "../../ui/kit/Card.css";
import "./FirstWeekStepList.css";

interface FirstWeekStepListProps {
  week: FirstWeekModel;
  /** Beside the heading, in place of what the last day brings. */
  note?: ReactNode;
  /** Without its heading and surface: a sheet around it has both. */
  bare?: boolean;
}

/** All seven steps. */
export function FirstWeekStepList({ week, note, bare = false }: FirstWeekStepListProps) {
  // Ties the list to its heading. In the bare form no heading is drawn, so the list takes an
  // aria-label instead; pointing at the missing id would leave it without a name.
  const titleId = useId();
  // Decided once, when the list mounts, so figures do not come or go under the reader if the
  // switch changes later. A sheet shows them whatever the switch says.
  const [hasMascots] = useState(() => bare || isFirstRunPolish());
  const list = (
    <ol
      className={classNames("sv-week-list", hasMascots && "has-mascots")}
      {...(bare ? { "aria-label": FIRST_WEEK_COPY.listTitle } : { "aria-labelledby": titleId })}
    >
      {week.steps.map((step, index) => (
        <StepItem
          key={step.key}
          step={step}
          day={index + 1}
          hasMascot={hasMascots}
          isLast={index === week.steps.length - 1}
        />
      ))}
    </ol>
  );
  // Leaves before the heading and the note, so a note passed along with bare is not shown.
  if (bare) return list;
  return (
    <section className="sv-card">
      <header className="sv-week-list__head">
        <h2 id={titleId}>{FIRST_WEEK_COPY.listTitle}</h2>
        <small>{note || listNote(week)}</small>
      </header>
      {list}
    </section>
  );
}

/**
 * The first wording always has a note. The second mentions the comparison only if day 7 really has
 * one; otherwise null leaves the place beside the heading empty.
 */
function listNote({ d2, compareOnDay7 }: FirstWeekModel): string | null {
  if (!d2) return FIRST_WEEK_COPY.listNote;
  return compareOnDay7 ? FIRST_WEEK_D2_COPY.listNote : null;
}

interface StepItemProps {
  step: FirstWeekStep;
  /**
   * Counted from 1, as it is shown to people; the list passes index + 1.
   */
  day: number;
  hasMascot: boolean;
  /**
   * Taken from the length of the list, so the badge stays at the end without a fixed number.
   */
  isLast: boolean;
}

/**
 * The number and the check are hidden from screen readers, so "done" and "now" are said in words
 * at the end of the item. A step with state "next" gets no such words.
 */
function StepItem({ step, day, hasMascot, isLast }: StepItemProps) {
  const { state, mascot, title, task } = step;
  // Only the step with state "now" is marked as current; undefined leaves the attribute out.
  return (
    <li className={`is-${state}`} aria-current={state === "now" ? "step" : undefined}>
      <span className="sv-week-list__mark" data-hue={TRAINER_HUE[mascot]} aria-hidden="true">
        {hasMascot && (
          <img
            src={stepMascotArt(mascot)}
            alt=""
            width={44}
            height={44}
            loading="lazy"
            draggable={false}
          />
        )}
        <i>{state === "done" ? <Icon name="check" size={12} /> : day}</i>
      </span>
      <span>
        <b>{title}</b>
        <small>
          <BoundText text={task} />
        </small>
      </span>
      {state !== "next" && (
        <span className="sv-sr-only">
          {state === "done" ? FIRST_WEEK_COPY.stepDone : FIRST_WEEK_COPY.stepNow}
        </span>
      )}
      {isLast && (
        <img
          className="sv-week-list__badge"
          src={WEEK_BADGE_ART}
          alt={FIRST_WEEK_COPY.weekBadge}
          width={40}
          height={40}
          loading="lazy"
          draggable={false}
        />
      )}
    </li>
  );
}
