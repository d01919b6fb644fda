import { useEffect, useEffectEvent, useState } from "react";
import { clamp } from "../../../core/util/clamp";

const TICK_MS = 200;

/** Seconds since it became active, by the wall clock: a hidden page doesn't pause it. */
export function useStepTimer(active: boolean, totalSec: number, onDone: () => void): number {
  const [elapsedSec, setElapsedSec] = useState(0);
  const finish = useEffectEvent(onDone);

  useEffect(() => {
    if (!active) return undefined;
    const startedAt = Date.now();
    const timer = setInterval(() => {
      const seconds = clamp((Date.now() - startedAt) / 1000, 0, totalSec);
      setElapsedSec(seconds);
      if (seconds < totalSec) return;
      clearInterval(timer);
      finish();
    }, TICK_MS);
    return () => {
      clearInterval(timer);
      setElapsedSec(0);
    };
  }, [active, totalSec]);

  return active ? elapsedSec : 0;
}
