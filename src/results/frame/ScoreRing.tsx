import { useEffect, useState } from "react";
import { classNames } from "../../ui/class-names";
import { countUp } from "../../ui/kit/count-up";
import { frameScheduler } from "../../ui/motion/frame-scheduler";
import { TARGET_SCORE } from "../../voice/feedback/criteria";
import { useMomentReveal } from "../ready-moment/reveal";
import "../../ui/patterns/Ring.css";

const LENGTH = 2 * Math.PI * 40;

/** A score from 0 to 100. Whoever listens to the screen hears it from its neighbour. */
export function ScoreRing({
  score,
  animate,
  unit,
}: {
  score: number;
  animate: boolean;
  /** Under the number. */
  unit?: string;
}) {
  const offset = Number((LENGTH * (1 - score / 100)).toFixed(2));
  return (
    <span className={classNames("sv-ring", score >= TARGET_SCORE && "is-good")} aria-hidden="true">
      <svg viewBox="0 0 92 92" strokeWidth="8" aria-hidden="true">
        <circle cx="46" cy="46" r="40" />
        {/* Its round ends would leave a dot of nothing. */}
        {score > 0 && (
          <circle
            className="rv2__arc"
            cx="46"
            cy="46"
            r="40"
            strokeDasharray={LENGTH.toFixed(2)}
            strokeDashoffset={offset}
          />
        )}
      </svg>
      <b>
        {useCountedScore(score, animate)}
        {unit && <small>{unit}</small>}
      </b>
    </span>
  );
}

/** Counts up as the result appears, or when its moment lets it. */
function useCountedScore(score: number, animate: boolean): number {
  const reveal = useMomentReveal();
  const [counted, setCounted] = useState(0);
  const isAtRest = reveal ? reveal.phase === "done" : !animate;
  const startsAt = reveal?.countAt ?? 0;

  useEffect(() => {
    if (isAtRest) return undefined;
    let stop = () => {};
    const count = () => {
      stop = countUp({ from: 0, to: score, onUpdate: setCounted });
    };
    const timer = startsAt > 0 ? frameScheduler.setTimeout(count, startsAt) : count();
    return () => {
      frameScheduler.clearTimeout(timer);
      stop();
    };
  }, [isAtRest, startsAt, score]);

  return isAtRest ? score : counted;
}
