import type { AnalysisResponse } from "../../api/schemas/coach-analysis";
import { pauseOrOnline } from "../../core/util/pause";
import { tellTakeQueued } from "../offline/offline-take-list";
import {
  dropQueuedTake,
  holdTake,
  keepTake,
  type OfflineEnqueueResult,
  queueOfflineTake,
} from "../offline/offline-takes";
import type { CoachAttempt } from "../poll/coach-attempt";
import { type AnalyzedTake, analyzeSpeech, findKnownTake, isQueuedAnalyzeResult } from "./analyze";
import type { AnalyzeRequest } from "./analyze-request";
import { TAKE_FAILURES, type TakeFailure, takeFailureOf } from "./take-failure";

export interface OutgoingTake {
  /** What follows the take, now or after it was parked. */
  attempt: CoachAttempt;
  /** Reads the recording, if there is one. When this fails the take is "unreadable". */
  request(): AnalyzeRequest | Promise<AnalyzeRequest>;
  /** False: the recording is never put on the device. Written takes never are. */
  parks?: boolean;
  /** It waited on the phone before, and its speaker was told so: the rules of a parked take hold. */
  hasWaited?: boolean;
  /** Pauses after which a take that got no answer is sent again. */
  retryDelaysMs?: readonly number[];
}

export type TakeOutcome =
  | { kind: "queued"; sessionId: string }
  /** A take whose session was looked up has no `usage`. */
  | { kind: "ready"; answer: AnalyzedTake & Partial<AnalysisResponse> }
  | FailedTake;

export interface FailedTake {
  kind: "failed";
  failure: TakeFailure;
  error: unknown;
  /** True: it waits on the device, and is sent from there later. */
  kept: Promise<boolean>;
  /** True: it waits there for the line, or for the sign-in. Only then say `savedTakeNotice`. */
  saved: Promise<boolean>;
}

interface Watcher {
  /** The recording lies on the device. */
  onKept?(): void;
  /** False ends the retries; the take is parked all the same. */
  isAwaited?(): boolean;
}

const MIN_AUDIO_CHARS = 16;

const isOnDevice = (result: OfflineEnqueueResult) => result === "saved" || result === "duplicate";

/**
 * Sends what nobody can say again, to the end, whatever the screen shows by then. A recording lies on
 * the device from before it leaves until `TAKE_FAILURES` or a success lets it go: should the page be
 * closed meanwhile, it is sent later. Screens use `useTakeSender`.
 */
export async function sendTake(
  accessToken: string,
  take: OutgoingTake,
  watcher: Watcher = {},
): Promise<TakeOutcome> {
  let request: AnalyzeRequest;
  try {
    request = await take.request();
    const isEmpty = request.mode === "voice" && request.audioBase64.length < MIN_AUDIO_CHARS;
    if (isEmpty) throw new Error("EMPTY_RECORDING");
  } catch (error) {
    const kept = Promise.resolve(false);
    return { kind: "failed", failure: "unreadable", error, kept, saved: kept };
  }

  const { clientSessionId } = request;
  // Not awaited: a device that can't keep it, or takes its time, must not hold up the sending.
  const keeping =
    request.mode === "voice" && take.parks !== false
      ? keepTake(accessToken, request, take.attempt)
      : null;
  void keeping?.then((result) => isOnDevice(result) && watcher.onKept?.());

  /** Whether the recording is on the device afterwards. */
  async function settle(failure: TakeFailure | null): Promise<boolean> {
    if (!keeping) return false;
    const result = await keeping;
    const wasPromised = take.hasWaited || result === "duplicate";
    const fate = failure && TAKE_FAILURES[failure][wasPromised ? "parked" : "fresh"];
    if (fate !== "kept") {
      await dropQueuedTake(accessToken, clientSessionId).catch(() => {});
      return false;
    }
    // There may be room by now.
    if (!isOnDevice(result)) {
      return isOnDevice(await queueOfflineTake(accessToken, request, take.attempt));
    }
    tellTakeQueued();
    return true;
  }

  try {
    const answer = await holdTake(clientSessionId, () =>
      analyzeWithRetries(accessToken, request, take.retryDelaysMs ?? [], watcher),
    );
    void settle(null);
    return isQueuedAnalyzeResult(answer)
      ? { kind: "queued", sessionId: answer.sessionId }
      : { kind: "ready", answer };
  } catch (error) {
    const failure = takeFailureOf(error);
    const kept = settle(failure);
    const isNobodysNo = failure === "no_answer" || failure === "signed_out";
    const saved = kept.then((isKept) => isKept && isNobodysNo);
    return { kind: "failed", failure, error, kept, saved };
  }
}

async function analyzeWithRetries(
  accessToken: string,
  request: AnalyzeRequest,
  delaysMs: readonly number[],
  { isAwaited = () => true }: Watcher,
) {
  for (const delayMs of delaysMs) {
    try {
      return await analyzeOrFind(accessToken, request);
    } catch (error) {
      if (takeFailureOf(error) !== "no_answer") throw error;
      await pauseOrOnline(delayMs);
      if (!isAwaited()) throw error;
    }
  }
  return analyzeOrFind(accessToken, request);
}

/** Often only the answer was lost. The take is there then, and need not be sent again. */
async function analyzeOrFind(accessToken: string, request: AnalyzeRequest) {
  try {
    return await analyzeSpeech(accessToken, request);
  } catch (error) {
    const failure = takeFailureOf(error);
    const mayBeThere = failure === "exists" || failure === "no_answer";
    const known = mayBeThere ? await findKnownTake(accessToken, request) : null;
    if (!known) throw error;
    return known;
  }
}
