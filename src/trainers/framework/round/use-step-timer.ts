/*
 * Adds up the time a page is in sight and calls back once when the total is reached. The interval
 * and the visibility event share one counting function.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { clamp } from "../../../core/util/clamp";

const TICK_MS = 200;

/** Seconds in sight since it became active: while the page is hidden, the step stands still. */
export function useStepTimer(active: boolean, totalSec: number, onDone: () => void): number {
  const [elapsedSec, setElapsedSec] = useState(0);
  // Keeps the latest callback out of the effect's dependencies, so a re-render doesn't restart the
  // count.
  const finish = useEffectEvent(onDone);

  useEffect(() => {
    if (!active) return undefined;
    let seenMs = 0;
    let countedAt = Date.now();
    let wasHidden = document.hidden;

    function count() {
      const now = Date.now();
      // `wasHidden` still describes the stretch that ends now; a clock set back adds zero.
      if (!wasHidden) seenMs += Math.max(0, now - countedAt);
      countedAt = now;
      wasHidden = document.hidden;
      const seconds = clamp(seenMs / 1000, 0, totalSec);
      setElapsedSec(seconds);
      // A total reached just as the page hides waits until it is back in sight.
      if (seconds < totalSec || wasHidden) return;
      stop();
      finish();
    }
    function stop() {
      clearInterval(timer);
      document.removeEventListener("visibilitychange", count);
    }
    const timer = setInterval(count, TICK_MS);
    document.addEventListener("visibilitychange", count);
    return () => {
      stop();
      setElapsedSec(0);
    };
  }, [active, totalSec]);

  return active ? elapsedSec : 0;
}
