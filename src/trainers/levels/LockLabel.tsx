import { classNames } from "../../ui/class-names";
import { Icon } from "../../ui/icons/Icon";
import "./LockLabel.css";
import { LOCK_LATER, LOCK_SOON, levelLockLabel, trainerLevelLockLabel } from "./locks";

interface LockText {
  /** The level that opens it. */
  minLevel?: number;
  /** Also names the level. */
  tier?: boolean;
  /** Where no level does. */
  text?: string;
}

export interface LockLabelProps extends LockText {
  /** It isn't in the app yet, whatever the rest says. */
  soon?: boolean;
  /** The text is for screen readers only. */
  iconOnly?: boolean;
  /** How large the lock is, in px. */
  size?: number;
  className?: string;
}

function lockLabelText({ minLevel, tier, text }: LockText): string {
  if (minLevel === undefined) return text ?? LOCK_LATER;
  return tier ? trainerLevelLockLabel(minLevel) : levelLockLabel(minLevel);
}

/** Says when a locked thing opens. */
export function LockLabel({ soon, iconOnly, size = 12, className, ...lock }: LockLabelProps) {
  const kind = soon ? "sv-lock-label sv-lock-label--soon" : "sv-lock-label";
  return (
    <span className={classNames(kind, className)}>
      {!soon && <Icon name="lock" size={size} />}
      <span className={iconOnly && !soon ? "sv-sr-only" : undefined}>
        {soon ? LOCK_SOON : lockLabelText(lock)}
      </span>
    </span>
  );
}
