/*
 * Draws a plain `div`, or one real button once `onClick` is given, so that a tappable card works
 * by keyboard without roles of its own.
 */
import type { ReactNode } from "react";
import { hapticSelection } from "../../core/bridge/haptics";
import { classNames } from "../class-names";
import "./Card.css";

/** A sheet of paper for what belongs together. With `onClick` all of it is one button. */
export function Card({
  children,
  className = "",
  tone = "surface",
  onClick,
  ariaLabel,
  haptic = true,
}: CardProps) {
  const classes = classNames(
    "sv-card",
    `sv-card-${tone}`,
    onClick && "sv-card-tappable",
    className,
  );
  if (!onClick) return <div className={classes}>{children}</div>;

  function press() {
    if (haptic) hapticSelection();
    onClick?.();
  }
  return (
    <button type="button" className={classes} aria-label={ariaLabel} onClick={press}>
      {children}
    </button>
  );
}

export interface CardProps {
  children: ReactNode;
  className?: string;
  tone?: "surface" | "raised" | "main" | "inverse" | "tinted";
  onClick?: () => void;
  /**
   * Used only together with `onClick`, like `haptic`; the plain sheet ignores both.
   */
  ariaLabel?: string;
  haptic?: boolean;
}
