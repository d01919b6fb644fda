import { getHost } from "../../../core/host/host";
import { clamp } from "../../../core/util/clamp";

/** Times come from `performance.now()`. */
export class ReadingStopwatch {
  private sumMs = 0;
  private spanStart: number | null = null;

  start(now: number) {
    this.spanStart ??= now;
  }

  stop(now: number) {
    this.sumMs = this.elapsedMs(now);
    this.spanStart = null;
  }

  reset(now: number) {
    this.sumMs = 0;
    if (this.spanStart !== null) this.spanStart = now;
  }

  elapsedMs = (now: number) => this.sumMs + Math.max(0, now - (this.spanStart ?? now));
}

/** Runs it while the page can be seen, until the answered function is called. */
export function runStopwatchOnScreen(stopwatch: ReadingStopwatch): () => void {
  function follow() {
    if (document.hidden || !getHost().isActive) stopwatch.stop(performance.now());
    else stopwatch.start(performance.now());
  }
  follow();
  document.addEventListener("visibilitychange", follow);
  const unsubscribe = getHost().subscribeActivity(follow);
  return () => {
    unsubscribe();
    document.removeEventListener("visibilitychange", follow);
    stopwatch.stop(performance.now());
  };
}

/** A prompter that was left running is not an hour of practice. */
const speakSecondsCap = (estimatedSec: number) =>
  clamp(Number.isFinite(estimatedSec) ? Math.round(3 * estimatedSec) : 0, 60, 900);

export const cappedSpeakSeconds = (elapsedMs: number, estimatedSec: number) =>
  Number.isFinite(elapsedMs)
    ? clamp(Math.floor(elapsedMs / 1000), 0, speakSecondsCap(estimatedSec))
    : 0;
