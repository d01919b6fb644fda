import { request } from "./request";

export interface CoachTiming {
  /** The page's clock in ms, just before the call was sent. */
  sentAt?: number;
}

/** Every call to the coach service, which analyses speech and runs the AI sessions, goes through here. */
export async function coachRequest(
  path: string,
  init: RequestInit,
  token?: string | null,
  _timeoutMs = 70_000,
  timing?: CoachTiming,
): Promise<Response> {
  if (timing) timing.sentAt = performance.now();
  return request(path, init, token);
}
