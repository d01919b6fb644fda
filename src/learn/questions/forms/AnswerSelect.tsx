import type { ReactNode } from "react";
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
    <select
      className="sv-input"
      value={value}
      disabled={disabled}
      onChange={({ target }) => onChange(target.value)}
    >
      <option value="">Выберите</option>
      {choices.map((choice) => (
        <option key={choice}>{choice}</option>
      ))}
    </select>
  </label>
);
