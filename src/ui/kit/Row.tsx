import type { ReactNode } from "react";
import { hapticSelection } from "../../core/bridge/haptics";
import { Chevron } from "../icons/Chevron";
import { Icon } from "../icons/Icon";
import type { IconName } from "../icons/icon-name";
import { BoundText } from "./BoundText";
import "./Row.css";

/** One line of a list. Neighbours stand together in a `sv-rows`. */
export function Row({
  icon,
  title,
  subtitle,
  trailing,
  onClick,
  tone = "default",
  haptic = true,
}: RowProps) {
  const content = (
    <>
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
          <small>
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
  if (!onClick) return <div className="sv-row">{content}</div>;

  function press() {
    if (haptic) hapticSelection();
    onClick?.();
  }
  return (
    <button type="button" className="sv-row sv-row-tappable" onClick={press}>
      {content}
    </button>
  );
}

export interface RowProps {
  icon?: IconName;
  title: ReactNode;
  subtitle?: ReactNode;
  /** A value or a small control at the end. */
  trailing?: ReactNode;
  onClick?: () => void;
  tone?: "default" | "primary" | "secondary" | "accent";
  haptic?: boolean;
}
