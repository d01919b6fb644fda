/*
 * Sends a vote on a round of retelling and returns the rating from the server's answer.
 */
import * as v from "valibot";
import type { AnalysisRatingVote } from "../schemas/coach-session";
import type { AnalysisRatingDetails } from "./coach";
import { askCoach } from "./coach-endpoint";

/** Whether the result of a retelling helped. */
export async function sendRetellFeedback(
  token: string,
  roundId: string,
  helpful: boolean,
  details?: AnalysisRatingDetails,
): Promise<AnalysisRatingVote> {
  const path = `POST /v1/retell/rounds/${encodeURIComponent(roundId)}/rating` as const;
  const answer = await askCoach(token, path, { helpful, ...details });
  // Loaded only once the answer is there; the type import above costs nothing at run time. A wrong
  // shape throws valibot's own error here, not the `ApiRequestError` of `readShape`.
  const { analysisRatingResponseSchema } = await import("../schemas/coach-session");
  return v.parse(analysisRatingResponseSchema, answer).rating;
}
