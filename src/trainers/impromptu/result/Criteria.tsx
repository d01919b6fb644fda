/*
 * Shows the scores that make up the total, one row per target criterion, followed by the scale
 * that explains the bands. `Criteria` holds the key of the single open row and hands each row its
 * score, reason and toggle. In static mode no toggle is passed, so rows turn from buttons into
 * plain blocks and no reason opens.
 */
import { useState } from "react";
import type { CoachAnalysis } from "../../../api/schemas/coach-analysis";
import type { CriterionKey } from "../../../api/schemas/criteria";
import { NEAR_SCORE, TARGET_SCORE } from "../../../api/trainers/trainer-constants";
import { hapticSelection } from "../../../core/bridge/haptics";
import { inQuotes } from "../../../core/quotes";
import { Chevron } from "../../../ui/icons/Chevron";
import { cleanModelText } from "../../../voice/feedback/analysis";
import {
  scoreBarStyle,
  TARGET_CRITERIA,
  type TargetCriterion,
  targetBand,
  targetBandLabel,
} from "../../../voice/feedback/criteria";
import { weakestCriterion } from "../../../voice/feedback/focus";
import { IMPROMPTU_CRITERION_LINES } from "../copy";
import "../../../ui/patterns/Criteria.css";
import "./Criteria.css";

interface CriteriaProps {
  analysis: CoachAnalysis;
  /** Among other details nothing more opens. */
  isStatic: boolean;
}

/** What the score is made of. */
export function Criteria({ analysis, isStatic }: CriteriaProps) {
  const { scores, scoreReasons } = analysis;
  // The weakest criterion is open at first. The initializer runs once per mount, so later scores
  // don't move the open row unless the component is remounted.
  const [openKey, setOpenKey] = useState<CriterionKey | null>(() => weakestCriterion(scores).key);

  // Pressing the open row closes it, and pressing another replaces it, so at most one reason is
  // shown.
  function toggle(key: CriterionKey) {
    hapticSelection();
    setOpenKey(key === openKey ? null : key);
  }
  return (
    <>
      <ul className="sv-impromptu-criteria">
        {TARGET_CRITERIA.map((criterion) => (
          <ImpromptuCriterionRow
            key={criterion.key}
            criterion={criterion}
            score={scores[criterion.key]}
            reason={scoreReasons?.[criterion.key]}
            isOpen={!isStatic && criterion.key === openKey}
            onToggle={isStatic ? undefined : () => toggle(criterion.key)}
          />
        ))}
      </ul>
      <Scale />
      <p className="sv-small">
        Оценка содержания по расшифровке. Тембр, интонация и дикция не оцениваются.
      </p>
    </>
  );
}

interface ImpromptuCriterionRowProps {
  criterion: TargetCriterion;
  score: number;
  /**
   * Undefined when the analysis has no reasons or none for this criterion; `Reason` then says so.
   */
  reason: NonNullable<CoachAnalysis["scoreReasons"]>[CriterionKey] | undefined;
  isOpen: boolean;
  onToggle?: () => void;
}

function ImpromptuCriterionRow({
  criterion: { key, label },
  score,
  reason,
  isOpen,
  onToggle,
}: ImpromptuCriterionRowProps) {
  // The number, band and label share the rounded score so that they can't disagree, while the bar
  // keeps the exact one: 79.6 reads as 80 and is judged as 80, but the bar is drawn from 79.6.
  const whole = Math.round(score);
  const band = targetBand(whole);
  const row = (
    <>
      <span>
        {label} <em className={`is-${band}`}>{targetBandLabel(whole)}</em>
      </span>
      <b>{whole}</b>
      {onToggle && <Chevron to="down" />}
      <span className={`sv-meter is-${band}`} style={scoreBarStyle(score)} />
      <small>{IMPROMPTU_CRITERION_LINES[key]}</small>
    </>
  );
  return (
    <li>
      {onToggle ? (
        <button type="button" aria-expanded={isOpen} onClick={onToggle}>
          {row}
        </button>
      ) : (
        <div>{row}</div>
      )}
      {isOpen && <Reason reason={reason} />}
    </li>
  );
}

/**
 * Three outcomes are kept apart: no reason at all, a reason whose quote is empty after cleaning,
 * which is told as the element missing from the answer, and a reason with a quote. The insight is
 * optional in the last two.
 */
function Reason({ reason }: Pick<ImpromptuCriterionRowProps, "reason">) {
  if (!reason) return <p className="sv-small">В этом разборе нет объяснения балла.</p>;
  const quote = cleanModelText(reason.quote);
  const insight = cleanModelText(reason.insight);
  return (
    <div className="sv-impromptu-criteria__reason">
      {quote ? (
        <p className="sv-quote">{inQuotes(quote)}</p>
      ) : (
        <p>Нужного элемента в ответе нет.</p>
      )}
      {insight && <p className="sv-small">{insight}</p>}
    </div>
  );
}

/**
 * Ranges are written for whole scores, so each ends one below the next threshold and none overlap.
 * This suits the rows, which judge the rounded score.
 */
const BANDS = [
  { band: "low", range: `0–${NEAR_SCORE - 1}`, label: "Нужно усилить" },
  { band: "near", range: `${NEAR_SCORE}–${TARGET_SCORE - 1}`, label: "Близко к цели" },
  { band: "in", range: `${TARGET_SCORE}–100`, label: "В цели" },
];

/**
 * The visible bands are hidden from screen readers, which get the same thresholds as one sentence
 * instead.
 */
const Scale = () => (
  <div className="sv-score-scale">
    <p className="sv-sr-only">
      {`Шкала: до ${NEAR_SCORE} — нужно усилить, от ${NEAR_SCORE} до ${TARGET_SCORE - 1} — близко к цели, от ${TARGET_SCORE} — в цели.`}
    </p>
    {BANDS.map(({ band, range, label }) => (
      <span key={band} className={`is-${band}`} aria-hidden="true">
        {range} <b>{label}</b>
      </span>
    ))}
  </div>
);
