import { useEffect, useState } from "react";

/** The time, anew every `periodMs` while the clock runs. */
export function useClock(periodMs: number, isRunning = true): number {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    if (!isRunning) return undefined;
    const tick = () => setNow(Date.now());
    const timer = setInterval(tick, periodMs);
    tick();
    return () => clearInterval(timer);
  }, [periodMs, isRunning]);
  return now;
}
