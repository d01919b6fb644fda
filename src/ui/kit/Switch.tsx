/*
 * Draws an on/off button with the switch role, alone or at the end of a settings row that shows
 * its label and hint. The owner holds the state: a press only calls `onToggle`, and the switch
 * moves when `on` changes.
 */
import { type ReactNode, useId } from "react";
import { BoundText } from "./BoundText";
import "../patterns/Switch.css";
import "./Row.css";
import "./Spinner.css";

export interface SwitchProps {
  on: boolean;
  label: string;
  /** Its change is being saved: a spinner stands beside it. */
  busy?: boolean;
  /**
   * Reaches the button as it is; `busy` alone adds the spinner and leaves the button pressable.
   */
  disabled?: boolean;
  onToggle: () => void;
  "aria-describedby"?: string;
  "data-device-setting"?: string;
}

/**
 * The rest is spread first, so type, role and state set below win over it.
 */
export function Switch({ on, label, busy, onToggle, ...button }: SwitchProps) {
  return (
    <span className="sv-switch-holder">
      {busy && <span className="sv-spinner" aria-hidden="true" />}
      <button
        {...button}
        type="button"
        className="sv-switch"
        role="switch"
        aria-checked={on}
        aria-label={label}
        onClick={() => onToggle()}
      />
    </span>
  );
}

interface SwitchRowProps extends SwitchProps {
  hint?: string;
  /** Under the hint. */
  children?: ReactNode;
}

/** A line of `sv-rows` that switches what its label says. */
export function SwitchRow({ hint, children, ...control }: SwitchRowProps) {
  // Joins the switch to its hint, replacing a description passed from outside.
  const hintId = useId();
  return (
    <div className="sv-row is-setting">
      <span className="sv-row-text">
        <b>
          <BoundText text={control.label} />
        </b>
        {hint && (
          <small id={hintId}>
            <BoundText text={hint} />
          </small>
        )}
        {children}
      </span>
      <Switch {...control} aria-describedby={hint && hintId} />
    </div>
  );
}
