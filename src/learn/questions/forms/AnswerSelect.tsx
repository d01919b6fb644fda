import type { ReactNode } from "react";
import { classNames } from "../../../ui/class-names";
import "../../../ui/patterns/Field.css";

interface AnswerSelectProps {
  label: ReactNode;
  value?: string;
  choices: readonly string[];
  disabled: boolean;
  onChange: (choice: string) => void;
}

export const AnswerSelect = ({
  label,
  value = "",
  choices,
  disabled,
  onChange,
}: AnswerSelectProps) => (
  <label className="sv-field">
    <span className="sv-field-label">{label}</span>
    <span className={classNames("sv-input is-select sv-answer-select", disabled && "is-disabled")}>
      <span aria-hidden="true">{value || "Выберите"}</span>
      <select
        className="sv-unseen-select"
        value={value}
        disabled={disabled}
        onChange={({ target }) => onChange(target.value)}
      >
        <option value="">Выберите</option>
        {choices.map((choice) => (
          <option key={choice}>{choice}</option>
        ))}
      </select>
    </span>
  </label>
);
