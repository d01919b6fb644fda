import * as v from "valibot";
import { fetchCoachSessionByClient } from "../../api/coach/coach";
import { COACH_PATHS } from "../../api/coach/coach-paths";
import {
  type AnalysisResponse,
  coachAnalyzeResponseSchema,
  coachQueuedAnalyzeResponseSchema,
  type QueuedAnalyzeResponse,
} from "../../api/schemas/coach-analysis";
import { type CoachTiming, coachRequest } from "../../core/api/coach-request";
import { ApiRequestError, isApiError, isRefusal } from "../../core/api/errors";
import { clamp } from "../../core/util/clamp";
import type { AnalyzeRequest } from "./analyze-request";

export const queuedTakeNotice = (mode: AnalyzeRequest["mode"]) =>
  `${mode === "text" ? "Текст" : "Запись"} ожидает обработки. Результат можно проверить здесь или в истории сохранённых тренировок.`;

const MAX_VOICE_BODY_CHARS = 3_800_000;
const VOICE_TIMEOUT_MS = 100_000;
const TEXT_TIMEOUT_MS = 60_000;

/** What a result shows. A full answer has it, and so has a session that was read later. */
export type AnalyzedTake = Pick<AnalysisResponse, "sessionId" | "transcript" | "analysis">;

interface AnalyzeOptions {
  signal?: AbortSignal;
}

/**
 * Sends a take to the coach. It is never sent again from here: whoever does that keeps the take's
 * `clientSessionId`, by which the coach knows it.
 */
export async function analyzeSpeech(
  accessToken: string,
  request: AnalyzeRequest,
  { signal }: AnalyzeOptions = {},
): Promise<QueuedAnalyzeResponse | AnalysisResponse> {
  const isVoice = request.mode === "voice";
  const body = JSON.stringify(request);
  if (isVoice && body.length > MAX_VOICE_BODY_CHARS) {
    throw new ApiRequestError(413, "Voice payload too large", "AUDIO_TOO_LARGE");
  }

  const timing: CoachTiming = {};
  const response = await coachRequest(
    COACH_PATHS.analyze,
    { method: "POST", body, signal },
    accessToken,
    isVoice ? VOICE_TIMEOUT_MS : TEXT_TIMEOUT_MS,
    timing,
  );
  const answer: unknown = await response.json();

  const isTimed =
    response.status === 200 && response.headers.get("x-sanvel-analysis-timed") === "1";
  if (isVoice && isTimed && timing.sentAt !== undefined) {
    void reportClientTiming(accessToken, answer, performance.now() - timing.sentAt);
  }

  const queued = v.safeParse(coachQueuedAnalyzeResponseSchema, answer);
  if (queued.success) return queued.output;
  const full = v.safeParse(coachAnalyzeResponseSchema, answer);
  if (full.success) return full.output;
  throw new ApiRequestError(503, "Coach analysis shape mismatch", "COACH_TEMPORARILY_UNAVAILABLE");
}

/**
 * For takes that may be sent twice: when the coach knows this one already, its session says what
 * became of it. "Known" is thrown only if that leads to no analysis, not if the coach couldn't be asked.
 */
export async function analyzeTake(
  accessToken: string,
  request: AnalyzeRequest,
  options?: AnalyzeOptions,
): Promise<QueuedAnalyzeResponse | AnalyzedTake> {
  try {
    return await analyzeSpeech(accessToken, request, options);
  } catch (error) {
    if (!isKnownTake(error) || !request.clientSessionId) throw error;
    const known = await readKnownTake(accessToken, request);
    if (!known) throw error;
    return known;
  }
}

/** The coach has this take already: nothing is lost, and nothing needs to be sent again. */
export const isKnownTake = (error: unknown) =>
  isApiError(error, { status: 409, code: "COACH_SESSION_ALREADY_EXISTS" });

/** What became of a take that the coach may have. Null when it hasn't, or can't be asked. */
export const findKnownTake = (accessToken: string, request: AnalyzeRequest) =>
  readKnownTake(accessToken, request).catch(() => null);

async function readKnownTake(
  accessToken: string,
  { clientSessionId, scenarioId }: AnalyzeRequest,
): Promise<QueuedAnalyzeResponse | AnalyzedTake | null> {
  const { session } = await fetchCoachSessionByClient(accessToken, clientSessionId).catch(
    (error: unknown) => {
      if (isRefusal(error) || v.isValiError(error)) return { session: null };
      throw error;
    },
  );
  if (session?.scenarioId !== scenarioId) return null;
  const { status, sessionId, transcript, analysis } = session;
  if (status === "succeeded" && analysis) return { sessionId, transcript, analysis };
  return status === "queued" || status === "running" ? { status: "queued", sessionId } : null;
}

export const isQueuedAnalyzeResult = (
  answer: QueuedAnalyzeResponse | AnalyzedTake,
): answer is QueuedAnalyzeResponse => "status" in answer && answer.status === "queued";

/** Tells the coach how long people really waited. Nobody waits for this, and it may fail. */
async function reportClientTiming(
  accessToken: string,
  answer: unknown,
  elapsedMs: number,
): Promise<void> {
  const sessionId = (answer as { sessionId?: unknown } | null)?.sessionId;
  if (typeof sessionId !== "string" || !Number.isFinite(elapsedMs)) return;
  const clientMs = clamp(Math.round(elapsedMs), 0, 600_000);
  const init = { method: "POST", body: JSON.stringify({ clientMs }) };
  await coachRequest(COACH_PATHS.sessionClientTiming(sessionId), init, accessToken, 5_000).catch(
    () => {},
  );
}
