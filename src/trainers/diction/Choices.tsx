/*
 * Draws a labelled row of buttons and marks the chosen one with `aria-pressed`. It holds no state:
 * the mark moves only when the parent passes a new `value`.
 */
import { hapticSelection } from "../../core/bridge/haptics";
import "../../ui/patterns/Segments.css";

interface ChoicesProps<Id extends string> {
  label: string;
  options: readonly { id: Id; label: string; disabled?: boolean }[];
  value: Id;
  onChoose: (id: Id) => void;
  disabled?: boolean;
}

/** Two or three buttons of which one is pressed: format, tempo, surface. */
export const Choices = <Id extends string>({
  label,
  options,
  value,
  onChoose,
  disabled,
}: ChoicesProps<Id>) => (
  <fieldset className="sv-segments sv-diction-group" aria-label={label}>
    {options.map((option) => (
      <button
        key={option.id}
        type="button"
        aria-pressed={option.id === value}
        disabled={disabled || option.disabled}
        onClick={() => {
          // Pressing the option already chosen gets here too, so `onChoose` may receive the
          // current value.
          hapticSelection();
          onChoose(option.id);
        }}
      >
        {option.label}
      </button>
    ))}
  </fieldset>
);
