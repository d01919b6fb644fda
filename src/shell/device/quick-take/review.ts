import { SITUATION_TITLES } from "../../../api/trainers/situation-titles";
import { clamp } from "../../../core/util/clamp";
import { findTextCoachScenario, scenarioTargetOutcome } from "../../../trainers/coach/scenarios";
import type { AnalyzeRequest } from "../../../voice/send/analyze-request";
import type { TakeOutcome } from "../../../voice/send/send-take";
import type { TakeFailure } from "../../../voice/send/take-failure";
import type { CapturedQuickTake } from "./capture";
import { ANALYSED_MAX_SEC, ANALYSED_MIN_SEC } from "./quick-take-copy";

/* A take of the phone's button on its way to the coach, who hears it as the opening of a speech. */

const SCENARIO_ID = "presentation-opening";
/** Recorders stop a moment late. */
const TOLERANCE_SEC = 1;

export function takeDurationClass(seconds: number): "short" | "ok" | "long" {
  if (seconds < ANALYSED_MIN_SEC) return "short";
  return seconds > ANALYSED_MAX_SEC + TOLERANCE_SEC ? "long" : "ok";
}

function buildQuickTakeRequest(take: {
  audioBase64: string;
  durationSec: number;
  clientSessionId: string;
}): AnalyzeRequest {
  const title = SITUATION_TITLES[SCENARIO_ID];
  const { prompt = title, outcome = "" } = findTextCoachScenario(SCENARIO_ID) ?? {};
  return {
    mode: "voice",
    scenarioId: SCENARIO_ID,
    scenarioTitle: title,
    scenarioPrompt: prompt,
    targetOutcome: scenarioTargetOutcome({ outcome, prompt, title }),
    audioBase64: take.audioBase64,
    audioFormat: "m4a",
    audioDurationSec: clamp(Math.round(take.durationSec * 10) / 10, 1, ANALYSED_MAX_SEC),
    saveToHistory: true,
    consentVersion: "voice-ai-v1",
    clientSessionId: take.clientSessionId,
    training: {},
  };
}

export type QuickTakeOutcome =
  /** The shell still has it. */
  | { kind: "kept"; why: "too_short" | "too_long" | "offline" | "declined" | "limit" }
  | { kind: "gone" }
  | { kind: "sent"; sessionId: string }
  | UnsentOutcome;

/** The shell has handed it over, and the coach hasn't got it. */
export interface UnsentOutcome {
  kind: "unsent";
  /** Null for a recording that turned out too short or too long. */
  request: AnalyzeRequest | null;
  retryable: boolean;
  /** The analyses are used up. */
  blocked: boolean;
  /** No answer came. */
  offline: boolean;
  /** Whether it lies on the device now, and is sent by itself later. */
  kept: Promise<boolean>;
}

export interface SendServices {
  send(request: AnalyzeRequest): Promise<TakeOutcome>;
  /** The coach's id of a take that it has already. */
  lookUp(clientSessionId: string): Promise<string | null>;
}

export interface ReviewServices extends SendServices {
  isOnline(): boolean;
  consent(): Promise<boolean>;
  quota(): Promise<"open" | "blocked" | "unknown">;
  read(): Promise<CapturedQuickTake | null>;
  toBase64(recording: Blob): Promise<string>;
  newId(): string;
}

const unsent = (outcome: Partial<UnsentOutcome>): UnsentOutcome => ({
  kind: "unsent",
  request: null,
  retryable: false,
  blocked: false,
  offline: false,
  kept: Promise.resolve(false),
  ...outcome,
});

/** All that could be in the way is asked first: the shell hands a recording over only once. */
export async function reviewQuickTake(
  services: ReviewServices,
  durationSec: number,
): Promise<QuickTakeOutcome> {
  const length = takeDurationClass(durationSec);
  if (length !== "ok") return { kind: "kept", why: length === "short" ? "too_short" : "too_long" };
  if (!services.isOnline()) return { kind: "kept", why: "offline" };
  if (!(await services.consent())) return { kind: "kept", why: "declined" };
  const quota = await services.quota();
  if (quota !== "open") return { kind: "kept", why: quota === "blocked" ? "limit" : "offline" };

  const take = await services.read();
  if (!take) return { kind: "gone" };
  if (takeDurationClass(take.durationSec) !== "ok") return unsent({});
  const request = buildQuickTakeRequest({
    audioBase64: await services.toBase64(take.blob),
    durationSec: take.durationSec,
    clientSessionId: services.newId(),
  });
  return sendQuickTakeRequest(services, request);
}

const WORTH_ANOTHER_TRY: TakeFailure[] = [
  "no_answer",
  "server_trouble",
  "coach_failed",
  "declined",
  "exists",
];

/** Also for another try: the take keeps its id, by which the coach knows it. */
export async function sendQuickTakeRequest(
  services: SendServices,
  request: AnalyzeRequest,
): Promise<QuickTakeOutcome> {
  const outcome = await services.send(request);
  if (outcome.kind === "queued") return { kind: "sent", sessionId: outcome.sessionId };
  if (outcome.kind === "ready") return { kind: "sent", sessionId: outcome.answer.sessionId };

  const { failure } = outcome;
  if (failure === "exists") {
    const sessionId = await services.lookUp(request.clientSessionId).catch(() => null);
    if (sessionId) return { kind: "sent", sessionId };
  }
  return unsent({
    request,
    retryable: WORTH_ANOTHER_TRY.includes(failure),
    blocked: failure === "limit",
    offline: failure === "no_answer",
    kept: outcome.kept,
  });
}
