import type { ImpromptuSession } from "../session/session";

/** Somebody waits for the analysis. */
export function isAwaited({ analysis }: ImpromptuSession): boolean {
  const { status } = analysis.state;
  return (status === "uploading" || status === "queued") && !analysis.deferred;
}

/** The analysis' own panel says what to do next. */
export function hasPanelActions({ analysis }: ImpromptuSession): boolean {
  const { status } = analysis.state;
  return status === "blocked" || (status === "failed" && analysis.canRetry);
}
