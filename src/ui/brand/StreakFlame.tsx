import { classNames } from "../class-names";
import "./StreakFlame.css";

interface StreakFlameProps {
  size?: "sm" | "lg";
  /** No streak yet, or it has ended. */
  off?: boolean;
  /** Today is still to come. */
  dim?: boolean;
  /** In a line of text, which it doesn't make taller. */
  inline?: boolean;
}

export function StreakFlame({ size = "sm", off, dim, inline }: StreakFlameProps) {
  const classes = classNames(
    `sv-streak-flame sv-streak-flame--${size}`,
    off && "is-off",
    dim && "is-dim",
    inline && "is-inline",
  );
  return <span className={classes} aria-hidden="true" />;
}
