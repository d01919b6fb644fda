import { leaveBreadcrumb } from "./error-monitor";

/** What made the first screen ready: the stored copy, the fresh answer, or the profile alone. */
export type BootReadySource = "warm_cache" | "bootstrap" | "me_fallback";

const START = "sanvel.boot.start";
const READY = "sanvel.boot.ready";
const DURATION = "sanvel.boot.duration";

/** Every boot is measured from its own start. */
export function markBootStart(): void {
  try {
    performance.clearMarks(START);
    performance.clearMeasures(DURATION);
    performance.mark(START);
  } catch {
    // Then this start goes unmeasured.
  }
}

export function markBootReady(source: BootReadySource): void {
  if (typeof performance?.mark !== "function") return;
  const durationMs = measureBoot();
  if (durationMs !== null) console.info("[sanvel.boot]", { durationMs, source });
  leaveBreadcrumb({ category: "perf", message: "cold_boot_ready", data: { durationMs, source } });
}

function measureBoot(): number | null {
  try {
    performance.mark(READY);
    performance.measure(DURATION, START, READY);
    const duration = performance.getEntriesByName(DURATION, "measure").at(-1)?.duration;
    return duration === undefined ? null : Math.round(duration);
  } catch {
    return null;
  }
}
