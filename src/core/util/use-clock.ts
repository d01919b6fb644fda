import { useEffect, useState } from "react";
import { stopwatch } from "../api/wall-clock";

/** The time, anew every `periodMs` while the clock runs. It never goes back. */
export function useClock(periodMs: number, isRunning = true): number {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    if (!isRunning) return undefined;
    const start = Date.now();
    const passedMs = stopwatch();
    const tick = () => setNow(start + passedMs());
    const timer = setInterval(tick, periodMs);
    tick();
    return () => clearInterval(timer);
  }, [periodMs, isRunning]);
  return now;
}
