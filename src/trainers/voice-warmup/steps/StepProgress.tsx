/*
 * Shows how far the warm-up has come, as a bar of dots with a filling share or as a plain list of
 * marks. Both get the step's index from outside and take their classes from stateOf, so they agree
 * on what is done.
 */
import { VOICE_STEP_SECONDS } from "../../../api/schemas/voice-warmup";
import { clamp } from "../../../core/util/clamp";
import { classNames } from "../../../ui/class-names";
import { VOICE_WARMUP_COPY } from "../voice-warmup-copy";
import "./StepProgress.css";

const { steps } = VOICE_WARMUP_COPY;

/**
 * Later steps get neither class. An index equal to the number of steps marks them all done and
 * none as running.
 */
const stateOf = (position: number, index: number) =>
  classNames(position < index && "is-done", position === index && "is-now");

/** In the round's bar: which step runs, and how far it has come. */
export function VoiceStepDots({ index, share }: { index: number; share: number }) {
  // A share that is not finite, as 0 / 0 would be, counts as an empty bar and a full step left.
  const filled = Number.isFinite(share) ? clamp(share, 0, 1) : 0;
  const secondsLeft = Math.ceil(VOICE_STEP_SECONDS - VOICE_STEP_SECONDS * filled);
  // The index counts from 0, so 0 reads as step 1. Past the last step there is no time left to
  // tell.
  const label =
    index >= steps.length
      ? "Все три шага пройдены"
      : `Шаг ${index + 1} из 3, осталось ${secondsLeft} с`;
  return (
    <span className="sv-warmup-dots" role="img" aria-label={label}>
      {steps.map((name, position) => (
        <i key={name} className={stateOf(position, index)}>
          {position === index && <i style={{ transform: `scaleX(${filled})` }} />}
        </i>
      ))}
    </span>
  );
}

/** The same under the classic head. */
export const StepMarks = ({ index }: { index: number }) => (
  <ol className="sv-warmup-marks" aria-label="Шаги разминки">
    {steps.map((name, position) => (
      <li
        key={name}
        className={stateOf(position, index)}
        aria-label={name}
        aria-current={position === index ? "step" : undefined}
      />
    ))}
  </ol>
);
