import type { ReactNode } from "react";
import { hapticSelection } from "../../core/bridge/haptics";
import { Icon } from "../icons/Icon";
import type { IconName } from "../icons/icon-name";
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
        <b>{title}</b>
        {subtitle && <small>{subtitle}</small>}
      </span>
      {(trailing || onClick) && (
        <span className="sv-row-trailing">
          {trailing}
          {onClick && <Icon name="chevron" size={15} />}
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
