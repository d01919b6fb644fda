/** A take that was sent and whose analysis is awaited, also across a reload. */
export interface CoachAttempt {
  /** "legacy:" and the session's id for a take that older versions left behind. */
  clientSessionId: string;
  /** The server's session, once known. */
  sessionId?: string;
  scenarioId: string;
  /** Wall clock, in milliseconds. */
  startedAt: number;
  mode: "voice" | "text";
  /** The first take's session when this is a second attempt. */
  firstSessionId?: string;
  repeatOfSessionId?: string;
}

export type AnalysisWaitStage = "uploading" | "queued" | "transcribing" | "analyzing" | "unknown";

export interface AttemptMonitorState {
  attempt: CoachAttempt | null;
  stage: AnalysisWaitStage;
  elapsedMs: number;
  /** Why the wait goes on in the background: it took too long, or nobody answers. */
  deferred: "timeout" | "network" | null;
  connectionLost: boolean;
  /** True while the server is being asked. */
  checking: boolean;
  /** The first words that were understood. */
  firstHeard: string | null;
  wordsPerMinute: number | null;
}

export const EMPTY_ATTEMPT_STATE: AttemptMonitorState = {
  attempt: null,
  stage: "uploading",
  elapsedMs: 0,
  deferred: null,
  connectionLost: false,
  checking: false,
  firstHeard: null,
  wordsPerMinute: null,
};
