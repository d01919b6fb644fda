import * as v from "valibot";
import { ApiRequestError, isAiConsentDeclined, isApiError, isHeldUp } from "../../core/api/errors";
import { isKnownTake } from "./analyze";

interface FailureRule {
  /** The copy on the device of a take that is sent for the first time. */
  fresh: "kept" | "dropped";
  /** A take that was parked before, whoever sends it now: its speaker was told that it is safe. */
  parked: "kept" | "dropped" | "sent";
  /** The next parked take would fare no better. */
  stopsFlush: boolean;
  /** What the attempt monitor is told. "interrupted": the take may have arrived, so it polls on. */
  monitor: "interrupted" | "check" | "finish" | "pause";
}

const rule = (
  fresh: FailureRule["fresh"],
  parked: FailureRule["parked"],
  monitor: FailureRule["monitor"],
  { stopsFlush = false } = {},
): FailureRule => ({ fresh, parked, monitor, stopsFlush });

/** What every answer but a success does to a take. Nobody else decides that a recording goes. */
export const TAKE_FAILURES = {
  /** No network, a server that stayed silent, or somebody else who answered in its place. */
  no_answer: rule("kept", "kept", "interrupted", { stopsFlush: true }),
  /** 408 or 5xx, before anybody looked at the recording. */
  server_trouble: rule("kept", "kept", "interrupted"),
  /** 401: the take is sent after the next sign-in, and until then nobody can ask about it. */
  signed_out: rule("kept", "kept", "pause", { stopsFlush: true }),
  /** The coach tried, and gave up. */
  coach_failed: rule("dropped", "kept", "finish"),
  /** 429, with or without a spent counter. */
  limit: rule("dropped", "kept", "finish"),
  /** The person doesn't allow the analysis. */
  declined: rule("dropped", "kept", "finish", { stopsFlush: true }),
  /** The coach has the take already, and says later what became of it. */
  exists: rule("dropped", "sent", "check"),
  /** Any other no: too short, not heard, too large. */
  refused: rule("dropped", "dropped", "finish"),
  /** The recording could not be read, so nothing was sent. */
  unreadable: rule("dropped", "kept", "finish"),
};

export type TakeFailure = keyof typeof TAKE_FAILURES;
export type MonitorStep = FailureRule["monitor"];

/** Nobody has refused the take, so people may be told that it waits for a better connection. */
export const isOfflineUploadFailure = (error: unknown): boolean =>
  error instanceof ApiRequestError
    ? error.code === "COACH_TIMEOUT" || isHeldUp(error)
    : !v.isValiError(error);

/** There was no speech in the recording: the same one again would fare no better. */
export const isNotHeard = (error: unknown) => isApiError(error, { code: "COACH_SPEECH_NOT_HEARD" });

/** Sorts what a request threw; `TAKE_FAILURES` says what follows from it. */
export function takeFailureOf(error: unknown): TakeFailure {
  if (isAiConsentDeclined(error)) return "declined";
  if (isOfflineUploadFailure(error)) return "no_answer";
  if (isKnownTake(error)) return "exists";
  const { status = 0, code } = error instanceof ApiRequestError ? error : {};
  if (status === 401) return "signed_out";
  if (status === 429) return "limit";
  if (status < 500 && status !== 408) return "refused";
  return code === "COACH_TEMPORARILY_UNAVAILABLE" ? "coach_failed" : "server_trouble";
}
