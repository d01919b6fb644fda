import type { QueuedAnalyzeResponse } from "../../api/schemas/coach-analysis";
import { ApiRequestError, isAiConsentDeclined } from "../../core/api/errors";
import { tellTakeQueued } from "../offline/offline-take-list";
import {
  dropQueuedTake,
  holdTake,
  isOfflineUploadFailure,
  keepTake,
} from "../offline/offline-takes";
import type { CoachAttempt } from "../poll/coach-attempt";
import { type AnalyzedTake, analyzeSpeech, findKnownTake, isKnownTake } from "./analyze";
import type { VoiceAnalyzeRequest } from "./analyze-request";

/**
 * Sends what nobody can say again. The recording lies on the device until the coach has decided about
 * it: should the page be closed meanwhile, or the sign-in run out, it is sent later, and `recovery`
 * follows it then.
 */
export async function analyzeRecording(
  accessToken: string,
  request: VoiceAnalyzeRequest,
  recovery: CoachAttempt,
): Promise<QueuedAnalyzeResponse | AnalyzedTake> {
  const { clientSessionId } = request;
  // Not awaited: a device that can't keep it, or takes its time, must not hold up the sending.
  const kept = keepTake(accessToken, request, recovery);
  let isDecided = true;
  try {
    return await holdTake(clientSessionId, () => analyzeOrFind(accessToken, request));
  } catch (error) {
    isDecided = !isUndecided(error);
    throw error;
  } finally {
    kept
      .then(() => (isDecided ? dropQueuedTake(accessToken, clientSessionId) : tellTakeQueued()))
      .catch(() => {});
  }
}

/** Often only the answer was lost. The recording is there then, and need not be sent again. */
async function analyzeOrFind(accessToken: string, request: VoiceAnalyzeRequest) {
  try {
    return await analyzeSpeech(accessToken, request);
  } catch (error) {
    const mayBeThere = isKnownTake(error) || isOfflineUploadFailure(error);
    const known = mayBeThere ? await findKnownTake(accessToken, request) : null;
    if (!known) throw error;
    return known;
  }
}

/** It broke off on the way, or before anybody looked at the recording. */
function isUndecided(error: unknown): boolean {
  if (isAiConsentDeclined(error)) return false;
  if (!(error instanceof ApiRequestError)) return isOfflineUploadFailure(error);
  const { status, code } = error;
  const isFromCoach = code === "COACH_TEMPORARILY_UNAVAILABLE";
  return status === 401 || status === 408 || (status >= 500 && !isFromCoach);
}
