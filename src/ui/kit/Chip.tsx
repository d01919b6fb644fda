/*
 * Renders a small inline label in a chosen tone, with an optional icon before the text; it takes
 * no presses itself.
 */
import type { ReactNode } from "react";
import { Icon } from "../icons/Icon";
import type { IconName } from "../icons/icon-name";
import "./Chip.css";

export function Chip({ children, tone = "neutral", icon }: ChipProps) {
  return (
    <span className={`sv-chip sv-chip-${tone}`}>
      {icon && <Icon name={icon} size={13} />}
      {children}
    </span>
  );
}

export interface ChipProps {
  children: ReactNode;
  tone?: "neutral" | "primary" | "secondary" | "accent";
  icon?: IconName;
}
