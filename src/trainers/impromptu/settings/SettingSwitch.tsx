/*
 * Draws one setting as a row with a title, an explaining line and a switch. It keeps no state:
 * isOn comes from the caller, and a press only reports the opposite value.
 */
import { useId } from "react";
import "../../../ui/kit/Row.css";
import "../../../ui/patterns/Switch.css";

interface SettingSwitchProps {
  title: string;
  line: string;
  isOn: boolean;
  disabled?: boolean;
  onChange: (isOn: boolean) => void;
}

export function SettingSwitch({ title, line, isOn, disabled, onChange }: SettingSwitchProps) {
  // The button has no text of its own, so it takes its name and description from these ids.
  const id = useId();
  return (
    <div className="sv-row is-setting">
      <span className="sv-row-text">
        <b id={id}>{title}</b>
        <small id={`${id}line`}>{line}</small>
      </span>
      <button
        type="button"
        className="sv-switch"
        role="switch"
        aria-checked={isOn}
        aria-labelledby={id}
        aria-describedby={`${id}line`}
        disabled={disabled}
        onClick={() => onChange(!isOn)}
      />
    </div>
  );
}
