import type { AnalyticsEvent } from "../core/telemetry/events";
import type { ClientIssue } from "../core/telemetry/issues";
import { send } from "./endpoint";

/* Reports on their way out. Nobody reads the answers. */

/** One event in a form of its own, as the server keeps it. */
export async function recordUserBehavior(
  token: string,
  event: Record<string, unknown>,
): Promise<void> {
  await send(token, "POST /v1/user-behaviors", event);
}

export async function recordUserBehaviors(
  token: string,
  events: AnalyticsEvent[],
  { keepalive }: { keepalive?: boolean } = {},
): Promise<void> {
  await send(token, "POST /v1/user-behaviors", { events }, { keepalive });
}

/** An issue may be the last thing that a page does. */
export async function recordClientIssue(token: string, issue: ClientIssue): Promise<void> {
  await send(token, "POST /v1/client-issues", issue, { keepalive: true });
}

/** The campaign that a start link names: "site__…" or "tga_…". */
export async function recordTrafficSource(token: string, source: string): Promise<void> {
  await send(token, "POST /v1/traffic-source", { source });
}
