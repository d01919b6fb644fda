import type { CoachSession } from "../../../api/schemas/coach-session";
import { IMPROMPTU_SCENARIO_ID } from "../../../api/trainers/trainer-constants";
import { ApiRequestError } from "../../../core/api/errors";
import type { AnalyzedTake } from "../../../voice/send/analyze";
import { TAKE_FAILURES, takeFailureOf } from "../../../voice/send/take-failure";
import { type GateKind, gateKindFromError } from "../../framework/quota";
import type { ImpromptuResult } from "./state";

/* What came of a take: from the error that ended its sending, or from its session on the server. */

type OfKind<Kind extends string> = Kind extends string ? { kind: Kind } : never;

export type ImpromptuErrorKind =
  | { kind: "blocked"; gate: GateKind }
  /** "exists": the server has the take already, and says later what became of it. */
  | OfKind<
      "network" | "disabled" | "too_short" | "not_heard" | "cycle_closed" | "exists" | "final"
    >;

const KINDS: Partial<Record<string, "disabled" | "too_short" | "not_heard" | "cycle_closed">> = {
  "403 IMPROMPTU_AI_DISABLED": "disabled",
  "400 COACH_AUDIO_TOO_SHORT": "too_short",
  "422 COACH_SPEECH_NOT_HEARD": "not_heard",
  "409 COACH_TRAINING_COMPLETED": "cycle_closed",
};

export function classifyImpromptuError(error: unknown): ImpromptuErrorKind {
  const gate = gateKindFromError(error);
  if (gate) return { kind: "blocked", gate };
  if (!(error instanceof ApiRequestError)) return { kind: "network" };
  const known = KINDS[`${error.status} ${error.code}`];
  if (known) return { kind: known };
  const failure = takeFailureOf(error);
  if (failure === "exists") return { kind: "exists" };
  const isOver = TAKE_FAILURES[failure].monitor === "finish";
  return { kind: isOver ? "final" : "network" };
}

export const toImpromptuResult = (
  { sessionId, transcript, analysis }: AnalyzedTake,
  analysisMs: number | null = null,
): ImpromptuResult => ({
  sessionId,
  transcript: transcript ?? "",
  analysis,
  ...(analysisMs !== null && { analysisMs }),
});

/** What to show of a session that somebody opens: its result, or whether there is one to wait for. */
export function impromptuSessionOutcome(
  session: CoachSession | null,
): ImpromptuResult | "waiting" | "failed" {
  if (session?.scenarioId !== IMPROMPTU_SCENARIO_ID) return "failed";
  const { status, sessionId, transcript, analysis } = session;
  if (status === "failed" || status === "cancelled") return "failed";
  if (status !== "succeeded" || !analysis) return "waiting";
  return toImpromptuResult({ sessionId, transcript, analysis });
}
