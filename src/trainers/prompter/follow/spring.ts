import { clamp } from "../../../core/util/clamp";
import { READING_LINE } from "../stage/scroll-writer";

export interface Spring {
  y: number;
  v: number;
}

interface SpringLimits {
  omega?: number;
  vMax: number;
  /** From further away the speed has no limit. */
  catchUpPx: number;
}

/** Critically damped: it never swings past its target. */
export function springStep(
  { y, v }: Spring,
  target: number,
  dtSec: number,
  { omega = 7, vMax, catchUpPx }: SpringLimits,
): Spring {
  const dt = clamp(dtSec, 0, 1 / 30);
  const distance = target - y;
  if (Math.abs(distance) < 0.5 && Math.abs(v) < 1) return { y: target, v: 0 };
  const cap = Math.abs(distance) > catchUpPx ? Number.POSITIVE_INFINITY : vMax;
  const speed = clamp(v + (omega ** 2 * distance - 2 * omega * v) * dt, -cap, cap);
  if (speed * distance < 0) return { y, v: 0 };
  return Math.abs(speed * dt) > Math.abs(distance)
    ? { y: target, v: 0 }
    : { y: y + speed * dt, v: speed };
}

export const followScrollTarget = (wordTop: number, wordHeight: number, visibleHeight: number) =>
  Math.max(0, wordTop + wordHeight - visibleHeight * READING_LINE);

/** The marks run after the heard words, the faster the further they are behind. */
export function saidStep(shown: number, target: number, dtMs: number): number {
  const wordsPerSec = Math.max(3, (target - shown) * 3.2);
  return Math.min(target, shown + (wordsPerSec * clamp(dtMs, 0, 120)) / 1000);
}
