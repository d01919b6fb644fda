import type { MouseEvent, ReactNode } from "react";
import { hapticImpact } from "../../core/bridge/haptics";
import { classNames } from "../class-names";
import { Icon } from "../icons/Icon";
import type { IconName } from "../icons/icon-name";
import { endPress, startPress } from "./press-mark";
import "./Button.css";

/** The standard button. Without `onClick` a submit button is left to its form. */
export function Button({
  children,
  onClick,
  variant = "primary",
  size = "md",
  disabled = false,
  ariaDisabled = false,
  loading = false,
  icon,
  iconSlot,
  full = false,
  type = "button",
  haptic = true,
  "aria-pressed": pressed,
  "aria-expanded": expanded,
}: ButtonProps) {
  function press() {
    if (haptic) hapticImpact("light");
    onClick?.();
  }

  return (
    <button
      type={type}
      className={classNames(
        "sv-button",
        `sv-button-${variant}`,
        `sv-button-${size}`,
        full && "sv-button-full",
      )}
      disabled={disabled || loading}
      aria-disabled={ariaDisabled || undefined}
      aria-pressed={pressed}
      aria-expanded={expanded}
      aria-busy={loading || undefined}
      data-loading={loading ? "" : undefined}
      onClick={ariaDisabled ? ignorePress : onClick && press}
      onPointerDown={startPress}
      onAnimationEnd={endPress}
    >
      <span className="sv-button-label">{children}</span>
      {iconSlot ?? (icon && <Icon name={icon} size={18} />)}
      {loading && <span className="sv-button-spinner" aria-hidden="true" />}
    </button>
  );
}

export interface ButtonProps {
  children: ReactNode;
  onClick?: () => void;
  variant?: "primary" | "secondary" | "ghost" | "quiet" | "gold" | "danger";
  size?: "sm" | "md" | "lg";
  disabled?: boolean;
  /** Looks disabled and does nothing, but can still be reached and read out. */
  ariaDisabled?: boolean;
  /** Busy: a spinner in the place of the label, and the width stays. */
  loading?: boolean;
  icon?: IconName;
  /** Anything else in the icon's place. */
  iconSlot?: ReactNode;
  full?: boolean;
  type?: "button" | "submit";
  haptic?: boolean;
  "aria-pressed"?: boolean;
  "aria-expanded"?: boolean;
}

/** Its form must not be sent either. */
const ignorePress = (event: MouseEvent) => event.preventDefault();
