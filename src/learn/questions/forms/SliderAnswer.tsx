/*
 * Keeps the number picked on a range input and hands it over when the button is pressed. The value
 * starts at min, and the button doesn't wait for a move, so min can be given as an answer
 * untouched.
 */
import { type CSSProperties, useState } from "react";
import { AnswerButton } from "./AnswerButton";
import type { AnswerProps } from "./answer-props";
import "../../../ui/patterns/Range.css";

export function SliderAnswer({
  question: { min, max, step, minLabel, maxLabel },
  disabled,
  onSubmit,
}: AnswerProps<"slider">) {
  const [value, setValue] = useState(min);
  // How far along the track the value is, in percent: min 1, max 2 and value 1.3 give about 30.
  const share = ((value - min) / (max - min)) * 100;
  return (
    <>
      <div className="sv-question__slider">
        <output>{value}</output>
        <input
          className="sv-range"
          type="range"
          aria-label="Ответ"
          style={{ "--v": `${share}%` } as CSSProperties}
          min={min}
          max={max}
          step={step}
          value={value}
          disabled={disabled}
          onChange={({ target }) => setValue(target.valueAsNumber)}
        />
        <span>{minLabel}</span>
        <span>{maxLabel}</span>
      </div>
      <AnswerButton disabled={disabled} onClick={() => onSubmit(value)} />
    </>
  );
}
