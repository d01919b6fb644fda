/*
 * Takes a yes or no on an analysis, asks for reasons after a no, and thanks the person. What is
 * drawn depends on the state of `useAnalysisVote`: the question while there is no vote, then the
 * reasons form, or the thanks. The chosen reasons and the comment are held here and not in the
 * form, which only reports changes to them.
 */
import { useState } from "react";
import { classNames } from "../../ui/class-names";
import { Button } from "../../ui/kit/Button";
import { useTrainerRoundV11 } from "../../ui/switches/trainer-looks";
import { RatingReasons } from "./RatingReasons";
import {
  ANALYSIS_RATING_REASONS,
  ANALYSIS_RATING_WORDS,
  type AnalysisRatingReason,
  RATING_COPY,
  type RatingWords,
} from "./rating-words";
import { rememberedVote, useAnalysisVote, type VotedAnalysis } from "./use-analysis-vote";
import "./AnalysisRating.css";

interface AnalysisRatingProps extends VotedAnalysis {
  /** The vote of before. */
  rated?: boolean | null;
  /**
   * Come before the default words, whatever the look or the switch.
   */
  words?: RatingWords;
  look?: "row" | "card";
}

/** Asks whether an analysis helped, and what was wrong if it didn't. */
export function AnalysisRating({
  rated = null,
  words: ownWords,
  look = "row",
  ...analysis
}: AnalysisRatingProps) {
  const isCard = look === "card";
  const isRoundV11 = useTrainerRoundV11();
  // Null means the plain copy, and then the question is no longer visible, only a label for the
  // group.
  const words = ownWords ?? (isCard || isRoundV11 ? ANALYSIS_RATING_WORDS : null);
  // `??` matters here: an old no is `false` and still a vote. Only a card falls back on the
  // remembered one.
  const vote = useAnalysisVote(
    analysis,
    rated ?? (isCard ? rememberedVote(analysis.sessionId) : null),
  );
  const [reasons, setReasons] = useState<readonly AnalysisRatingReason[]>([]);
  const [comment, setComment] = useState("");

  // A vote on its way is shown as if it had arrived. If it is lost and nothing was settled before,
  // the question returns with the failure hint.
  const shown = vote.sending ?? vote.settled;
  const className = classNames("sv-analysis-rating", isCard && "sv-card");
  // Spreading `false` adds no attribute, so a row goes without the mark.
  const mark = isCard && { "data-analysis-ask": "" };

  if (shown === null) {
    return (
      <fieldset
        {...mark}
        className={classNames(className, "is-open", !isCard && words && "is-asked")}
        aria-label={words?.question ?? RATING_COPY.group}
      >
        {words && (
          <p className="sv-analysis-rating__question" aria-hidden="true">
            {words.question}
          </p>
        )}
        <div className="sv-analysis-rating__answers">
          <Button variant="secondary" haptic={false} onClick={() => vote.answer(true)}>
            {words?.yes ?? RATING_COPY.yes}
          </Button>
          <Button variant="secondary" haptic={false} onClick={() => vote.answer(false)}>
            {words?.no ?? RATING_COPY.no}
          </Button>
        </div>
        {vote.failed && <FailureHint />}
      </fieldset>
    );
  }

  // A send that failed isn't "sent", so the form stays, with its text and the hint under it.
  if (!shown && vote.isAskedWhy && vote.reasons !== "sent") {
    return (
      <RatingReasons
        {...mark}
        className={className}
        reasons={reasons}
        comment={comment}
        isSending={vote.reasons === "sending"}
        onReasons={(next) => {
          // A change takes the hint of the last failure away.
          vote.forgetFailure();
          setReasons(next);
        }}
        onComment={(next) => {
          vote.forgetFailure();
          setComment(next);
        }}
        onSend={() => vote.explain({ reasons, comment: comment.trim() || null })}
      >
        {vote.failed && <FailureHint />}
      </RatingReasons>
    );
  }

  // The reasons are named back only once they have been sent. Otherwise, or when the words have no
  // `heard`, the common thanks stand.
  const labels = reasons.map((reason) => ANALYSIS_RATING_REASONS[reason]);
  const heard = vote.reasons === "sent" ? words?.heard?.(labels) : undefined;
  return (
    <p {...mark} className={className} role="status">
      {heard ?? RATING_COPY.thanks}
    </p>
  );
}

const FailureHint = () => (
  <p className="sv-error" role="status">
    {RATING_COPY.failed}
  </p>
);
