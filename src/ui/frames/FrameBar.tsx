import type { ReactNode } from "react";
import { Chevron } from "../icons/Chevron";
import { CloseMark } from "../sheet/CloseMark";
import "./FrameBar.css";

interface FrameBarProps {
  title?: ReactNode;
  /** Lets the focus be moved to the title. */
  titleId?: string;
  /** False where the screen has its heading below. */
  isHeading?: boolean;
  /** The way out at the left; without it the place stays empty. */
  leave?: "close" | "back" | null;
  leaveLabel?: string;
  onLeave?: () => void;
  /** At the right: help, history, the dots of the steps. */
  end?: ReactNode;
}

/** The top of a screen that has no header of the app's over it. It stays while the page scrolls. */
export function FrameBar(props: FrameBarProps) {
  const { title, titleId, isHeading = true, leave, leaveLabel, onLeave, end } = props;
  const label = leaveLabel ?? (leave === "back" ? "Назад" : "Закрыть");
  return (
    <header className="sv-frame-bar" data-header-bar>
      {leave ? (
        <button type="button" aria-label={label} onClick={onLeave}>
          {leave === "back" ? <Chevron to="left" /> : <CloseMark />}
        </button>
      ) : (
        <span />
      )}
      {title && isHeading ? (
        <h1 id={titleId} tabIndex={titleId ? -1 : undefined}>
          {title}
        </h1>
      ) : (
        <p>{title}</p>
      )}
      <div>{end}</div>
    </header>
  );
}
