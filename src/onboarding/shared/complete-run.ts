import { send } from "../../api/endpoint";
import type { QuizAnswers } from "../../api/onboarding/onboarding";
import { settleInSession } from "../../core/session/hold-session";
import { pauseOrOnline } from "../../core/util/pause";

const COMPLETION_DELAYS_MS = [0, 2000, 5000, 15_000];

/** The completion that was asked for last; it ends the retries of those before it. */
let latestCompletion: object | null = null;

/** Tells the server that the run has begun, or how far it is. Nobody waits for it, and it may fail. */
export async function saveRunAnswers(token: string, quizVersion: string, answers: QuizAnswers) {
  await settleInSession(token, () =>
    send(token, "PUT /v1/onboarding/quiz", { quizVersion, answers }),
  );
}

/** False when the server was not reached, the account has left, or newer answers took over. */
export async function completeFirstRun(
  token: string,
  quizVersion: string,
  answers: QuizAnswers,
  delaysMs: readonly number[] = COMPLETION_DELAYS_MS,
): Promise<boolean> {
  const completion = {};
  latestCompletion = completion;
  for (const delayMs of delaysMs) {
    if (delayMs > 0) await pauseOrOnline(delayMs);
    if (latestCompletion !== completion) return false;
    const end = await settleInSession(token, () =>
      send(token, "POST /v1/onboarding/complete", { quizVersion, answers }),
    );
    if (end?.stage !== "failed") return end !== null;
  }
  return false;
}
