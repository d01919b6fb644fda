/*
 * Draws the form that asks what was wrong: reasons to switch on and off, a comment and a send
 * button. It keeps no answers of its own. Presses and typing go up through the callbacks and come
 * back as props, and while a send is under way the controls are disabled, so what is shown stays
 * what was sent.
 */
import { type ReactNode, useEffect, useRef } from "react";
import { VOTE_COMMENT_MAX } from "../../api/text-limits";
import { hapticSelection } from "../../core/bridge/haptics";
import { Button } from "../../ui/kit/Button";
import { ANALYSIS_RATING_REASONS, type AnalysisRatingReason, RATING_COPY } from "./rating-words";
import "../../ui/patterns/Field.css";
import "../../ui/patterns/Filters.css";

/**
 * With a limit of 300 the count appears from 240 characters on.
 */
const COUNTED_FROM = VOTE_COMMENT_MAX - 60;
/** By then the keyboard is up. */
const KEYBOARD_MS = 320;

/**
 * Object keys keep the order they were written in, so the labels set the order of the buttons and
 * of what is sent.
 */
const REASONS = Object.keys(ANALYSIS_RATING_REASONS) as AnalysisRatingReason[];

interface RatingReasonsProps {
  className: string;
  reasons: readonly AnalysisRatingReason[];
  comment: string;
  isSending: boolean;
  onReasons: (reasons: readonly AnalysisRatingReason[]) => void;
  onComment: (comment: string) => void;
  onSend: () => void;
  /** What stands under the form. */
  children: ReactNode;
}

/**
 * `place` passes further attributes, such as the card's mark, on to the fieldset.
 */
export function RatingReasons({
  className,
  reasons,
  comment,
  isSending,
  onReasons,
  onComment,
  onSend,
  children,
  ...place
}: RatingReasonsProps) {
  const form = useRef<HTMLFieldSetElement>(null);
  useEffect(() => {
    // The form replaces the button that was just pressed, so focus is moved here. The focus itself
    // doesn't scroll; the next call does, and only as far as needed.
    form.current?.focus({ preventScroll: true });
    form.current?.scrollIntoView({ block: "nearest" });
  }, []);

  function toggle(reason: AnalysisRatingReason) {
    hapticSelection();
    const isOn = reasons.includes(reason);
    // Built anew from `REASONS` instead of appending, so the order of presses doesn't matter: the
    // second reason and then the first still give first, second.
    onReasons(REASONS.filter((one) => (one === reason ? !isOn : reasons.includes(one))));
  }

  // One reason or a comment is enough, but a comment of spaces alone doesn't count.
  const canSend = reasons.length > 0 || comment.trim() !== "";
  return (
    <fieldset
      {...place}
      ref={form}
      className={`${className} is-why`}
      aria-label={RATING_COPY.form}
      aria-busy={isSending}
      tabIndex={-1}
      data-keyboard-reveal=""
    >
      <p className="sv-analysis-rating__question">{RATING_COPY.formQuestion}</p>
      <div className="sv-analysis-rating__reasons">
        {REASONS.map((reason) => (
          <button
            key={reason}
            type="button"
            className="sv-filter"
            aria-pressed={reasons.includes(reason)}
            disabled={isSending}
            onClick={() => toggle(reason)}
          >
            {ANALYSIS_RATING_REASONS[reason]}
          </button>
        ))}
      </div>
      <textarea
        className="sv-input"
        rows={2}
        maxLength={VOTE_COMMENT_MAX}
        aria-label={RATING_COPY.comment}
        placeholder={RATING_COPY.comment}
        value={comment}
        disabled={isSending}
        onChange={({ target }) => onComment(target.value)}
        onFocus={({ currentTarget }) =>
          setTimeout(() => currentTarget.scrollIntoView({ block: "nearest" }), KEYBOARD_MS)
        }
      />
      <div className="sv-analysis-rating__send">
        {canSend && (
          <Button variant="secondary" onClick={onSend} disabled={isSending}>
            {RATING_COPY.send}
          </Button>
        )}
        {comment.length >= COUNTED_FROM && (
          <small className="sv-field-count">
            {comment.length} из {VOTE_COMMENT_MAX}
          </small>
        )}
      </div>
      {children}
    </fieldset>
  );
}
