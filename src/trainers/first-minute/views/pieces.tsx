/*
 * Holds what the views of this exercise share: the look of the frame, the link out, the failure
 * box and the choice of one piece of advice. The advice is the first growth point left after
 * cleaning, or the next drill when there is none.
 */
import { cleanModelText, cleanModelTexts } from "../../../voice/feedback/analysis";
import type { AttemptResult } from "../../../voice/second-attempt/first-attempt";
import { FAILURES } from "../minute";
import type { FirstMinute } from "../use-first-minute";
import "../../../ui/patterns/Notice.css";
import "./FirstMinute.css";

export interface MinuteProps {
  flow: FirstMinute;
}

/**
 * Spread into the frames of both the recording and the result views, so a change here shows in all
 * of them.
 */
export const FRAME = {
  className: "sv-minute",
  hue: "speech-analysis",
  "aria-label": "Первая минута",
} as const;

export const MASCOT = "/trainers/mascot-v1/speech-analysis.webp";
export const REPEAT_TITLE = "Минута о себе ещё раз";

/** The one thing to do better next time. */
export const adviceOf = (result: AttemptResult | null) =>
  result &&
  (cleanModelTexts(result.analysis.growthPoints)[0] ?? cleanModelText(result.analysis.nextDrill));

export const CloseLink = ({ flow, label }: MinuteProps & { label: string }) => (
  <button type="button" className="sv-link" onClick={flow.close}>
    {label}
  </button>
);

/**
 * Draws nothing without a failure. The button needs a take still in the state, and it sends that
 * same take under its old id.
 */
export function Failure({ flow: { minute, analysis } }: MinuteProps) {
  const { failure, pending } = minute;
  if (!failure) return null;
  return (
    <div className="sv-notice is-error sv-minute__failure" role="alert">
      <p>{FAILURES[failure]}</p>
      {pending && (
        <button type="button" onClick={() => void analysis.send(pending)}>
          Отправить ещё раз
        </button>
      )}
    </div>
  );
}
