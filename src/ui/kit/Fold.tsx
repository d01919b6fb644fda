import type { ReactNode } from "react";
import { Chevron } from "../icons/Chevron";
import "./Fold.css";

interface FoldProps {
  title: string;
  /** Under the title: what is inside. */
  note?: string;
  /** For an owner that remembers it. */
  open?: boolean;
  onToggle?: (isOpen: boolean) => void;
  children: ReactNode;
}

/** A line that opens to more. */
export const Fold = ({ title, note, open, onToggle, children }: FoldProps) => (
  <details
    className="sv-fold-out"
    open={open}
    onToggle={({ currentTarget }) => onToggle?.(currentTarget.open)}
  >
    <summary>
      <span>
        {title}
        {note && <small className="sv-small">{note}</small>}
      </span>
      <Chevron to="down" />
    </summary>
    <div className="sv-fold-out__body">{children}</div>
  </details>
);
