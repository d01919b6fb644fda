/*
 * Draws a score as an arc with a number inside, marked as good from `TARGET_SCORE` up. The arc is
 * given its final share at once; only the number passes through `useCountedScore`, which may run
 * it up from 0. All of it is hidden from screen readers, so whoever places the ring has to say the
 * score in text.
 */
import { useEffect, useState } from "react";
import { TARGET_SCORE } from "../../api/trainers/trainer-constants";
import { classNames } from "../../ui/class-names";
import { countUp } from "../../ui/kit/count-up";
import { RingArc } from "../../ui/kit/RingArc";
import { frameScheduler } from "../../ui/motion/frame-scheduler";
import { useMomentReveal } from "../ready-moment/reveal";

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
  return (
    <span className={classNames("sv-ring", score >= TARGET_SCORE && "is-good")} aria-hidden="true">
      <RingArc size={92} radius={40} width={8} share={score / 100} arcClass="rv2__arc" />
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
  // Within a reveal its phase decides and `animate` is ignored; without one, `animate` does.
  const isAtRest = reveal ? reveal.phase === "done" : !animate;
  const startsAt = reveal?.countAt ?? 0;

  useEffect(() => {
    if (isAtRest) return undefined;
    let stop = () => {};
    const count = () => {
      stop = countUp({ from: 0, to: score, onUpdate: setCounted });
    };
    // With no delay the count starts right here and `timer` is undefined.
    const timer = startsAt > 0 ? frameScheduler.setTimeout(count, startsAt) : count();
    return () => {
      frameScheduler.clearTimeout(timer);
      stop();
    };
  }, [isAtRest, startsAt, score]);

  // At rest the score itself is returned, so the initial 0 in `counted` is not seen.
  return isAtRest ? score : counted;
}
