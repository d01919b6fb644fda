/*
 * Decides whether a new take starts afresh or follows an earlier one, judging by the kept takes
 * and the request. A request with a first-run attempt number goes one way, training pairs the
 * other; a follow-up gets the earlier take's speaker and scores to be compared with. Nothing is
 * stored here, and `refuse` never returns, so the lines after a check can rely on it.
 */
import type { CoachTrainingLink } from "../../src/api/schemas/coach-session";
import { DAY_MS } from "../../src/core/app-day";
import type { AnalyzeRequest } from "../../src/voice/send/analyze-request";
import { refuse } from "../answers";
import type { Attempt } from "./analyse";
import type { CoachTake } from "./takes";

const FIRST_RUN_MS = DAY_MS;

export interface Place extends Attempt {
  first?: CoachTake;
  training?: CoachTrainingLink;
}

/** Finds the attempt that a take follows, and refuses one too many. */
export function placeOf(takes: readonly CoachTake[], request: AnalyzeRequest, now: number): Place {
  if (request.firstRunAttempt) return firstRunPlace(takes, request, now);
  const { training, repeatOfSessionId } = request;
  const first = takes.find(({ sessionId }) => sessionId === training?.firstSessionId);
  // An id that matches no take isn't refused: the request then counts as a first attempt.
  if (!first) {
    const link = { role: "first" as const, repeatOfSessionId, firstMinute: training?.firstMinute };
    return { attempt: 1, training: training && link };
  }

  const childId = first.training?.childClientSessionId;
  const child = takes.find(({ clientSessionId }) => clientSessionId === childId);
  // A failed follow-up leaves its place free, and the same clientSessionId may come again.
  const isUsed = child && !child.failure && childId !== request.clientSessionId;
  if (isUsed || first.training?.role === "second") refuse(409, "COACH_TRAINING_COMPLETED");
  return {
    attempt: 2,
    first,
    speaker: first.speaker,
    before: first.scores,
    training: { role: "second", firstSessionId: first.sessionId },
  };
}

/** The second and the third take of the first run both follow its first. */
function firstRunPlace(takes: readonly CoachTake[], request: AnalyzeRequest, now: number): Place {
  const { firstRunAttempt: attempt = 2, previousSessionId } = request;
  const first = takes.find(({ sessionId }) => sessionId === previousSessionId);
  if (first?.firstRunAttempt !== 1 || first.failure) refuse(403, "COACH_FIRST_RUN_NOT_ALLOWED");
  if (now - first.arrivedAt > FIRST_RUN_MS) refuse(409, "COACH_FIRST_RUN_EXPIRED");
  // Newest first, so these came after it. A failed one is as good as none.
  const later = takes.slice(0, takes.indexOf(first));
  // Each attempt number is checked by itself, so a 3 passes even when no 2 came before.
  const isUsed = later.some((take) => take.firstRunAttempt === attempt && !take.failure);
  if (isUsed) refuse(409, "COACH_FIRST_RUN_ATTEMPT_USED");
  return { attempt, speaker: first.speaker, before: first.scores };
}
