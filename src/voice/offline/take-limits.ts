import {
  ERUDITION_SCENARIO_ID,
  IMPROMPTU_SCENARIO_ID,
  SELF_INTRO_SCENARIO_ID,
} from "../../api/trainers/trainer-constants";
import { getQuotas } from "../../api/trainers/usage";
import { ApiRequestError } from "../../core/api/errors";
import { HOUR_MS, msUntilDayBoundary } from "../../core/app-day";
import { serverNow } from "../../core/server-time";
import { keptAtNow } from "../../core/session/kept-time";

/* Recordings that wait on the device and have met a limit: each try would upload them in vain. */

/** What is used up: today's analyses, or all that there are. */
export type SpentLimit = "day" | "lifetime";

const SPENT_CODES: unknown[] = ["COACH_LIMIT_REACHED", "QUOTA_LIMIT_REACHED", "QUOTA_HARD_CAP"];

/** Null: the server only had too many calls at once. */
export async function spentLimitOf(
  token: string,
  scenarioId: string,
  error: unknown,
): Promise<SpentLimit | null> {
  const code = error instanceof ApiRequestError ? error.code : undefined;
  if (code === "AI_DAILY_CAP") return "day";
  if (!SPENT_CODES.includes(code)) return null;
  const usage = await getQuotas(token, { force: true }).catch(() => null);
  const counter =
    scenarioId === ERUDITION_SCENARIO_ID
      ? usage?.erudition
      : usage?.counters[COUNTERS[scenarioId] ?? "persuasion"];
  // Only what the server calls a day's is promised for tomorrow.
  return counter?.period === "day" ? "day" : "lifetime";
}

const COUNTERS: Partial<Record<string, "impromptu" | "diagnosis">> = {
  [IMPROMPTU_SCENARIO_ID]: "impromptu",
  [SELF_INTRO_SCENARIO_ID]: "diagnosis",
};

const held = new Map<string, { until: number; limit: SpentLimit | null }>();

/** Leaves the take alone until the next day of practice, and for an hour at least. */
export function holdBack(clientSessionId: string, limit: SpentLimit | null): void {
  const now = serverNow();
  const nextDay = limit ? now + msUntilDayBoundary(new Date(now)) : 0;
  held.set(clientSessionId, { until: Math.max(nextDay, keptAtNow() + HOUR_MS), limit });
}

export const isHeldBack = (clientSessionId: string): boolean =>
  keptAtNow() < (held.get(clientSessionId)?.until ?? 0);

/** What its last try met, also when the next one is due. */
export const limitOfHeld = (clientSessionId: string): SpentLimit | null =>
  held.get(clientSessionId)?.limit ?? null;

/** The next try met something else. */
export const forgetLimit = (clientSessionId: string) => held.delete(clientSessionId);
