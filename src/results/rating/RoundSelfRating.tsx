/*
 * Draws five stars filled up to `value`. The choice isn't kept here: a press goes out through
 * `onChange`, and the stars change only when the parent passes the new number back.
 */
import { hapticSelection } from "../../core/bridge/haptics";
import { StarMark } from "../../ui/brand/StarMark";
import "./RoundSelfRating.css";

interface RoundSelfRatingProps {
  /** 0 to 5. */
  value: number;
  onChange?: (value: number) => void;
  readOnly?: boolean;
  size?: number;
}

const STARS = [1, 2, 3, 4, 5];

/** How a performance felt to the one who gave it. */
export function RoundSelfRating({
  value,
  onChange,
  readOnly = false,
  size = 22,
}: RoundSelfRatingProps) {
  function choose(star: number) {
    hapticSelection();
    onChange?.(star);
  }
  return (
    <fieldset
      className="sv-self-rating"
      aria-label={readOnly ? "Оценка выступления" : "Как прошло выступление?"}
    >
      {STARS.map((star) => {
        // Each star up to the value is lit: 3 turns on stars 1 to 3, and 0 turns on none. So
        // several buttons can be pressed at once.
        const isOn = value >= star;
        return readOnly ? (
          <StarMark key={star} on={isOn} size={size} />
        ) : (
          <button
            key={star}
            type="button"
            aria-label={`${star} из 5`}
            aria-pressed={isOn}
            onClick={() => choose(star)}
          >
            <StarMark on={isOn} size={size} />
          </button>
        );
      })}
    </fieldset>
  );
}
