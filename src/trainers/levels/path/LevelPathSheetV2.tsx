/*
 * Shows the goal, the steps and the trial that lead to it, and a ladder whose rungs can be
 * pressed. levelPathModel turns the row and two switches into texts and lists, and the components
 * here draw them, so a change in wording or counting belongs in the model. The one piece of state
 * is the picked rung, which lasts as long as the sheet stays mounted.
 */
import { type CSSProperties, useState } from "react";
import { classNames } from "../../../ui/class-names";
import { Chevron } from "../../../ui/icons/Chevron";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Chip } from "../../../ui/kit/Chip";
import { Fold } from "../../../ui/kit/Fold";
import { useLevelChallengesEnabled } from "../../../ui/state/levels/challenge";
import type { TrainerLevelRow } from "../api";
import { LevelBar } from "../LevelBar";
import { LevelEmblem } from "../LevelEmblem";
import { requirementCountText } from "../texts";
import { PathFrame, PathLines, Rung } from "./PathFrame";
import {
  type LevelPathModel,
  levelPathModel,
  PATH_V2_COPY,
  type PathStep,
  type PathTrial,
} from "./path-model";
import { trialTone } from "./trial-tone";
import "./LevelPathSheetV2.css";

interface LevelPathSheetV2Props {
  row: TrainerLevelRow;
  onClose: () => void;
  /**
   * Leaving it out turns canStart off, which tells the model that a trial can't be started from
   * here.
   */
  onStartTrial?: () => void;
}

/** The path with one goal on top, in each trainer's own words. */
export function LevelPathSheetV2({ row, onClose, onStartTrial }: LevelPathSheetV2Props) {
  const challengesOn = useLevelChallengesEnabled();
  // Undefined until a rung is pressed. Till then the ladder marks model.selected and shows
  // firstCaption; afterwards the mark and the caption both come from the picked rung, so they stay
  // in step.
  const [picked, setPicked] = useState<LevelPathModel["rungs"][number]>();
  const model = levelPathModel(row, { challengesOn, canStart: onStartTrial !== undefined });
  const { steps, trial } = model;

  // Closes the sheet before the parent hears of the start. The browser test expects this order.
  function startTrial() {
    onClose();
    onStartTrial?.();
  }

  // The list is left out when it would be empty, but a trial alone is enough to draw it. What
  // opens next, with its emblem, needs row.next.
  return (
    <PathFrame row={row} game={model.game} onClose={onClose}>
      <Goal goal={model.goal} segments={model.segments} />
      {(steps.length > 0 || trial) && (
        <ul className="sv-path-steps">
          {steps.map((step) => (
            <PathStepItem key={step.id} step={step} />
          ))}
          {trial && <PathTrialItem trial={trial} onStart={startTrial} />}
        </ul>
      )}
      {model.selfLine && <p className="sv-small">{model.selfLine}</p>}
      {row.next && (
        <p className="sv-path-opens">
          <LevelEmblem level={row.next.level} size={28} ahead />
          {model.opens}
        </p>
      )}
      <section className="sv-path-ladder" aria-label={PATH_V2_COPY.ladder}>
        <ol className="sv-ladder">
          {model.rungs.map((rung) => (
            <Rung
              key={rung.level}
              level={rung.level}
              current={row.level}
              isSelected={rung.level === (picked?.level ?? model.selected)}
              onSelect={() => setPicked(rung)}
            />
          ))}
        </ol>
        <p aria-live="polite">{picked?.caption ?? model.firstCaption}</p>
      </section>
      <Fold title={PATH_V2_COPY.how}>
        <PathLines lines={model.how} />
      </Fold>
    </PathFrame>
  );
}

function Goal({ goal, segments }: Pick<LevelPathModel, "goal" | "segments">) {
  // Without a goal there is nothing to divide into segments, so they are dropped with it.
  if (!goal) {
    return (
      <p className="sv-path-goal">
        <b>✓</b> {PATH_V2_COPY.top}
      </p>
    );
  }
  // The segments are hidden from screen readers, which get the goal from the label and the words.
  // A fill of 0.4 becomes 40% in a custom property, and the cast is needed because CSSProperties
  // doesn't know that name.
  return (
    <section aria-label={goal.label}>
      <p className="sv-path-goal">
        <b>{goal.num}</b> {goal.words}
      </p>
      <div className="sv-path-segments" aria-hidden="true">
        {segments.map(({ id, fill, done, trial, open }) => (
          <i
            key={id}
            className={classNames(done && "is-done", trial && "is-trial", open && "is-open")}
            style={{ "--fill": `${fill * 100}%` } as CSSProperties}
          />
        ))}
      </div>
    </section>
  );
}

function PathStepItem({ step }: { step: PathStep }) {
  const { label, note, have, need, done, soon } = step;
  // Built once for both the unfolding and the plain form. The chevron comes with a note, since
  // only then is there something to unfold. The bar shows have / need, so 1 of 5 fills 0.2 of it;
  // a step that comes soon has no bar.
  const line = (
    <>
      <b>
        <BoundText text={label} /> {note && <Chevron to="down" />}
      </b>
      <PathStepCount step={step} />
      {!soon && <LevelBar thin share={have / need} label={label} />}
    </>
  );
  return (
    <li className={classNames("sv-path-step", done && "is-done", soon && "is-soon")}>
      {note ? (
        <details>
          <summary className="sv-path-step__line">{line}</summary>
          <p>{note}</p>
        </details>
      ) : (
        <div className="sv-path-step__line">{line}</div>
      )}
    </li>
  );
}

const PathStepCount = ({ step }: { step: PathStep }) => (
  <span className="sv-path-step__count">
    {step.done && "✓ "}
    {requirementCountText(step)}
  </span>
);

/**
 * trial.open decides whether the entry starts out unfolded. The button needs an action from the
 * model, and pressing it runs startTrial in the sheet above.
 */
const PathTrialItem = ({ trial, onStart }: { trial: PathTrial; onStart: () => void }) => (
  <li className="sv-path-step">
    <details open={trial.open}>
      <summary className="sv-path-step__line">
        <b>
          {trial.name} <Chevron to="down" />
        </b>
        <Chip tone={trialTone(trial.kind)}>{trial.chip}</Chip>
      </summary>
      <p>{trial.text}</p>
      {trial.action && (
        <Button full onClick={onStart}>
          {PATH_V2_COPY.start}
        </Button>
      )}
    </details>
  </li>
);
