import { notifyApiErrorCode } from "../util/api-error-code";
import { errorCodeOf } from "../util/error-fields";

/** Raised on the window when the day's share of AI analyses is used up. */
export const AI_DAILY_CAP_EVENT = "sanvel:ai-daily-cap";

interface ErrorDetails {
  attemptRefunded?: boolean;
  payload?: Record<string, unknown>;
  retryAfterMs?: number;
}

/**
 * A call that was answered with a no. Screens branch on `status` and `code`, never on the message.
 * Making one already tells those who act on a code wherever it turns up, so make it only to throw it.
 */
export class ApiRequestError extends Error {
  override name = "ApiRequestError";
  /** The coach gave the attempt back: it doesn't count against the day's limit. */
  readonly attemptRefunded: boolean;
  /** The answer's body; absent when it was not JSON. */
  readonly payload?: Record<string, unknown>;
  readonly retryAfterMs?: number;

  constructor(
    readonly status: number,
    message: string,
    readonly code?: string,
    { attemptRefunded, payload, retryAfterMs }: ErrorDetails = {},
  ) {
    super(message);
    this.attemptRefunded = attemptRefunded === true;
    this.payload = payload;
    this.retryAfterMs = retryAfterMs;

    if (status === 429 && code === "AI_DAILY_CAP") {
      globalThis.window?.dispatchEvent(new Event(AI_DAILY_CAP_EVENT));
    } else if (code) {
      notifyApiErrorCode(code);
    }
  }
}

/** Reads the error out of an answer that is not a success. */
export async function errorOfResponse(
  response: Response,
  message: string,
): Promise<ApiRequestError> {
  const body: unknown = await response.json().catch(() => undefined);
  const isRecord = typeof body === "object" && body !== null;
  const payload = isRecord
    ? (body as Record<string, unknown>)
    : body === undefined
      ? undefined
      : {};
  const code = [payload?.error, payload?.code].find((text) => typeof text === "string" && text);
  const attemptRefunded = payload?.attemptRefunded === true;
  return new ApiRequestError(response.status, message, code as string | undefined, {
    attemptRefunded,
    payload,
    retryAfterMs: retryAfterMsOf(response),
  });
}

/** For how long the server asks to be left alone. */
export const retryAfterMsOf = ({ headers }: Response): number | undefined =>
  Number(headers.get("retry-after")) * 1000 || undefined;

/** The server answered with this status, this code, or both. */
export const isApiError = (
  error: unknown,
  { status, code }: { status?: number; code?: string },
): error is ApiRequestError =>
  error instanceof ApiRequestError &&
  (status === undefined || error.status === status) &&
  (code === undefined || error.code === code);

/** Turned away, by whomever: the same call at once would fare no better. */
export const isTurnedAway = (error: unknown): error is ApiRequestError =>
  error instanceof ApiRequestError && error.status >= 400 && error.status < 500;

/**
 * The server itself said no, and would say so tomorrow: it names a code. A firewall, a VPN or a hotel's
 * Wi-Fi that answers in its place names none, and an app that is too old (426) is newer one day. Only what
 * is too large (413) stays so, whoever finds it.
 */
export const isRefusal = (error: unknown): error is ApiRequestError =>
  isTurnedAway(error) && error.status !== 426 && (error.code !== undefined || error.status === 413);

/** Turned away before the server looked at it: what was sent waits, as it does for a lost line. */
export const isHeldUp = (error: unknown): boolean =>
  isTurnedAway(error) && ![401, 408, 429].includes(error.status) && !isRefusal(error);

/** The person didn't allow their speech and texts to be processed by AI. */
export const AI_CONSENT_DECLINED = "AI_CONSENT_DECLINED";

export const isAiConsentDeclined = (error: unknown) => errorCodeOf(error) === AI_CONSENT_DECLINED;

const NO_ANSWER = ["TypeError", "AbortError", "TimeoutError"];

/** Nobody answered: the line is gone, or the server silent. That is no refusal, and no used-up try. */
export const isNetworkFailure = (error: unknown): boolean =>
  NO_ANSWER.includes(String((error as { name?: unknown } | null)?.name));

export const isAbortError = (value: unknown) =>
  (value as { name?: unknown } | null)?.name === "AbortError";

/** iPhones report a call that was cut off in the background as a failed one. */
export function isIosFetchAbort(value: unknown): boolean {
  if (isAbortError(value)) return true;
  const { name, message } = (value ?? {}) as { name?: unknown; message?: unknown };
  return name === "TypeError" && (message === "Failed to fetch" || message === "Load failed");
}
