import { clamp } from "../../core/util/clamp";
import { formatDuration } from "../mic/audio";

/** What is left of a take when its ring changes colour. */
export const LAST_STRETCH_SEC = 10;

export interface StepSpan {
  fromSec: number;
  toSec: number;
}

/** When a step is spoken, if all of them share the time equally. */
export function stepSpan(index: number, totalSec: number, count: number): StepSpan {
  if (!hasSteps(totalSec, count)) return { fromSec: 0, toSec: Math.max(0, totalSec) };
  const startOf = (step: number) => Math.round((step * totalSec) / count);
  return { fromSec: startOf(index), toSec: startOf(index + 1) };
}

/** The step to be on after so many seconds; past the end it is the last one. */
export function stepAtElapsed(
  elapsedSec: number,
  totalSec: number,
  count: number,
): StepSpan & { index: number } {
  const elapsed = Number.isFinite(elapsedSec) ? Math.max(0, elapsedSec) : 0;
  const index = hasSteps(totalSec, count)
    ? Math.min(count - 1, Math.floor((elapsed * count) / totalSec))
    : 0;
  return { index, ...stepSpan(index, totalSec, count) };
}

const hasSteps = (totalSec: number, count: number) => count > 0 && totalSec > 0;

/** "0:15" */
export const formatStepClock = (seconds: number) =>
  formatDuration(Number.isFinite(seconds) ? seconds : 0);

/** "0:15–0:30" */
export const formatStepSpan = ({ fromSec, toSec }: StepSpan) =>
  `${formatStepClock(fromSec)}–${formatStepClock(toSec)}`;

/** How much of a timed take is over. Both moments are in milliseconds. */
export function recordElapsedMs(totalSec: number, endsAt: number | null, now: number): number {
  if (endsAt === null || !(totalSec > 0)) return 0;
  const totalMs = totalSec * 1000;
  return clamp(totalMs - Math.max(0, endsAt - now), 0, totalMs);
}

/** The clock of a take, for those who listen to the screen. */
export const recordedLabel = (seconds: number, limitSec: number) =>
  `Записано ${formatStepClock(seconds)} из ${formatStepClock(limitSec)}`;
