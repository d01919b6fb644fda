/*
 * Draws a progress bar that takes its fill from CSS variables and can grow from an earlier share.
 */
import type { CSSProperties } from "react";
import { classNames } from "../../ui/class-names";
import "../../ui/kit/ProgressBar.css";
import "./LevelBar.css";
import { percentOf } from "./texts";

export interface LevelBarProps {
  /** 0 to 1. */
  share: number;
  /** For screen readers. */
  label: string;
  thin?: boolean;
  /** The share before: the bar grows from there, once. */
  from?: number;
}

export function LevelBar({ share, label, thin = false, from = share }: LevelBarProps) {
  // The spoken value and the fill use the same percentage, so they can't disagree.
  const percent = percentOf(share);
  const start = percentOf(from);
  const style = { "--share": percent / 100, "--from": start / 100 } as CSSProperties;
  // The fill grows only upwards: 0.2 to 0.5 does, 0.5 to 0.2 doesn't. Without `from` both ends are
  // equal.
  return (
    <span
      className={classNames("sv-progress-track sv-level-bar", thin && "sv-level-bar--thin")}
      role="progressbar"
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={percent}
    >
      <span className={start < percent ? "is-growing" : undefined} style={style} />
    </span>
  );
}
