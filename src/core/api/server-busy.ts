import { createStore } from "../store";
import { ApiRequestError, isNetworkFailure } from "./errors";

/** Whoever looks at a screen that loads is told, and asks again by a press. */
const LONGEST_PAUSE_MS = 5000;

export const isBusyForLong = (error: unknown): error is ApiRequestError =>
  error instanceof ApiRequestError && (error.retryAfterMs ?? 0) > LONGEST_PAUSE_MS;

/** Until when the server has asked for patience. */
export const busyUntil = createStore(0);

/** Takes what a call failed with, so that the screens can tell a busy server from a lost line. */
export function noteWhyFailed(error: unknown): void {
  if (isBusyForLong(error) && error.status === 503) {
    busyUntil.set(Date.now() + Number(error.retryAfterMs));
  } else if (isNetworkFailure(error)) busyUntil.set(0);
}
