/*
 * Draws the headline of a scored result: the ring, the band's name, a scale line and, when there
 * is an earlier score, the change since then. The score goes through `shownScore` once, and that
 * one number feeds the ring, both lines and the spoken sentence, so they agree with each other.
 * The ring, the scale and the change are hidden from screen readers, which get the sentence from
 * `spokenScore` in their place.
 */
import { TARGET_SCORE } from "../../api/trainers/trainer-constants";
import { classNames } from "../../ui/class-names";
import { Icon } from "../../ui/icons/Icon";
import { useTrainerRoundV11 } from "../../ui/switches/trainer-looks";
import { shownScore, targetBandLabel } from "../../voice/feedback/criteria";
import { formatSignedDelta } from "../../voice/second-attempt/compare";
import { DottedLine } from "./DottedLine";
import { resultBandLabel, resultScaleLine } from "./result-band";
import { ScoreRing } from "./ScoreRing";
import { useIsUnified } from "./unified";
import "./ScoreHero.css";

export interface ScoreHeroProps {
  /** Overall, from 0 to 100. */
  score: number;
  /** What went well; classic layout only. */
  got?: string | null;
  /** A small line about the take. */
  meta?: string | null;
  /** The first attempt's overall score. */
  before?: number | null;
  animate?: boolean;
}

/** Where somebody stands: a ring with the score and what it means. */
export function ScoreHero({
  score,
  got = null,
  meta = null,
  before = null,
  animate = false,
}: ScoreHeroProps) {
  const isUnified = useIsUnified();
  // The hook stands before `||` so that it runs on every render; with the operands swapped, the
  // unified layout would skip it and break the order of hooks.
  const hasPlainWords = useTrainerRoundV11() || isUnified;
  const shown = shownScore(score);
  // Taken from the numbers as printed: a `before` of 61.6 is shown as 62, so a shown 70 gives 8.
  // Null means there is nothing to compare with and hides the line, while 0 is a real result and
  // prints "±0".
  const change = before === null ? null : shown - Math.round(before);
  const goal = hasPlainWords ? "хорошо" : "в цели";

  return (
    <div className="sv-score-hero">
      <ScoreRing score={shown} animate={animate} />
      <div>
        <p className="sv-score-hero__band">
          {hasPlainWords ? resultBandLabel(shown) : targetBandLabel(shown)}
        </p>
        <p className="sv-score-hero__scale" aria-hidden="true">
          <DottedLine
            text={isUnified ? resultScaleLine(shown) : `из 100 · ${goal} от ${TARGET_SCORE}`}
          />
        </p>
        <p className="sv-sr-only">{spokenScore(shown, change)}</p>
        {before !== null && change !== null && (
          <p
            className={classNames("sv-score-hero__change", change > 0 && "is-up")}
            aria-hidden="true"
          >
            было {Math.round(before)} · {change === 0 ? "±0" : formatSignedDelta(change)}
          </p>
        )}
        {meta && <p className="sv-score-hero__meta">{meta}</p>}
      </div>
      {got && !isUnified && (
        <p className="sv-score-hero__got">
          <Icon name="check" size={18} />
          <span>
            <b>Получилось:</b> {got}
          </span>
        </p>
      )}
    </div>
  );
}

function spokenScore(score: number, change: number | null): string {
  const total = `Общий балл ${score} из 100`;
  if (change === null) return total;
  if (change === 0) return `${total}, как в первой попытке`;
  // The words carry the direction, so a change of -5 is read as "ниже первой попытки на 5",
  // without a minus.
  return change > 0
    ? `${total}, лучше первой попытки на ${change}`
    : `${total}, ниже первой попытки на ${-change}`;
}
