import { createStore } from "../store";
import { ApiRequestError, isNetworkFailure, retryAfterMsOf } from "./errors";

/** Whoever looks at a screen that loads is told, and asks again by a press. */
const LONGEST_PAUSE_MS = 5000;

export const isBusyForLong = (error: unknown): error is ApiRequestError =>
  error instanceof ApiRequestError && (error.retryAfterMs ?? 0) > LONGEST_PAUSE_MS;

/** Until when the server has asked for patience. */
export const busyUntil = createStore(0);

/** How many calls of this page have got no answer, and how many still wait for theirs. */
export const unanswered = { lost: 0, awaited: 0 };

/** Watches a call, so that the screens can tell a busy server from a lost line. */
export async function notingWhyItFails(
  call: Promise<Response>,
  signal?: AbortSignal | null,
): Promise<Response> {
  unanswered.awaited += 1;
  try {
    const response = await call;
    const pauseMs = retryAfterMsOf(response) ?? 0;
    if (response.status === 503 && pauseMs > LONGEST_PAUSE_MS) busyUntil.set(Date.now() + pauseMs);
    return response;
  } catch (error) {
    if (!signal?.aborted && isNetworkFailure(error)) {
      unanswered.lost += 1;
      busyUntil.set(0);
    }
    throw error;
  } finally {
    unanswered.awaited -= 1;
  }
}
