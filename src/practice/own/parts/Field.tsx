import type { ReactNode } from "react";
import "../../../ui/patterns/Field.css";

export const Field = ({ label, children }: { label: string; children: ReactNode }) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: the control is its child
  <label className="sv-field">
    <span className="sv-field-label">{label}</span>
    {children}
  </label>
);
