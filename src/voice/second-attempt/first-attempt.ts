import { fetchCoachSessionById } from "../../api/coach/coach";
import type { CoachAnalysis } from "../../api/schemas/coach-analysis";

export interface AttemptResult {
  sessionId: string;
  analysis: CoachAnalysis;
  /** Empty when the server kept none. */
  transcript: string;
}

/** For a screen that was opened between two attempts. Null when it isn't to be had: the second one goes on without. */
export async function fetchFirstAttempt(
  accessToken: string,
  sessionId: string,
): Promise<AttemptResult | null> {
  const session = await fetchCoachSessionById(accessToken, sessionId).then(
    (reply) => reply.session,
    () => null,
  );
  if (!session?.analysis) return null;
  return { sessionId, analysis: session.analysis, transcript: session.transcript ?? "" };
}
