import { trainerArtSources } from "../../ui/brand/art-sources";
import type { analysisWaitStepArt, WaitStepStatus } from "../../voice/poll/wait-model";
import "./WaitStepMark.css";

interface WaitStepMarkProps {
  /** From 1. */
  number: number;
  status: WaitStepStatus;
  art: ReturnType<typeof analysisWaitStepArt>;
}

const LINES = { wave: 5, sheet: 3, lamp: 1 };
const DONE = trainerArtSources("/rituals/step-done");

/** How far a step is: its number, a small figure that moves, or a tick. */
export function WaitStepMark({ number, status, art }: WaitStepMarkProps) {
  if (status === "done") {
    return <img className="sv-wait-mark" {...DONE} alt="" width={24} height={24} />;
  }
  if (status === "todo") {
    return (
      <span className="sv-wait-mark" aria-hidden="true">
        {number}
      </span>
    );
  }
  return (
    <span className={`sv-wait-mark sv-wait-mark--${art}`} aria-hidden="true">
      {Array.from({ length: LINES[art] }, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the lines never change their order
        <i key={index} />
      ))}
    </span>
  );
}
