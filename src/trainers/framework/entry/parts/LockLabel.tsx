/*
 * Words the moment when a locked thing opens, as plain strings and as a label with a lock icon. A
 * `minLevel` wins over `text`, and with neither the label falls back to `LOCK_LATER`; `iconOnly`
 * hides the words from sight only.
 */
import { Icon } from "../../../../ui/icons/Icon";
import "./LockLabel.css";

export const LOCK_LATER = "Откроется позже";

export const levelLockLabel = (level: number) => `Откроется на ${level} уровне`;

export const itemOpensAtLevelText = (title: string, level: number) =>
  `«${title}» откроется на ${level} уровне`;

interface LockLabelProps {
  minLevel?: number;
  text?: string;
  /** The text is for screen readers only. */
  iconOnly?: boolean;
  size?: number;
}

/** Says when a locked thing opens. */
export const LockLabel = ({ minLevel, text, iconOnly = false, size = 12 }: LockLabelProps) => (
  <span className="sv-lock-label">
    <Icon name="lock" size={size} />
    <span className={iconOnly ? "sv-sr-only" : undefined}>
      {minLevel === undefined ? (text ?? LOCK_LATER) : levelLockLabel(minLevel)}
    </span>
  </span>
);
