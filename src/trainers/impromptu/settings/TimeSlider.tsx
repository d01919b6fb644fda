/*
 * Draws a labelled slider for a time in seconds. The value belongs to the caller: a move goes out
 * through onChange as a number, and the text and the slider's position follow the value that comes
 * back.
 */
import type { CSSProperties } from "react";
import { formatShortDuration } from "../modes";
import "../../../ui/patterns/Range.css";

interface TimeSliderProps {
  title: string;
  /** For those who listen to the screen. */
  name: string;
  seconds: number;
  least: number;
  most: number;
  step: number;
  disabled?: boolean;
  onChange: (seconds: number) => void;
}

export function TimeSlider({
  title,
  name,
  seconds,
  least,
  most,
  step,
  disabled,
  onChange,
}: TimeSliderProps) {
  // The position between the ends in percent, for the stylesheet: 60 seconds between 15 and 300
  // give 45 / 285, about 15.8%. It needs most to be greater than least, or it divides by zero.
  const share = ((seconds - least) / (most - least)) * 100;
  return (
    <label className="sv-time-slider">
      <span>
        {title} <b>{formatShortDuration(seconds)}</b>
      </span>
      <input
        className="sv-range"
        type="range"
        aria-label={name}
        aria-valuetext={formatShortDuration(seconds)}
        style={{ "--v": `${share}%` } as CSSProperties}
        min={least}
        max={most}
        step={step}
        value={seconds}
        disabled={disabled}
        onChange={({ target }) => onChange(Number(target.value))}
      />
    </label>
  );
}
