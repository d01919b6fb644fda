/*
 * Shows the program as a row of days with the card of one chosen day below it, and a comparison
 * when there is one. The day on view comes from the user's tap, else from what the program was
 * opened with, else from a default worked out from the program. Opening a step goes one of two
 * ways: the repeated minute is handed to its own callback, and other steps are saved before the
 * parent is asked to open them.
 */
import { useState } from "react";
import { PROGRAM_COPY } from "../../../api/practice/program-copy";
import type { ProgramDay, ProgramRepeatDay, ProgramStepTarget } from "../../../api/schemas/program";
import { hapticSelection } from "../../../core/bridge/haptics";
import { classNames } from "../../../ui/class-names";
import { saveProgramStep } from "../../../ui/state/practice/program-requests";
import type { ReadyProgram } from "../program-opening";
import {
  comparisonOf,
  initialProgramDay,
  isProgramFinished,
  programDayAriaLabel,
  programDayTileState,
} from "../program-view";
import { Comparison } from "./Comparison";
import { DayCard } from "./DayCard";
import "../../../ui/patterns/Notice.css";
import "./ProgramPlan.css";

export interface ProgramOpeners {
  onOpenStep: (step: { day: number; index: number; target: ProgramStepTarget }) => void;
  /**
   * Gets the repeat day carried by the step's target, not the day on view.
   */
  onRecordRepeat: (day: ProgramRepeatDay) => void;
}

/** All days, and the steps of the chosen one. */
export function ProgramPlan({
  opened,
  onOpenStep,
  onRecordRepeat,
}: ProgramOpeners & { opened: ReadyProgram }) {
  const { program } = opened;
  // Undefined means that the user has not tapped a day yet, which also decides whether the served
  // comparison is used.
  const [chosenDay, setChosenDay] = useState<number>();
  // Holds the day as well as the index, so that the loading mark does not appear on the same place
  // of another day's card.
  const [leavingFor, setLeavingFor] = useState<{ day: number; index: number }>();

  const wantedDay = chosenDay ?? opened.day ?? initialProgramDay(program);
  // A wanted day that is not in the program falls back to the first one. With no days at all this
  // is undefined, which is why the card and the comparison check for it.
  const day = program.days.find((one) => one.day === wantedDay) ?? program.days[0];
  // The comparison that came with the opening belongs to the first view. After any tap, even on
  // the same day, it is worked out from the program and the chosen day.
  const servedComparison = chosenDay === undefined ? opened.comparison : undefined;
  const comparison = servedComparison ?? (day && comparisonOf(program, day));
  const isFinished = isProgramFinished(program);

  function choose(number: number) {
    hapticSelection();
    setChosenDay(number);
  }

  function openStep(step: { day: number; index: number }, target: ProgramStepTarget) {
    // Returns before the haptic, the save and the loading mark, so whoever handles the callback
    // takes over entirely.
    if (target.screen === "first_minute") {
      onRecordRepeat(target.repeatDay);
      return;
    }
    hapticSelection();
    // The request is started before the parent is told to leave, and its result is not waited for.
    saveProgramStep({ programId: program.id, ...step });
    setLeavingFor(step);
    onOpenStep({ ...step, target });
  }

  // Today's label needs an unfinished program and a todayIndex of at least 1. The hint about
  // returning appears only for an open day with a step still to do.
  return (
    <>
      <div>
        <p className="sv-program__count">
          {PROGRAM_COPY.progressLine(program.daysDone)}
          {!isFinished && program.todayIndex >= 1 && (
            <b>{`${PROGRAM_COPY.todayLabel}: ${PROGRAM_COPY.dayLabel(program.todayIndex).toLowerCase()}`}</b>
          )}
        </p>
        <ol className="sv-beads" aria-label="Дни программы">
          {program.days.map((one, place) => (
            <Bead
              key={one.day}
              day={one}
              next={program.days[place + 1]}
              isChosen={one === day}
              onChoose={() => choose(one.day)}
            />
          ))}
        </ol>
      </div>
      {day && (
        <DayCard
          day={day}
          openingIndex={leavingFor?.day === day.day ? leavingFor.index : undefined}
          onOpen={(index, target) => openStep({ day: day.day, index }, target)}
        />
      )}
      {day?.state === "open" && day.steps.some(({ done }) => !done) && (
        <p className="sv-program__hint sv-small">{PROGRAM_COPY.stepReturnHint}</p>
      )}
      {comparison && <Comparison comparison={comparison} />}
      {isFinished && <p className="sv-notice is-success">{PROGRAM_COPY.finished}</p>}
    </>
  );
}

interface BeadProps {
  day: ProgramDay;
  /**
   * Undefined for the last day, which therefore has no link onwards.
   */
  next: ProgramDay | undefined;
  isChosen: boolean;
  onChoose: () => void;
}

function Bead({ day, next, isChosen, onChoose }: BeadProps) {
  const isRepeat = day.kind === "repeat";
  // A link needs this day done and the next one done or today. With day 2 done and day 3 today,
  // bead 2 is linked; if day 3 is neither, it is not.
  const isLinked = day.state === "done" && (next?.state === "done" || next?.today);
  return (
    <li className={classNames(isLinked && "is-linked")}>
      <button
        type="button"
        className={classNames(isRepeat && "is-repeat")}
        data-state={programDayTileState(day)}
        aria-pressed={isChosen}
        aria-label={programDayAriaLabel(day)}
        onClick={onChoose}
      >
        <span>
          {day.day}
          {isRepeat && <small>мин</small>}
        </span>
      </button>
    </li>
  );
}
