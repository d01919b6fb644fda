/*
 * Draws the steps of a wait as an ordered list, joining label, status and mark by their shared
 * index.
 */
import { classNames } from "../../ui/class-names";
import {
  analysisWaitStepArt,
  type WaitKind,
  type WaitStepStatus,
  type WaitTrainer,
} from "../../voice/poll/wait-model";
import { WaitStepMark } from "./WaitStepMark";
import "./WaitSteps.css";

interface WaitStepsProps {
  trainer: WaitTrainer;
  kind: WaitKind;
  /**
   * Matched to statuses by index and used as React keys, so labels within one wait must differ.
   */
  labels: readonly string[];
  statuses: readonly WaitStepStatus[];
}

/**
 * Read out by screen readers only, since the marks themselves are hidden from them or have an
 * empty alt.
 */
const STATUS_WORDS: Record<WaitStepStatus, string> = {
  todo: "",
  now: " — сейчас",
  done: " — готово",
};

export function WaitSteps({ trainer, kind, labels, statuses }: WaitStepsProps) {
  // The first step in progress, or -1, which equals no index and so marks no item as live.
  const live = statuses.indexOf("now");
  return (
    <ol className="sv-card sv-wait-steps">
      {statuses.map((status, index) => (
        <li
          key={labels[index]}
          className={classNames(`is-${status}`, index === live && "is-live")}
          data-step-status={status}
        >
          <WaitStepMark
            number={index + 1}
            status={status}
            art={analysisWaitStepArt(trainer, kind, index)}
          />
          <span>
            {labels[index]}
            <span className="sv-sr-only">{STATUS_WORDS[status]}</span>
          </span>
        </li>
      ))}
    </ol>
  );
}
