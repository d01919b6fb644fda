import { onPageLeft } from "../../core/util/on-page-left";
import { onReturn } from "../../core/util/on-return";

/** After this long nobody looks at the screen any more. */
export const WATCHED_MS = 120_000;

let disturbedAt = 0;

/** The line is lost, or whoever waits has gone: what passes now is no longer the analysis' own time. */
export function disturbWait(): void {
  disturbedAt = Date.now();
}

if (typeof window !== "undefined") {
  onPageLeft(disturbWait);
  onReturn(disturbWait);
  window.addEventListener("offline", disturbWait);
}

/** How long an analysis took that somebody waited for from beginning to end; null for any other. */
export function watchedWaitMs(startedAt: number, now = Date.now()): number | null {
  const waitedMs = Math.max(0, now - startedAt);
  return disturbedAt >= startedAt || waitedMs > WATCHED_MS ? null : waitedMs;
}
