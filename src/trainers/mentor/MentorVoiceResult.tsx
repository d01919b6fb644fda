/*
 * Renders the result of a finished conversation. The analysis is read twice: mentorFixOf splits it
 * into the main advice and the details, and analysisHistoryDigest supplies the next step for the
 * pinned button. The details stay out of the tree until the reader opens them, and that open flag
 * is the only state here. Navigation goes through the callbacks.
 */
import { useState } from "react";
import type { CriterionScores } from "../../api/schemas/criteria";
import { hapticSelection } from "../../core/bridge/haptics";
import { formatElapsed } from "../../core/numbers-ru";
import { inQuotes } from "../../core/quotes";
import { ScoreRing } from "../../results/frame/ScoreRing";
import { PinnedAction } from "../../ui/frames/PinnedAction";
import { Chevron } from "../../ui/icons/Chevron";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { analysisHistoryDigest, overallScore } from "../../voice/feedback/analysis";
import { TargetFeedback } from "../../voice/feedback/TargetFeedback";
import type { MentorSessionResult } from "./mentor-api";
import { mentorFixOf, NEXT_ACTION_CHOICES, progressInsightLine } from "./mentor-result";
import "./result.css";

interface MentorVoiceResultProps {
  result: MentorSessionResult;
  scenarioTitle: string;
  /**
   * Without earlier scores the score block shows no progress line.
   */
  previousScores?: CriterionScores;
  onPractice: () => void;
  /**
   * Gets the id of the next action as it is, so the receiver must cope with null or undefined.
   */
  onMaterial: (id?: string | null) => void;
  /**
   * When it is left out, its button isn't rendered at all.
   */
  onOpenSituation?: () => void;
  onBack: () => void;
}

/** What came of a conversation: one advice first, the rest on request. */
export function MentorVoiceResult({
  result: { analysis, elapsedSec },
  scenarioTitle,
  previousScores,
  onPractice,
  onMaterial,
  onOpenSituation,
  onBack,
}: MentorVoiceResultProps) {
  const [isOpen, setOpen] = useState(false);
  const fix = mentorFixOf(analysis);
  const { nextAction } = analysisHistoryDigest(analysis);
  // Decides what the pinned button does: a material opens with its id, and every other kind starts
  // the practice.
  const isMaterial = nextAction.kind === "material";
  // A "talsa" action falls to the practice branch on click, so its own label would promise
  // something else. The practice label keeps the text and the click in agreement.
  const label = nextAction.kind === "talsa" ? NEXT_ACTION_CHOICES.practice.label : nextAction.label;
  // A blank title is dropped together with its separator. With a title and 74.6 seconds the line
  // ends in "1 мин 15 с"; a missing time reads "0 с".
  const meta = [scenarioTitle.trim(), formatElapsed(elapsedSec)].filter(Boolean).join(" · ");

  function toggle() {
    hapticSelection();
    setOpen(!isOpen);
  }

  return (
    <>
      <div className="sv-mentor-result" aria-live="polite">
        <header>
          <p className="sv-small">{meta}</p>
          <h2 className="sv-heading">Итог диалога</h2>
        </header>
        <section className="sv-card sv-card-raised sv-mentor-fix">
          <h3 className="sv-eyebrow">Главная правка</h3>
          <p className="sv-mentor-fix__main">
            <BoundText text={fix.main} />
          </p>
          {fix.example && <Example text={fix.example} />}
        </section>
        <section className="sv-mentor-more">
          <button type="button" aria-expanded={isOpen} onClick={toggle}>
            Ещё советы
            <Chevron to="down" />
          </button>
          {isOpen && (
            <div className="sv-mentor-more__body">
              <p>{analysis.summary}</p>
              {fix.moreRecommendations.length > 0 && (
                <ul>
                  {fix.moreRecommendations.map((text) => (
                    <li key={text}>{text}</li>
                  ))}
                </ul>
              )}
              {fix.longExample && <Example text={fix.longExample} />}
              {fix.nextDrill && (
                <p>
                  <b>Дальше:</b> {fix.nextDrill}
                </p>
              )}
              <Score scores={analysis.scores} previous={previousScores} />
              <TargetFeedback scores={analysis.scores} scoreReasons={analysis.scoreReasons} />
            </div>
          )}
        </section>
      </div>
      <PinnedAction>
        <Button
          full
          size="lg"
          onClick={() => (isMaterial ? onMaterial(nextAction.id) : onPractice())}
        >
          {label}
        </Button>
      </PinnedAction>
      <div className="sv-mentor-ways">
        {onOpenSituation && (
          <Button full variant="secondary" onClick={onOpenSituation}>
            Прогнать ситуацию
          </Button>
        )}
        <Button full variant="ghost" onClick={onBack}>
          Закрыть
        </Button>
      </div>
    </>
  );
}

/**
 * Used for both the short and the long example. mentorFixOf fills at most one of them, so the
 * heading can't appear twice.
 */
const Example = ({ text }: { text: string }) => (
  <div className="sv-mentor-example">
    <h4>Можно сказать так</h4>
    <p className="sv-quote">{inQuotes(text)}</p>
  </div>
);

/**
 * Shows the overall score as a ring and repeats the number in a visually separate span for screen
 * readers. The progress line needs earlier scores and a rise worth telling; when either is absent,
 * nothing takes its place.
 */
export function Score({
  scores,
  previous,
}: {
  scores: CriterionScores;
  previous?: CriterionScores;
}) {
  const score = overallScore(scores);
  const insight = previous && progressInsightLine(scores, previous);
  return (
    <div className="sv-mentor-score">
      <ScoreRing score={score} animate={false} />
      <p>
        <b>Оценка</b> <span className="sv-sr-only">{score}</span>
        {insight && <span>{insight}</span>}
      </p>
    </div>
  );
}
