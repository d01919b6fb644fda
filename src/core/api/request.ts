import { assertSessionScope, resolveSession, StaleSessionError } from "../session/scope";
import { errorCodeOf } from "../util/error-fields";
import { randomUuid } from "../util/random-uuid";
import { ApiRequestError, errorOfResponse, isApiError, isTurnedAway } from "./errors";
import { guardSessionResponse } from "./guard-response";
import { assertGuestAllowed, findNativePath } from "./native-routes";
import { isBusyForLong } from "./server-busy";
import { signedCall } from "./signed-call";
import { waitUntil } from "./wall-clock";

const TIMEOUT_MS = 25_000;

export interface RequestOptions {
  /** Don't tell the person when the phone app lacks this part. */
  silent?: boolean;
  /** How often to try again after a passing failure, in place of what the method allows. */
  transientRetries?: number;
}

/**
 * Every call to the API service goes through here. The answer is a success: all else is thrown, as
 * an `ApiRequestError` when the server said no and as the fetch's own error when it said nothing.
 */
export async function request(
  path: string,
  init: RequestInit = {},
  token?: string | null,
  { silent, transientRetries }: RequestOptions = {},
): Promise<Response> {
  const session = resolveSession(token);
  let ownPath = path;
  if (session?.provider === "native") {
    ownPath = await findNativePath(path, init.method, silent);
    await assertGuestAllowed("api", init.method, ownPath);
  }

  const headers = new Headers(init.headers);
  const retries = transientRetries ?? maxTransientHttpRetries(init.method, headers);
  const call = { path: ownPath, init, timeoutMs: TIMEOUT_MS, mayRepeat: retries > 0 };
  const send = signedCall({ service: "api", ...call }, token);

  for (let retry = 1; ; retry += 1) {
    try {
      const response = await send();
      if (response.ok) return guardSessionResponse(response, session);
      throw await errorOfResponse(response, `API request failed (${response.status})`);
    } catch (error) {
      if (error instanceof StaleSessionError) throw error;
      assertSessionScope(session);
      if (retry > retries || !isTransient(error, headers) || isBusyForLong(error)) {
        throw error;
      }
      const delayMs = transientRetryDelayMs(retry, error, Math.random());
      await waitUntil(Date.now() + delayMs, undefined, init.signal ?? undefined);
    }
  }
}

/** What may arrive twice is tried again: reads, and writes whose key tells the server. */
function maxTransientHttpRetries(method = "GET", headers: Headers): number {
  if (/^(GET|HEAD)$/i.test(method)) return 2;
  return method.toUpperCase() === "POST" && headers.has("idempotency-key") ? 1 : 0;
}

/** A busy server gets more time, and not everybody comes back at the same moment. */
function transientRetryDelayMs(retry: number, error: unknown, random: number): number {
  if (!isApiError(error, { status: 503 })) return 500 * retry;
  return Math.max(1000 * retry, error.retryAfterMs ?? 0) + Math.floor(random * 500);
}

/** How the phone shell fails to renew a token. It has settled these; asking again would disturb it. */
const FINAL_SHELL_CODES: unknown[] = [
  "REFRESH_UNCERTAIN",
  "KEYCHAIN_UNAVAILABLE",
  "BUSY",
  "CANCELLED",
];

function isTransient(error: unknown, headers: Headers): boolean {
  if (!(error instanceof ApiRequestError)) {
    return !FINAL_SHELL_CODES.includes(errorCodeOf(error));
  }
  // A program takes long to build. Its screen waits for it and asks again in its own time.
  const isProgram = headers.get("idempotency-key")?.startsWith("program-");
  return !(error.status === 503 && isProgram) && !isTurnedAway(error);
}

export const createRequestIdempotencyKey = (prefix = "req") => `${prefix}:${randomUuid()}`;
