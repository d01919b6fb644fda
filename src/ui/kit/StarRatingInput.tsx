/*
 * Shows a score as five stars, either as one picture with a spoken name or as a radio group to
 * choose from. The owner holds the score: a click or a key ends in `choose`, which reports the
 * star through `onChange`, and the stars change when the new `value` comes back. Focus follows the
 * keys at once.
 */
import { type KeyboardEvent, useState } from "react";
import { hapticSelection } from "../../core/bridge/haptics";
import { StarMark } from "../brand/StarMark";
import { classNames } from "../class-names";
import { Icon } from "../icons/Icon";
import { courseRatingScoreLabel } from "./course-rating-score-label";
import "./StarRating.css";

const SCORES = [1, 2, 3, 4, 5];

export interface StarRatingInputProps {
  /** 1 to 5; anything else is no star yet. */
  value?: number | null;
  /**
   * Called for the star that is already chosen as well, so it doesn't prove a change.
   */
  onChange?: (score: number) => void;
  readOnly?: boolean;
  disabled?: boolean;
  label?: string;
  /** The id of a heading that names it already. */
  labelledBy?: string;
  /** The words for the score, under the stars. */
  caption?: boolean;
  /**
   * Ties the group to its caption through `aria-describedby`; without `caption` it has no effect.
   */
  captionId?: string;
  size?: number;
  className?: string;
}

export function StarRatingInput({
  value,
  onChange,
  readOnly = false,
  disabled = false,
  label = "Оценка курса",
  labelledBy,
  caption = true,
  captionId,
  size = 32,
  className = "",
}: StarRatingInputProps) {
  // Only an exact match counts: 4.5, 6 and null all become 0, which lights no star.
  const score = SCORES.find((one) => one === value) ?? 0;
  // Nobody could choose among stars that they don't see.
  const [isArtMissing, setArtMissing] = useState(false);
  // One picture that fails to load turns all five into icons. Load errors don't bubble, so the
  // parents listen for them in the capture phase.
  const mark = (star: number) =>
    isArtMissing ? (
      <Icon name="star" size={size} filled />
    ) : (
      <StarMark on={star <= score} size={size} />
    );
  const starClass = (star: number) => `star-rating__star${star <= score ? " is-on" : ""}`;

  if (readOnly) {
    return (
      <span
        className={classNames("star-rating is-readonly", className)}
        role="img"
        aria-label={`Оценка ${score} из 5`}
        onErrorCapture={() => setArtMissing(true)}
      >
        {SCORES.map((star) => (
          <span key={star} className={starClass(star)}>
            {mark(star)}
          </span>
        ))}
      </span>
    );
  }

  function choose(star: number) {
    if (disabled) return;
    // Haptics mark a change only; pressing the chosen star stays silent but is still reported.
    if (star !== score) hapticSelection();
    onChange?.(star);
  }

  function chooseByKey(event: KeyboardEvent<HTMLElement>) {
    // The step is counted from the score, not from the star in focus.
    const star = starAfterKey(event.key, score);
    if (!star) return;
    // Keeps arrows, Home and End from scrolling the page; other keys, such as Tab, have returned
    // above and work as usual.
    event.preventDefault();
    choose(star);
    // The new star may still have `tabIndex` -1 here, which bars it from the Tab order but not
    // from focus by code.
    event.currentTarget.parentElement
      ?.querySelector<HTMLElement>(`[data-score="${star}"]`)
      ?.focus();
  }

  // Tab reaches one star only: the chosen one, or the first while the score is 0.
  return (
    <div className={classNames("star-rating-field", className)}>
      <div
        className="star-rating"
        role="radiogroup"
        aria-label={labelledBy ? undefined : label}
        aria-labelledby={labelledBy}
        aria-disabled={disabled || undefined}
        aria-describedby={caption ? captionId : undefined}
        onErrorCapture={() => setArtMissing(true)}
      >
        {SCORES.map((star) => (
          // biome-ignore lint/a11y/useSemanticElements: a native radio can't be drawn as a star everywhere
          <button
            key={star}
            type="button"
            role="radio"
            className={starClass(star)}
            aria-checked={star === score}
            aria-label={`${star} из 5`}
            data-score={star}
            disabled={disabled}
            tabIndex={star === (score || 1) ? 0 : -1}
            onClick={() => choose(star)}
            onKeyDown={chooseByKey}
          >
            {mark(star)}
          </button>
        ))}
      </div>
      {caption && (
        <p id={captionId} className="star-rating__caption" aria-live="polite">
          {courseRatingScoreLabel(score)}
        </p>
      )}
    </div>
  );
}

/**
 * Stops at both ends instead of going round: 5 and right stay 5. From 0, right and left both give
 * 1. Null means the key is not for the stars.
 */
function starAfterKey(key: string, score: number) {
  if (key === "ArrowRight" || key === "ArrowDown") return Math.min(score + 1, 5);
  if (key === "ArrowLeft" || key === "ArrowUp") return Math.max(score - 1, 1);
  if (key === "Home") return 1;
  if (key === "End") return 5;
  return null;
}
