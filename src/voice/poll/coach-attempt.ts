import * as v from "valibot";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import { subjectKey } from "../../core/token-subject";

const attemptSchema = v.object({
  /** "legacy:" and the session's id for a take that older versions left behind. */
  clientSessionId: v.pipe(v.string(), v.minLength(1)),
  /** The server's session, once known. */
  sessionId: v.optional(v.string()),
  scenarioId: v.string(),
  /** When it was sent: the wall clock, in milliseconds. */
  startedAt: v.pipe(v.number(), v.finite(), v.gtValue(0)),
  /** When it was made, if it had to wait on the device before it could be sent. */
  madeAt: v.optional(v.pipe(v.number(), v.finite())),
  mode: v.picklist(["voice", "text"]),
  /** The first take's session when this is a second attempt. */
  firstSessionId: v.optional(v.string()),
  repeatOfSessionId: v.optional(v.string()),
  /** False when its speaker keeps the training out of the history. */
  saveToHistory: v.optional(v.boolean()),
});

/** A take that was sent and whose analysis is awaited, also across a reload. */
export type CoachAttempt = v.InferOutput<typeof attemptSchema>;

const keyOf = (accessToken: string | null | undefined, scenarioId: string) => {
  const key = subjectKey("sanvel.coach.attempt.v1", accessToken);
  return key && `${key}:${scenarioId}`;
};

export function readCoachAttempt(
  accessToken: string | null | undefined,
  scenarioId: string,
): CoachAttempt | null {
  const stored = readStoredJson(
    keyOf(accessToken, scenarioId),
    v.parser(v.nullable(attemptSchema)),
  );
  return stored?.scenarioId === scenarioId ? stored : null;
}

/** Null removes it. */
export function writeCoachAttempt(
  accessToken: string | null | undefined,
  attempt: CoachAttempt | null,
  scenarioId: string,
): void {
  writeStoredJson(keyOf(accessToken, scenarioId), attempt);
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
