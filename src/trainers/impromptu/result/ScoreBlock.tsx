/*
 * Shows the overall score counting up, its band and the summary, and moves the focus to the
 * summary when the block appears. The score is computed from the criteria on each render; the
 * state holds just the number on display, which `countUp` feeds through its callback. Screen
 * readers get the final score from a hidden span instead of the numbers in between.
 */
import { useEffect, useRef, useState } from "react";
import type { CoachAnalysis } from "../../../api/schemas/coach-analysis";
import { overallScore } from "../../../api/trainers/trainer-constants";
import { lowerFirstUnlessAbbreviation } from "../../../core/first-letter";
import { countUp } from "../../../ui/kit/count-up";
import { prefersReducedMotion } from "../../../ui/sound/cues";
import { targetBand, targetBandLabel } from "../../../voice/feedback/criteria";
import "./ScoreBlock.css";

interface ScoreBlockProps {
  scores: CoachAnalysis["scores"];
  summary: string;
  strength: string | undefined;
  animate: boolean;
}

/** Where one stands, and what went well. */
export function ScoreBlock({ scores, summary, strength, animate }: ScoreBlockProps) {
  const score = overallScore(scores);
  const heading = useRef<HTMLHeadingElement>(null);
  // Starts at the score itself when nothing is animated, so the first paint doesn't flash a 0.
  const [counted, setCounted] = useState(animate ? 0 : score);

  // What `countUp` returns becomes the effect's cleanup. A changed score counts from 0 again, not
  // from the number on show.
  useEffect(
    () => countUp({ from: 0, to: score, onUpdate: setCounted, instant: !animate }),
    [score, animate],
  );
  // Runs on mount only, so later scores don't pull the focus away. `preventScroll` holds back the
  // browser's own jump and leaves the movement to `scrollIntoView`, which respects reduced motion.
  useEffect(() => {
    heading.current?.focus({ preventScroll: true });
    heading.current?.scrollIntoView({
      block: "nearest",
      behavior: prefersReducedMotion() ? "auto" : "smooth",
    });
  }, []);

  return (
    <section className="sv-score-block" aria-label="Общий балл">
      <p className="sv-score-block__score">
        <b aria-hidden="true">{counted}</b>
        <span className="sv-sr-only">{score}</span>/100{" "}
        <em className={`is-${targetBand(score)}`}>{targetBandLabel(score)}</em>
      </p>
      <h3 ref={heading} className="sv-heading" tabIndex={-1}>
        {summary}
      </h3>
      {strength && (
        <p>
          <b>Получилось:</b> {lowerFirstUnlessAbbreviation(strength)}
        </p>
      )}
    </section>
  );
}
