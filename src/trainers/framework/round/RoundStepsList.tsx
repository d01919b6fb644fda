/*
 * Shows a speech's steps as a numbered list and, below it, the time span and text of the current
 * one. The caller's clock drives it: each new elapsed time picks the step afresh, and no state is
 * kept here.
 */
import { BoundText } from "../../../ui/kit/BoundText";
import type { RoundStep } from "../../../voice/speaking/round-steps";
import { stepAtElapsed } from "../../../voice/speaking/step-time";
import { stepSpanLine } from "./step-lines";
import "./RoundStepsList.css";

interface RoundStepsListProps {
  steps: readonly RoundStep[];
  elapsedSec: number;
  /** The whole speaking time, which the steps share equally. */
  spanSec: number;
  label?: string;
}

/** The structure of the speech; it moves on with the time. */
export function RoundStepsList({
  steps,
  elapsedSec,
  spanSec,
  label = "Структура речи",
}: RoundStepsListProps) {
  // With four steps in 60 seconds, second 31 gives index 2 and the span 0:30–0:45.
  const at = stepAtElapsed(elapsedSec, spanSec, steps.length);
  const step = steps[at.index];
  // An empty list has no step at any index and draws nothing; past this line the step exists.
  if (!step) return null;
  const now = stepSpanLine(step, at);

  return (
    <div className="sv-round-steps">
      <ol aria-label={label}>
        {steps.map(({ title }, index) => (
          <li
            key={title}
            className={index < at.index ? "is-past" : undefined}
            aria-current={index === at.index ? "step" : undefined}
          >
            <span>
              <small>{`${index + 1}\u00a0`}</small>
              <BoundText text={title} />
            </span>
          </li>
        ))}
      </ol>
      <p aria-live="polite">
        <b>{now.span}</b> · <BoundText text={now.text} />
      </p>
    </div>
  );
}
