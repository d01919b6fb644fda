import { captureToErrorMonitor } from "../core/error-monitor";
import { reportClientIssue } from "../core/telemetry/issues";

/** What a boundary has caught reaches no other listener. */
export function reportDrawingError(error: unknown, operation: string, screen: string): void {
  captureToErrorMonitor(error, { operation });
  const message = (error instanceof Error && error.message) || operation;
  reportClientIssue({ source: "miniapp", code: "error_boundary", message, screen });
}
