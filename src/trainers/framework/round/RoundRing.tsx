/*
 * Draws a ring whose arc shows a share, with two ready-made nodes inside it. The caller does the
 * timekeeping and wording; here the share is only brought into range.
 */
import type { ReactNode } from "react";
import { clamp } from "../../../core/util/clamp";
import { classNames } from "../../../ui/class-names";
import { RingArc } from "../../../ui/kit/RingArc";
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

/** The time of a round. */
export function RoundRing({ value, progress, caption, label, small = false }: RoundRingProps) {
  // Finiteness is checked before the clamp: 7 becomes 1, a full ring, while NaN and Infinity
  // become 0.
  const share = Number.isFinite(progress) ? clamp(progress, 0, 1) : 0;
  return (
    <div
      className={classNames("sv-ring sv-round-ring", small && "sv-round-ring--small")}
      role="timer"
      aria-label={label}
    >
      <RingArc size={100} radius={44} width={small ? 6 : 4} share={share} />
      <span>
        <b>{value}</b>
        <small>{caption}</small>
      </span>
    </div>
  );
}
