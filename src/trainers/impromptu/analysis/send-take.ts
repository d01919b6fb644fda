import { isAiConsentDeclined } from "../../../core/api/errors";
import { holdSession } from "../../../core/session/hold-session";
import { readAudioBase64 } from "../../../voice/mic/audio";
import { isOfflineUploadFailure, queueOfflineTake } from "../../../voice/offline/offline-takes";
import type { CoachAttempt } from "../../../voice/poll/coach-attempt";
import { isQueuedAnalyzeResult } from "../../../voice/send/analyze";
import { analyzeRecording } from "../../../voice/send/analyze-recording";
import type { VoiceAnalyzeRequest } from "../../../voice/send/analyze-request";
import { classifyImpromptuError, type ImpromptuErrorKind, toImpromptuResult } from "./outcome";
import { buildImpromptuRequest } from "./request";
import type { ImpromptuResult } from "./state";
import type { ImpromptuTakePayload } from "./take";

export type SendOutcome =
  | { kind: "queued"; sessionId: string }
  | { kind: "ready"; result: ImpromptuResult }
  /** The person doesn't allow the analysis. */
  | { kind: "declined" }
  /** `parked` tells whether the take now waits on the device for a better connection. */
  | { kind: "network"; parked: Promise<boolean> }
  | Exclude<ImpromptuErrorKind, { kind: "network" }>;

/**
 * Sends a take, and keeps it on the device when the connection broke. It does so to the end, whatever
 * the screen shows by then: the speaker was promised an analysis. Null when the account has left.
 */
export async function sendTake(
  accessToken: string,
  take: ImpromptuTakePayload,
  attempt: CoachAttempt,
): Promise<SendOutcome | null> {
  const sameSession = holdSession(accessToken);
  let request: VoiceAnalyzeRequest | null = null;
  try {
    request = buildImpromptuRequest(take, await readAudioBase64(take.blob));
    const answer = sameSession(await analyzeRecording(accessToken, request, attempt));
    if (isQueuedAnalyzeResult(answer)) return { kind: "queued", sessionId: answer.sessionId };
    const result = toImpromptuResult(answer, Date.now() - attempt.startedAt);
    return { kind: "ready", result };
  } catch (error) {
    if (sameSession.isOver(error)) return null;
    if (isAiConsentDeclined(error)) return { kind: "declined" };
    const outcome = classifyImpromptuError(error);
    if (outcome.kind !== "network") return outcome;
    const parked =
      request && isOfflineUploadFailure(error)
        ? queueOfflineTake(accessToken, request, attempt)
        : Promise.resolve("unavailable");
    return {
      kind: "network",
      parked: parked.then((result) => result === "saved" || result === "duplicate"),
    };
  }
}
