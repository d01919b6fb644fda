import * as v from "valibot";
import { ApiRequestError } from "../../core/api/errors";
import type { AnalysisRatingVote, CoachSessionReply } from "../schemas/coach-session";
import { askCoach } from "./coach-endpoint";
import { COACH_PATHS } from "./coach-paths";

/* What the coach knows of takes that were sent to it. */

// Analyses have many parts, and no first screen shows one.
const sessionSchemas = () => import("../schemas/coach-session");
const analysisSchemas = () => import("../schemas/coach-analysis");

/** As they are: each trainer reads what it needs. */
export const getCoachLimits = (token: string): Promise<unknown> =>
  askCoach(token, `GET ${COACH_PATHS.limits}`);
export const getPracticeVoiceLimits = (token: string): Promise<unknown> =>
  askCoach(token, "GET /v1/speech/practice-limits");

const byClientPath = (clientSessionId: string) =>
  `${COACH_PATHS.sessions}/by-client/${encodeURIComponent(clientSessionId)}` as const;

async function readSession(
  token: string,
  path: `/v1/${string}`,
  timeoutMs?: number,
): Promise<CoachSessionReply> {
  const answer = await askCoach(token, `GET ${path}`, undefined, { timeoutMs });
  return v.parse((await sessionSchemas()).nativeAiSessionResponseSchema, answer);
}

/** While people wait, the next look is better than a long one. */
const LOOK_MS = 5_000;

export const fetchCoachSessionById = (
  token: string,
  sessionId: string,
): Promise<CoachSessionReply> => readSession(token, COACH_PATHS.sessionById(sessionId), LOOK_MS);

/** By the id that the client gave to the take, also when the answer to it was lost. */
export const fetchCoachSessionByClient = (
  token: string,
  clientSessionId: string,
): Promise<CoachSessionReply> => readSession(token, byClientPath(clientSessionId), LOOK_MS);

/** "server" names the coach's own id of a session, "client" the one that the client made. */
export interface CoachSessionReference {
  kind: "server" | "client";
  id: string;
}

const IS_ID = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/;

/** Refuses the session of another take or scenario. */
export async function getCoachSession(
  token: string,
  { kind, id }: CoachSessionReference,
  scenarioId?: string,
): Promise<CoachSessionReply> {
  const ownId = id.toLowerCase();
  if (!IS_ID.test(ownId)) {
    throw new ApiRequestError(400, "Invalid coach session reference", "INVALID_SESSION_ID");
  }
  const isServerId = kind === "server";
  const path = isServerId ? COACH_PATHS.sessionById(ownId) : byClientPath(ownId);
  const reply = await readSession(token, path);
  const { session } = reply;
  const isOther = isServerId && session?.sessionId.toLowerCase() !== ownId;
  const isElsewhere = scenarioId !== undefined && session?.scenarioId !== scenarioId;
  if (session && (isOther || isElsewhere)) {
    throw new ApiRequestError(503, "Coach session identity mismatch", "COACH_SESSION_MISMATCH");
  }
  return reply;
}

export const getPracticeVoiceSession = (
  token: string,
  clientSessionId: string,
): Promise<CoachSessionReply> => getCoachSession(token, { kind: "client", id: clientSessionId });

export async function fetchLatestCoachSession(token: string, scenarioId: string) {
  const query = `scenarioId=${encodeURIComponent(scenarioId)}`;
  const answer = await askCoach(token, `GET ${COACH_PATHS.sessionsLatest}?${query}`);
  return v.parse((await analysisSchemas()).coachLatestSessionResponseSchema, answer);
}

export async function listCoachSessions(token: string, { limit = 20 } = {}) {
  // Home waits for it, so its reader comes at the same time.
  const [answer, schemas] = await Promise.all([
    askCoach(token, `GET ${COACH_PATHS.sessions}?limit=${limit}`),
    analysisSchemas(),
  ]);
  return v.parse(schemas.coachSessionListResponseSchema, answer);
}

export async function hideCoachSessionFromHistory(token: string, sessionId: string) {
  const path = COACH_PATHS.sessionById(sessionId);
  const answer = await askCoach(token, `PATCH ${path}`, { saveToHistory: false });
  return v.parse((await analysisSchemas()).coachSessionHistoryPatchResponseSchema, answer);
}

/** Why an analysis didn't help. */
export interface AnalysisRatingDetails {
  reasons: readonly string[];
  comment: string | null;
}

/** Whether an analysis helped; who wasn't helped may say why. */
export async function rateCoachAnalysis(
  token: string,
  sessionId: string,
  helpful: boolean,
  details?: AnalysisRatingDetails,
): Promise<AnalysisRatingVote> {
  const path = `POST ${COACH_PATHS.sessionRating(sessionId)}` as const;
  const answer = await askCoach(token, path, { helpful, ...details });
  return v.parse((await sessionSchemas()).analysisRatingResponseSchema, answer).rating;
}
