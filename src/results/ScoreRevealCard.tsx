/*
 * Draws an analysis as a card: a score ring with its band, the headline, the strength, the
 * criteria, the advice and up to two buttons. Data flows one way from the props; the only state is
 * the number counting up in the ring, which useReveal holds. Bands and drawn lengths come from the
 * shared criteria helpers, and optional parts vanish when their prop is missing or empty.
 */
import { type CSSProperties, type Ref, useEffect, useEffectEvent, useState } from "react";
import type { CriterionScores } from "../api/schemas/criteria";
import { hapticNotify } from "../core/bridge/haptics";
import { lowerFirstUnlessAbbreviation } from "../core/first-letter";
import { classNames } from "../ui/class-names";
import { Button } from "../ui/kit/Button";
import { countUp } from "../ui/kit/count-up";
import { RingArc } from "../ui/kit/RingArc";
import {
  shownScore,
  TARGET_CRITERIA,
  targetBand,
  targetBandLabel,
} from "../voice/feedback/criteria";
import { weakestCriterion } from "../voice/feedback/focus";
import "../ui/kit/Card.css";
import "../ui/patterns/Criteria.css";
import "./ScoreRevealCard.css";

/**
 * A disabled action still shows its button; only a missing one takes it away.
 */
interface RevealAction {
  label: string;
  onClick: () => void;
  disabled?: boolean;
}

export interface ScoreRevealCardProps {
  /**
   * Also decides the focus: without a title the headline carries data-autofocus.
   */
  title?: string | null;
  score: number;
  headline: string;
  strength?: string | null;
  scores: CriterionScores;
  advice?: string | null;
  mainAction?: RevealAction | null;
  secondaryAction?: RevealAction | null;
  /**
   * Starts the number at 0. When off, the full score is there from the first render.
   */
  animate?: boolean;
  haptic?: boolean;
  /** For whoever leads the focus to the result. */
  headingRef?: Ref<HTMLHeadingElement>;
}

/** Beside the ring, more than this would make a tower of a heading. */
const LONG_HEADLINE_CHARS = 70;

/** An analysis in one card: where one stands, what went well, and one thing to do. */
export function ScoreRevealCard({
  title,
  score,
  headline,
  strength,
  scores,
  advice,
  mainAction,
  secondaryAction,
  animate = false,
  haptic = false,
  headingRef,
}: ScoreRevealCardProps) {
  // The number, its spoken text and its band all use the rounded score, so they can't disagree:
  // 69.6 is shown and judged as 70.
  const whole = Math.round(score);
  const counted = useReveal(whole, { animate, haptic });
  // A single key is picked, so one criterion at most is marked as weak, even if several share the
  // lowest score.
  const weakest = weakestCriterion(scores).key;
  // The ring gets its final share at once and doesn't follow the count.
  const share = shownScore(score) / 100;

  // The ring is hidden from screen readers, as its number may still be changing; the visually
  // hidden text beside it gives them the final score.
  return (
    <section
      className={classNames("sv-score-reveal", animate && "is-revealed")}
      aria-label="Результат разбора"
    >
      {title && <h2 className="sv-heading">{title}</h2>}
      <div className="sv-card sv-card-raised">
        <div className="sv-score-reveal__top">
          <span
            className={classNames("sv-ring", targetBand(whole) === "in" && "is-good")}
            aria-hidden="true"
          >
            <RingArc size={92} radius={40} width={8} share={share} />
            <b>{counted}</b>
          </span>
          <div>
            <p className="sv-sr-only">{`Общий балл ${whole} из 100`}</p>
            <p className={`sv-score-reveal__band is-${targetBand(whole)}`}>
              {targetBandLabel(whole)}
            </p>
            <h3
              ref={headingRef}
              className={classNames(
                "sv-heading",
                headline.length > LONG_HEADLINE_CHARS && "is-long",
              )}
              tabIndex={-1}
              // Without a title the focus would go to the button, and scroll the score away.
              data-autofocus={title ? undefined : ""}
            >
              {headline}
            </h3>
          </div>
        </div>
        {strength && (
          <p className="sv-score-reveal__strength">
            ✓ <b>Получилось:</b> {lowerFirstUnlessAbbreviation(strength)}
          </p>
        )}
        <ul className="sv-criteria" aria-label="Критерии">
          {TARGET_CRITERIA.map(({ key, label }, index) => (
            <li key={key} className={key === weakest ? "is-weak" : undefined}>
              {label}
              <b>{Math.round(scores[key])}</b>
              <span
                className={`sv-meter is-${targetBand(scores[key])}`}
                style={{ "--v": `${shownScore(scores[key])}%`, "--i": index } as CSSProperties}
              />
            </li>
          ))}
        </ul>
        {advice && (
          <section className="sv-score-reveal__advice" aria-label="Один совет">
            <p className="sv-eyebrow">Один совет</p>
            <p>{advice}</p>
          </section>
        )}
        {(mainAction || secondaryAction) && (
          <div className="sv-score-reveal__actions">
            {mainAction && (
              <Button full size="lg" disabled={mainAction.disabled} onClick={mainAction.onClick}>
                {mainAction.label}
              </Button>
            )}
            {secondaryAction && (
              <Button
                full
                variant="ghost"
                disabled={secondaryAction.disabled}
                onClick={secondaryAction.onClick}
              >
                {secondaryAction.label}
              </Button>
            )}
          </div>
        )}
      </div>
    </section>
  );
}

/** Counts up once, and can be felt at its end. */
function useReveal(score: number, { animate, haptic }: { animate: boolean; haptic: boolean }) {
  // Null means that no count is running and the score from the props is shown. Beginning at 0
  // keeps the final number from flashing up before the count.
  const [counted, setCounted] = useState<number | null>(animate ? 0 : null);
  // An effect event reads the latest props without making them dependencies, so a changed score
  // doesn't start another count.
  const reveal = useEffectEvent(() =>
    countUp({
      from: 0,
      to: score,
      onUpdate: setCounted,
      // Going back to null lets the number follow later changes of the score.
      onDone() {
        setCounted(null);
        if (haptic) hapticNotify("success");
      },
      ...(!animate && { instant: true }),
    }),
  );
  // Runs on mounting only. What countUp returns is handed to React as the effect's cleanup.
  useEffect(() => reveal(), []);
  // Only null falls back to the score; with || the opening 0 would show the final number.
  return counted ?? score;
}
