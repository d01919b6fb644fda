import { createListeners } from "./util/listeners";

/*
 * Phones run ahead, or behind, or are set by hand. What the server says about time ("until 12:30")
 * is held against the server's own clock, as its answers tell it.
 */

/** Answers tell whole seconds, and were under way for a while. */
const TOLERANCE_MS = 2000;

/** What to add to the page's own steady clock. The fastest answer told it best, so the largest counts. */
let aheadOfPageMs = -Infinity;

/** An answer has said what time it was there when it left. */
export function noteServerTime(time: string | number | null | undefined): void {
  const toldMs = typeof time === "string" ? Date.parse(time) : (time ?? Number.NaN);
  if (Number.isNaN(toldMs)) return;
  const toldAheadMs = toldMs - performance.now();
  const wasBehind = toldAheadMs - aheadOfPageMs > TOLERANCE_MS;
  aheadOfPageMs = Math.max(aheadOfPageMs, toldAheadMs);
  if (wasBehind) corrections.tell();
}

const corrections = createListeners();
/** Called when it is later than the page thought: its own clock stands still while the phone sleeps. */
export const onServerTimeCorrected = corrections.add;

/** The server's time, in place of `Date.now()` next to any moment that the server has named. */
export function serverNow(): number {
  const estimate = performance.now() + aheadOfPageMs;
  const isPhoneRight = Math.abs(estimate - Date.now()) <= TOLERANCE_MS;
  return isPhoneRight || aheadOfPageMs === -Infinity ? Date.now() : estimate;
}

/** For tests: as before the first answer. */
export function forgetServerTime(): void {
  aheadOfPageMs = -Infinity;
}
