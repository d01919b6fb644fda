/*
 * Asks the coach service for score trends and for past training, all through `askCoach`. The trend
 * is checked against its schema and against the question before it is returned, while the other
 * calls pass on what `askCoach` gives.
 */
import * as v from "valibot";
import { readShape } from "../endpoint";
import { coachScoreTrendResponseSchema, type ScoreTrend } from "../schemas/score-trend";
import { askCoach } from "./coach-endpoint";
import { COACH_PATHS } from "./coach-paths";

/** The average scores of the last days: of all takes, or of the impromptu ones. */
export async function getScoreTrend(
  token: string,
  days: ScoreTrend["days"],
  scope: ScoreTrend["scope"],
): Promise<ScoreTrend> {
  const call = `GET ${COACH_PATHS.scoreTrend}?days=${days}&scope=${scope}` as const;
  const answer = await askCoach(token, call, undefined, { timeoutMs: 10_000 });
  // The answer names its own days and scope. One for 30 days fails a question for 7, and
  // `readShape` then throws instead of giving averages of the wrong period.
  const isAsked = (trend: ScoreTrend) => trend.days === days && trend.scope === scope;
  const schema = v.pipe(coachScoreTrendResponseSchema, v.check(isAsked));
  return readShape(schema, answer, "Score trend shape mismatch", "COACH_TEMPORARILY_UNAVAILABLE");
}

/* What was trained with the coach. Its screens read these answers themselves. */

export const listCoachTrainingHistory = (token: string, trainer: string, limit = 50) =>
  askCoach(token, `GET /v1/speech/training-history?trainer=${trainer}&limit=${limit}`);

/**
 * Encoding keeps the id within one segment of the path: "a/b" goes out as "a%2Fb".
 */
export const getCoachTrainingHistory = (token: string, historyId: string) =>
  askCoach(token, `GET /v1/speech/training-history/${encodeURIComponent(historyId)}`);

export const getCoachTrainingRecommendation = (token: string, historyId: string) =>
  askCoach(token, `POST /v1/speech/training-recommendation/${encodeURIComponent(historyId)}`, {});
