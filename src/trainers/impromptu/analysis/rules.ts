import { IMPROMPTU_MIN_ANALYSIS_SEC } from "../../../api/trainers/trainer-constants";
import { clamp } from "../../../core/util/clamp";
import type { CoachAttempt } from "../../../voice/poll/coach-attempt";
import type { ImpromptuAnalysisAction, ImpromptuAnalysisState } from "./state";
import type { ImpromptuTakeOutcome } from "./take";

/** "soon" is what the settings say where nothing is analysed at present. */
export const impromptuAnalysisAvailability = ({
  isEnabled,
  canRecord,
  isRefused,
}: {
  isEnabled: boolean;
  canRecord: boolean;
  /** The server has said that it analyses none. */
  isRefused: boolean;
}): "available" | "soon" => (isEnabled && canRecord && !isRefused ? "available" : "soon");

/** Whether the next round is an analysed one. */
export function isImpromptuAnalysisOn({
  availability,
  isWanted,
  isChallenge,
  isSecondTake,
  isCounterSpent,
}: {
  availability: "available" | "soon";
  isWanted: boolean;
  /** A level challenge is judged by its analysis, whatever the settings and the counter say. */
  isChallenge: boolean;
  /** A second attempt costs nothing. */
  isSecondTake: boolean;
  isCounterSpent: boolean;
}): boolean {
  if (availability === "soon") return false;
  return isChallenge || (isWanted && (isSecondTake || !isCounterSpent));
}

/** How long somebody spoke: what was recorded, but no longer than the clock ran. */
export const impromptuTakeSeconds = (capturedSec: number | null, timerSec: number): number =>
  capturedSec !== null && Number.isFinite(capturedSec) ? clamp(capturedSec, 0, timerSec) : timerSec;

export function impromptuTakeOutcome(seconds: number, hasRecording: boolean): ImpromptuTakeOutcome {
  if (seconds < IMPROMPTU_MIN_ANALYSIS_SEC) return "too_short";
  return hasRecording ? "send" : "no_audio";
}

/**
 * What the news of a followed take changes. One of an earlier visit shows itself, unless this screen
 * is busy with a take of its own.
 */
export function restoredAttemptActions(
  state: ImpromptuAnalysisState,
  { clientSessionId, sessionId, firstSessionId }: CoachAttempt,
  isSending: boolean,
  action: ImpromptuAnalysisAction,
): ImpromptuAnalysisAction[] {
  if (state.clientSessionId === clientSessionId) return [action];
  if (state.status !== "idle" || isSending) return [];
  return [{ type: "recover", clientSessionId, sessionId, firstSessionId }, action];
}
