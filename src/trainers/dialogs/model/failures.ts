import { ApiRequestError } from "../../../core/api/errors";
import { lookupTable } from "../../../core/util/lookup-table";
import { isBrowserOnline } from "../../../voice/poll/wait-model";

/** What a failed call means for whoever waits for it. */
export type DialogErrorKind =
  | "offline"
  | "failed"
  | "retry_day"
  | "retry_turn"
  | "daily_limit"
  | "consent_required"
  | "disabled"
  | "not_found"
  | "busy"
  | "conflict"
  | "closed"
  | "failed_retryable";

const KINDS = lookupTable<DialogErrorKind>({
  "429 DIALOG_DAILY_LIMIT": "daily_limit",
  "400 AI_CONSENT_REQUIRED": "consent_required",
  "404 FEATURE_DISABLED": "disabled",
  "409 DIALOG_TURN_BUSY": "busy",
  "409 DIALOG_TURN_CONFLICT": "conflict",
  "409 DIALOG_RUN_CLOSED": "closed",
  "409 DIALOG_RUN_NOT_FINISHED": "closed",
});

/** Ask `isAiConsentDeclined` first: a refused consent is no failure. */
export function dialogsErrorKind(failure: unknown): DialogErrorKind {
  if (!(failure instanceof ApiRequestError)) {
    return failure instanceof TypeError ? "offline" : "failed";
  }
  const { status, code, payload } = failure;
  // The coach's calls report a lost connection as one that took too long.
  if (code === "COACH_TIMEOUT" && !isBrowserOnline()) return "offline";
  const known = KINDS[`${status} ${code}`];
  if (known) return known;
  if (status === 429) {
    const isForToday = code === "DIALOG_RETRY_LIMIT" && payload?.scope === "day";
    return isForToday ? "retry_day" : "retry_turn";
  }
  if (status === 404) return "not_found";
  if (status === 503 && code === "DIALOG_TURN_FAILED" && payload?.retryable === false) {
    return "retry_turn";
  }
  return status >= 500 ? "failed_retryable" : "failed";
}
