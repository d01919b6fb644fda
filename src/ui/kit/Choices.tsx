/*
 * Builds form questions from native inputs: a fieldset holds the question, and each row is a label
 * around its own input, so a press anywhere on the row reaches it. Disabling the fieldset disables
 * its rows too.
 */
import type { ComponentProps, ReactNode } from "react";
import { Icon } from "../icons/Icon";
import "../patterns/Choice.css";
import "./Choices.css";

interface ChoicesProps {
  legend: string;
  disabled?: boolean;
  children: ReactNode;
}

/** A question of a form, with its `Choice` rows on one sheet. */
export const Choices = ({ legend, disabled, children }: ChoicesProps) => (
  <fieldset className="sv-choice-group" disabled={disabled}>
    <legend>{legend}</legend>
    <div>{children}</div>
  </fieldset>
);

/**
 * Radios exclude one another only when they share a `name`.
 */
type ChoiceProps = Pick<ComponentProps<"input">, "name" | "checked" | "disabled" | "onChange"> & {
  type: "radio" | "checkbox";
  label: ReactNode;
};

export const Choice = ({ label, ...input }: ChoiceProps) => (
  <label className={input.type === "checkbox" ? "sv-choice is-check" : "sv-choice"}>
    <input {...input} />
    <span className="sv-choice-mark">{input.type === "checkbox" && <Icon name="check" />}</span>
    {label}
  </label>
);
