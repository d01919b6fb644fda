import { coachRequest } from "../../core/api/coach-request";
import { type Call, type CallInit, unfoldCall } from "../endpoint";

/** `ask` for the coach service. Paths that others build upon stand in coach-paths.ts. */
export async function askCoach(
  token: string,
  call: Call,
  body?: unknown,
  { timeoutMs, ...init }: CallInit & { timeoutMs?: number } = {},
): Promise<unknown> {
  const response = await coachRequest(...unfoldCall(call, body, init), token, timeoutMs);
  return response.json();
}
