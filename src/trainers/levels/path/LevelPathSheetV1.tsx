/*
 * Lays out a trainer's row as a stack of sections inside PathFrame, from the task at hand down to
 * the ladder and the rules. There is no state here: sections come and go with the row's data
 * alone. Wording and percentages come from the texts module, so this code decides just what is
 * shown and when.
 */
import { MASTER_LEVEL } from "../../../api/trainers/level-keys";
import { Chip } from "../../../ui/kit/Chip";
import type { LevelTrial, TrainerLevelRow } from "../api";
import { LevelBar } from "../LevelBar";
import { LevelRequirementItem } from "../LevelRequirementItem";
import { levelLockLabel } from "../locks";
import {
  LEVELS_COPY,
  ladderLevels,
  levelRulesFor,
  nextLevelLine,
  percentOf,
  trialStateText,
  weeksEstimateLine,
} from "../texts";
import { PathFrame, PathLines, Rung } from "./PathFrame";
import { trialTone } from "./trial-tone";

/** The path in the server's words. */
export function LevelPathSheetV1({ row, onClose }: { row: TrainerLevelRow; onClose: () => void }) {
  // Without next, both the requirements and the list of what opens are left out, whatever reqs,
  // trial and opens hold. The trial is shown only as an entry under the next level.
  const { level, next, task, trial, opens } = row;
  const isBelowMaster = level < MASTER_LEVEL;
  // False from the master up, so one check below covers both that case and an empty estimate.
  const weeks = isBelowMaster && weeksEstimateLine(row.weeks);
  // The rungs get no onSelect, so this ladder is plain text and not a row of buttons.
  return (
    <PathFrame row={row} onClose={onClose}>
      {isBelowMaster && task && (
        <div>
          <p className="sv-eyebrow">{LEVELS_COPY.task}</p>
          <p>{task}</p>
        </div>
      )}
      <section>
        <h4>
          {LEVELS_COPY.toMaster} <span>{percentOf(row.masterProgress)}%</span>
        </h4>
        <LevelBar share={row.masterProgress} label={LEVELS_COPY.toMaster} />
        {weeks && <p className="sv-small">{weeks}</p>}
      </section>
      {next && (
        <section aria-label={nextLevelLine(next)}>
          <h4>
            {nextLevelLine(next)} <span>{percentOf(row.progress)}%</span>
          </h4>
          <ul className="sv-level-path__list">
            {row.reqs.map((requirement) => (
              <LevelRequirementItem key={requirement.id} requirement={requirement} />
            ))}
            {trial && <TrialItem trial={trial} />}
          </ul>
        </section>
      )}
      {next && opens.length > 0 && (
        <section>
          <h4>{levelLockLabel(next.level)}</h4>
          <PathLines lines={opens.map(({ label }) => label)} />
        </section>
      )}
      <section>
        <h4>{LEVELS_COPY.ladder}</h4>
        <ol className="sv-ladder">
          {ladderLevels(row).map((rung) => (
            <Rung key={rung} level={rung} current={level} />
          ))}
        </ol>
      </section>
      <section>
        <h4>{LEVELS_COPY.how}</h4>
        <PathLines lines={levelRulesFor(row.trainer)} />
      </section>
    </PathFrame>
  );
}

/**
 * Closes the list of requirements, so it has to be a list item and shares their class. The chip
 * takes its tone from the state, but its text from the whole trial.
 */
const TrialItem = ({ trial }: { trial: LevelTrial }) => (
  <li className="sv-level-requirement">
    <span>
      {trial.label}
      {trial.note && <small>{trial.note}</small>}
    </span>
    <span>
      <Chip tone={trialTone(trial.state)}>{trialStateText(trial)}</Chip>
    </span>
  </li>
);
