import type { CoachAnalysis } from "../../../api/schemas/coach-analysis";
import type { AnalysisWaitStage } from "../../../voice/poll/coach-attempt";
import type { GateKind } from "../../framework/quota";

/** Where a take stands. */
type ImpromptuAnalysisStatus =
  | "idle"
  /** The microphone is checked before the take. */
  | "checking_mic"
  | "too_short"
  | "uploading"
  /** The server has it; `stage` tells how far it is. */
  | "queued"
  | "ready"
  | "failed"
  /** A limit is reached. */
  | "blocked"
  /** The server analyses no impromptu speeches at present. */
  | "unavailable";

export type ImpromptuFailure =
  /** It broke off on the way, and the take can be sent again. */
  | "network"
  | "final"
  /** Silence, which would fare no better if it were sent again. */
  | "not_heard"
  /** The answer has had its two analyses. */
  | "cycle_closed"
  /** A take of an earlier visit that never reached the server. */
  | "lost";

export interface ImpromptuResult {
  sessionId: string;
  /** Empty when it was not kept. */
  transcript: string;
  analysis: CoachAnalysis;
  /** From sending to the analysis, for a take of this screen. */
  analysisMs?: number;
}

export interface ImpromptuAnalysisState {
  status: ImpromptuAnalysisStatus;
  micCheck: "listening" | "silent" | null;
  /** The take that is followed; "legacy:" and the session's id for one that was only opened. */
  clientSessionId: string | null;
  sessionId: string | null;
  /** The first attempt's session when this is a second one. */
  firstSessionId: string | null;
  stage: AnalysisWaitStage;
  failure: ImpromptuFailure | null;
  blocked: GateKind | null;
  result: ImpromptuResult | null;
}

/** Which take an action is about. Of another take than the one that is followed it changes nothing. */
interface OfTake {
  clientSessionId: string;
}

export type ImpromptuAnalysisAction =
  | { type: "check_mic" | "mic_silent" | "mic_ready" | "too_short" | "unavailable" | "reset" }
  | { type: "blocked"; kind: GateKind }
  | ({ type: "upload"; firstSessionId?: string | null } & OfTake)
  | ({ type: "recover"; sessionId?: string | null; firstSessionId?: string | null } & OfTake)
  | ({ type: "queued"; sessionId: string } & OfTake)
  | ({ type: "progress"; stage: AnalysisWaitStage } & OfTake)
  | ({ type: "ready"; result: ImpromptuResult } & OfTake)
  | ({ type: "network_error" | "failed" | "not_heard" | "cycle_closed" | "lost" } & OfTake);

export const IDLE_ANALYSIS: ImpromptuAnalysisState = {
  status: "idle",
  micCheck: null,
  clientSessionId: null,
  sessionId: null,
  firstSessionId: null,
  stage: "uploading",
  failure: null,
  blocked: null,
  result: null,
};

/** An action that doesn't apply now gives the same state back. */
export function impromptuAnalysisReducer(
  state: ImpromptuAnalysisState,
  action: ImpromptuAnalysisAction,
): ImpromptuAnalysisState {
  const { status } = state;
  switch (action.type) {
    case "check_mic":
      return { ...IDLE_ANALYSIS, status: "checking_mic", micCheck: "listening" };
    case "mic_silent":
      return status === "checking_mic" ? { ...state, micCheck: "silent" } : state;
    case "mic_ready":
      return status === "checking_mic" ? IDLE_ANALYSIS : state;
    case "too_short":
      return { ...state, status: "too_short", micCheck: null, failure: null };
    case "blocked":
      return { ...state, status: "blocked", blocked: action.kind };
    case "unavailable":
      return { ...state, status: "unavailable" };
    case "reset":
      return IDLE_ANALYSIS;
    case "upload":
    case "recover":
      return {
        ...IDLE_ANALYSIS,
        ...(action.type === "upload"
          ? { status: "uploading" }
          : { status: "queued", stage: "queued", sessionId: action.sessionId ?? null }),
        clientSessionId: action.clientSessionId,
        firstSessionId: action.firstSessionId ?? null,
      };
    default:
      return action.clientSessionId === state.clientSessionId ? followed(state, action) : state;
  }
}

type TakeAction = Exclude<Extract<ImpromptuAnalysisAction, OfTake>, { type: "upload" | "recover" }>;

function followed(state: ImpromptuAnalysisState, action: TakeAction): ImpromptuAnalysisState {
  const { status, stage } = state;
  const isOnItsWay = status === "uploading" || status === "queued";
  switch (action.type) {
    case "queued":
      return {
        ...state,
        status: "queued",
        sessionId: action.sessionId,
        stage: stage === "uploading" ? "queued" : stage,
        failure: null,
      };
    case "progress":
      // The server has the take after all, whatever became of the answer.
      if (!isOnItsWay && !(status === "failed" && state.failure === "network")) return state;
      return {
        ...state,
        status: action.stage === "uploading" ? status : "queued",
        stage: action.stage,
        failure: null,
      };
    case "ready": {
      const { result } = action;
      const { sessionId } = result;
      return { ...state, status: "ready", sessionId, result, failure: null, blocked: null };
    }
    case "network_error":
      return isOnItsWay ? { ...state, status: "failed", failure: "network" } : state;
    case "failed":
      return { ...state, status: "failed", failure: "final" };
    case "cycle_closed":
      return { ...state, status: "failed", failure: "cycle_closed", firstSessionId: null };
    case "not_heard":
    case "lost":
      return { ...state, status: "failed", failure: action.type };
  }
}
