import type { ReactNode } from "react";
import { clamp } from "../../../core/util/clamp";
import { classNames } from "../../../ui/class-names";
import "../../../ui/patterns/Ring.css";
import "./RoundRing.css";

interface RoundRingProps {
  value: ReactNode;
  /** From 0 to 1. */
  progress: number;
  caption: ReactNode;
  /** For those who listen to the screen. */
  label: string;
  small?: boolean;
}

const RADIUS = 44;
const LENGTH = 2 * Math.PI * RADIUS;

/** The time of a round. */
export function RoundRing({ value, progress, caption, label, small = false }: RoundRingProps) {
  const share = Number.isFinite(progress) ? clamp(progress, 0, 1) : 0;
  return (
    <div
      className={classNames("sv-ring sv-round-ring", small && "sv-round-ring--small")}
      role="timer"
      aria-label={label}
    >
      <svg viewBox="0 0 100 100" strokeWidth={small ? 6 : 4} aria-hidden="true">
        <circle cx="50" cy="50" r={RADIUS} />
        {/* Its round ends would leave a dot of nothing. */}
        {share > 0 && (
          <circle
            cx="50"
            cy="50"
            r={RADIUS}
            strokeDasharray={LENGTH.toFixed(2)}
            strokeDashoffset={(LENGTH * (1 - share)).toFixed(2)}
          />
        )}
      </svg>
      <span>
        <b>{value}</b>
        <small>{caption}</small>
      </span>
    </div>
  );
}
