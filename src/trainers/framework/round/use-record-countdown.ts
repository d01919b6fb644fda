/*
 * Counts a recording down and goes back to the full time whenever it starts or stops.
 */
import { useEffect, useState } from "react";

const TICK_MS = 200;

/** The seconds that a recording still has, for its clock. */
export function useRecordCountdown(isRecording: boolean, totalSec: number): number {
  const [left, setLeft] = useState(totalSec);
  useEffect(() => {
    setLeft(totalSec);
    if (!isRecording) return undefined;
    // Time is measured from this point, not by adding up ticks, so late ticks cause no drift.
    const startedAt = performance.now();
    const timer = setInterval(
      () => setLeft(Math.max(0, totalSec - (performance.now() - startedAt) / 1000)),
      TICK_MS,
    );
    return () => clearInterval(timer);
  }, [isRecording, totalSec]);
  return left;
}
