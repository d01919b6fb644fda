/*
 * Draws a bar whose fill is `value` over `max`, and names it by its visible label or, without one,
 * by `name`.
 */
import { useId } from "react";
import { clamp } from "../../core/util/clamp";
import "./ProgressBar.css";

export function ProgressBar({ value, max, label, name = "Прогресс", valueText }: ProgressBarProps) {
  const labelId = useId();
  // Kept from 0 to 1 for the drawing alone: 12 of 10 fills the bar, while `aria-valuenow` still
  // says 12. A `max` of 0 gives an empty bar.
  const share = max > 0 ? clamp(value / max, 0, 1) : 0;
  return (
    <div className="sv-progress">
      {label && (
        <span id={labelId} className="sv-progress-label">
          {label}
        </span>
      )}
      <div
        className="sv-progress-track"
        role="progressbar"
        aria-label={label ? undefined : name}
        aria-labelledby={label ? labelId : undefined}
        aria-valuemin={0}
        aria-valuemax={max}
        aria-valuenow={value}
        aria-valuetext={valueText}
      >
        <span style={{ transform: `scaleX(${share})` }} />
      </div>
    </div>
  );
}

export interface ProgressBarProps {
  value: number;
  max: number;
  label?: string;
  /** For screen readers, where no label is shown. */
  name?: string;
  valueText?: string;
}
