import type { AnalyticsEvent } from "./events";
import type { ClientIssue } from "./issues";

/**
 * The way to the server. The request path reports issues itself, so nothing here may import it:
 * the start plugs the calls in, and they are loaded with the first thing there is to send.
 */
export interface TelemetryCalls {
  recordClientIssue(token: string, issue: ClientIssue): Promise<unknown>;
  recordUserBehaviors(
    token: string,
    events: AnalyticsEvent[],
    options?: { keepalive?: boolean },
  ): Promise<unknown>;
  getSessionCorrelationId(): string;
}

let load: (() => Promise<TelemetryCalls>) | undefined;
let loading: Promise<TelemetryCalls> | undefined;

export function setTelemetryCalls(loader: () => Promise<TelemetryCalls>): void {
  load = loader;
  loading = undefined;
}

export async function loadTelemetryCalls(): Promise<TelemetryCalls> {
  if (!load) throw new Error("No way to the server yet");
  loading ??= load();
  try {
    return await loading;
  } catch (error) {
    // The next thing to send tries again.
    loading = undefined;
    throw error;
  }
}
