import type { ComponentProps } from "react";
import { b10Art } from "../brand/art-sources";
import { classNames } from "../class-names";
import { useBrandIcons } from "../switches/switches";
import "../kit/Button.css";
import "./HelpButton.css";

interface HelpButtonProps extends ComponentProps<"button"> {
  bare?: boolean;
}

/** The round button with the question mark. Give it a name for those who listen to the screen. */
export function HelpButton({ className, bare, ...button }: HelpButtonProps) {
  const look = useBrandIcons() && "help-button--brand";
  return (
    <button
      type="button"
      className={classNames("sv-icon-button help-button", className, look)}
      {...button}
    >
      <HelpMark bare={bare} />
    </button>
  );
}

/** `bare` where a name stands around it already. */
export function HelpMark({ bare = false }: { bare?: boolean }) {
  if (!useBrandIcons()) return bare ? "?" : <span aria-hidden="true">?</span>;
  return (
    <span className="help-mark" aria-hidden="true">
      <img {...b10Art("question-top")} alt="" draggable={false} />
      <img {...b10Art("question-dot")} alt="" draggable={false} />
    </span>
  );
}
