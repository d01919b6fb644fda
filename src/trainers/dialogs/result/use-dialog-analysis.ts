/*
 * Turns one request for an analysis into what a view can show: waiting, declined, failed or there.
 * The request is tied to the token and run id.
 */
import type { DialogAnalysis } from "../../../api/schemas/dialogs";
import { isAiConsentDeclined } from "../../../core/api/errors";
import { useAnswer } from "../../../core/session/use-answer";
import { requestDialogAnalysis } from "../dialogs-api";
import { sendUntilAnswered } from "../model/conversation";
import { type DialogErrorKind, dialogsErrorKind } from "../model/failures";

export interface DialogAnalysisState {
  analysis: DialogAnalysis | null;
  error: DialogErrorKind | null;
  /** The person didn't allow the talk to be sent to AI. */
  declined: boolean;
  /**
   * Present in each state, so a view can offer it without a check.
   */
  retry: () => void;
}

/** Asks until the analysis is there. */
export function useDialogAnalysis(token: string, runId: string): DialogAnalysisState {
  const [answer, retry] = useAnswer(token, runId, () =>
    sendUntilAnswered({ send: () => requestDialogAnalysis(token, runId) }),
  );
  // As it stands this means loading; the other states change exactly one field of it.
  const nothing = { analysis: null, error: null, declined: false, retry };
  if (answer.stage === "loading") return nothing;
  if (answer.stage === "failed") {
    // A refusal leaves error null, so it isn't also shown as a failure.
    return isAiConsentDeclined(answer.error)
      ? { ...nothing, declined: true }
      : { ...nothing, error: dialogsErrorKind(answer.error) };
  }
  // The data may be the word "slow" instead of an analysis; it is passed on as an error that
  // allows another try.
  return answer.data === "slow"
    ? { ...nothing, error: "failed_retryable" }
    : { ...nothing, analysis: answer.data };
}
