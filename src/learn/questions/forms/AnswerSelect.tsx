/*
 * Draws a labelled choice from a list as styled text with a native select behind it, which takes
 * the keyboard and the pointer. The parent owns the value: a change goes out through onChange and
 * comes back as value.
 */
import { type ReactNode, useId } from "react";
import { classNames } from "../../../ui/class-names";
import { AnswerError } from "./AnswerError";
import "../../../ui/patterns/Field.css";

interface AnswerSelectProps {
  label: ReactNode;
  /**
   * Missing or empty means nothing chosen yet. Picking the first option again hands "" to
   * onChange, so the parent has to accept that too.
   */
  value?: string;
  /**
   * Each text is key, label and value at once, so the texts must differ from one another.
   */
  choices: readonly string[];
  disabled: boolean;
  /** What keeps the answer from being taken. */
  error?: string;
  onChange: (choice: string) => void;
}

export function AnswerSelect({
  label,
  value = "",
  choices,
  disabled,
  error,
  onChange,
}: AnswerSelectProps) {
  const errorId = useId();
  return (
    <div>
      <label className="sv-field">
        <span className="sv-field-label">{label}</span>
        <span
          className={classNames("sv-input is-select sv-answer-select", disabled && "is-disabled")}
        >
          <span aria-hidden="true">{value || "Выберите"}</span>
          <select
            className="sv-unseen-select"
            value={value}
            disabled={disabled}
            aria-invalid={error ? true : undefined}
            aria-describedby={error && errorId}
            onChange={({ target }) => onChange(target.value)}
          >
            <option value="">Выберите</option>
            {choices.map((choice) => (
              <option key={choice}>{choice}</option>
            ))}
          </select>
        </span>
      </label>
      <AnswerError id={errorId} text={error} />
    </div>
  );
}
