import { createLateModule } from "../late-module";
import type { AnalyticsEvent } from "./events";
import type { ClientIssue } from "./issues";

/**
 * The way to the server. The request path reports issues itself, so nothing here may import it: the
 * start plugs the calls in, and they are loaded with the first thing there is to send.
 */
export interface TelemetryCalls {
  recordClientIssue(token: string, issue: ClientIssue): Promise<unknown>;
  recordUserBehaviors(
    token: string,
    events: AnalyticsEvent[],
    options?: { keepalive?: boolean },
  ): Promise<unknown>;
}

export const telemetryCalls = createLateModule<TelemetryCalls>();
