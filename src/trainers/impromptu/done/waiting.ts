import type { ImpromptuSession } from "../session/session";

/** Somebody waits for the analysis. */
export function isAwaited({ analysis }: ImpromptuSession): boolean {
  const { status } = analysis.state;
  return (status === "uploading" || status === "queued") && !analysis.deferred;
}

/** The analysis' own panel says what to do next. */
export function hasPanelActions({ analysis, take }: ImpromptuSession): boolean {
  const { status, failure } = analysis.state;
  if (status !== "failed") return status === "blocked";
  const needsNewTake = failure === "cycle_closed" || failure === "not_heard";
  return needsNewTake ? take !== null : analysis.canRetry;
}
