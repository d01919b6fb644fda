/*
 * Lays out secondary actions in a row of plain buttons, each with an optional icon.
 */
import type { ReactNode, Ref } from "react";
import { EntryActionIcon } from "../../../../ui/icons/EntryActionIcon";
import type { EntryActionIconName } from "../../../../ui/icons/entry-action-icon-name";
import "./QuietRow.css";

/** What can be done besides beginning. */
export const QuietRow = ({ children }: { children: ReactNode }) => (
  <div className="sv-quiet-row">{children}</div>
);

interface QuietButtonProps {
  icon?: EntryActionIconName;
  label: string;
  disabled?: boolean;
  onClick: () => void;
  ref?: Ref<HTMLButtonElement>;
}

/**
 * The label is always visible text, so the button has a name without an `aria-label`. `ref` lets
 * the owner reach the button element itself.
 */
export const QuietButton = ({ icon, label, disabled, onClick, ref }: QuietButtonProps) => (
  <button ref={ref} type="button" disabled={disabled} onClick={onClick}>
    {icon && <EntryActionIcon name={icon} />}
    {label}
  </button>
);
