import type { ReactNode } from "react";
import { hapticSelection } from "../../core/bridge/haptics";
import { trainerArtSources } from "../brand/art-sources";
import { Chevron } from "../icons/Chevron";
import { Icon } from "../icons/Icon";
import type { IconName } from "../icons/icon-name";
import { BoundText } from "./BoundText";
import "./Row.css";

/** One line of a list. Neighbours stand together in a `sv-rows`. */
export function Row({
  icon,
  lead,
  title,
  subtitle,
  subtitleId,
  trailing,
  onClick,
  tone = "default",
  haptic = true,
  rowId,
  haspopup = false,
}: RowProps) {
  const content = (
    <>
      {lead}
      {icon && (
        <span className={`sv-row-icon sv-row-icon-${tone}`}>
          <Icon name={icon} size={19} />
        </span>
      )}
      <span className="sv-row-text">
        <b>
          <BoundText text={title} />
        </b>
        {subtitle && (
          <small id={subtitleId}>
            <BoundText text={subtitle} />
          </small>
        )}
      </span>
      {(trailing || onClick) && (
        <span className="sv-row-trailing">
          {trailing}
          {onClick && <Chevron />}
        </span>
      )}
    </>
  );
  if (!onClick)
    return (
      <div className="sv-row" data-row={rowId}>
        {content}
      </div>
    );

  function press() {
    if (haptic) hapticSelection();
    onClick?.();
  }
  return (
    <button
      type="button"
      className="sv-row sv-row-tappable"
      data-row={rowId}
      aria-haspopup={haspopup ? "dialog" : undefined}
      onClick={press}
    >
      {content}
    </button>
  );
}

export interface RowProps {
  icon?: IconName;
  /** A picture in the icon's place. */
  lead?: ReactNode;
  title: ReactNode;
  subtitle?: ReactNode;
  /** For a control at the end that the subtitle describes. */
  subtitleId?: string;
  /** A value or a small control at the end. */
  trailing?: ReactNode;
  onClick?: () => void;
  tone?: "default" | "primary" | "secondary" | "accent";
  haptic?: boolean;
  rowId?: string;
  /** A press opens a sheet or a layer. */
  haspopup?: boolean;
}

/** For `lead`: a small painted picture, named by its path without density and ending. */
export const RowArt = ({ path }: { path: string }) => (
  <span className="sv-row-icon">
    <img {...trainerArtSources(path)} alt="" width={40} height={40} draggable={false} />
  </span>
);
