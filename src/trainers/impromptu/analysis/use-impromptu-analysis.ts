import type { AudioFeatures } from "../../../api/schemas/speech-metrics";
import type { CoachAttemptPoll } from "../../../voice/use-coach-attempt-poll";
import type { ImpromptuAnalysisAction, ImpromptuAnalysisState } from "./state";
import type { ImpromptuTakePayload } from "./take";

/** What the waiting panel tells of the take. */
export interface ImpromptuWait {
  durationSec: number | null;
  features: AudioFeatures | null;
  /** The first words that were understood. */
  firstHeard: string | null;
  wordsPerMinute: number | null;
  startedAt: number | null;
}

export interface ImpromptuAnalysis
  extends Pick<CoachAttemptPoll, "deferred" | "connectionLost" | "checking" | "check"> {
  state: ImpromptuAnalysisState;
  /** The take that waits for the network. */
  savedOffline: string | null;
  wait: ImpromptuWait;
  dispatch(action: ImpromptuAnalysisAction): void;
  send(payload: ImpromptuTakePayload): void;
  /** Sends the last take again, or opens the last opened session again. */
  retry(): void;
  canRetry: boolean;
  /** Forgets the take. */
  reset(): void;
  /** Shows the analysis of an earlier take. */
  openSession(sessionId: string): void;
  openedTitle: string | null;
}

/** `onSettled` is called when the server has decided about a take, and may have counted it. */
export function useImpromptuAnalysis(
  _accessToken: string,
  _onSettled: () => void,
): ImpromptuAnalysis {
  throw new Error("On its way");
}
