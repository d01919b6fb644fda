/*
 * Sends a text to the coach for a remark on its structure and turns whatever happens into a
 * `ReviewOutcome` that the review screen can show. `reviewStructure` builds the request and races
 * it against a time limit and the skip signal; it throws on failure. The caller passes what was
 * thrown to `failedReview`, which decides between the plain text, a notice and a failure with a
 * retry.
 */
import { nativeTextConsent } from "../../../api/coach/ai-consent";
import type { CoachAnalysis } from "../../../api/schemas/coach-analysis";
import { ApiRequestError, isAiConsentDeclined, isApiError } from "../../../core/api/errors";
import { hapticNotify } from "../../../core/bridge/haptics";
import { reportError } from "../../../core/telemetry/issues";
import { randomUuid } from "../../../core/util/random-uuid";
import { analyzeTake, isQueuedAnalyzeResult, queuedTakeNotice } from "../../../voice/send/analyze";
import type { TextAnalyzeRequest } from "../../../voice/send/analyze-request";

export const REVIEW_SCENARIO = "speech-structure-review";
const LIMIT_MS = 58_000;

/** With none of the three, the text is shown as it is. */
export interface ReviewOutcome {
  analysis?: CoachAnalysis;
  notice?: string;
  failure?: { refunded: boolean };
}

/**
 * Each call takes a new session id, so a retry is a request of its own and not the earlier one
 * repeated.
 */
const buildStructureReviewRequest = (text: string, situation: string): TextAnalyzeRequest => ({
  mode: "text",
  text,
  scenarioId: REVIEW_SCENARIO,
  scenarioTitle: situation,
  scenarioPrompt:
    "Разберите структуру устного выступления. В summary — 3–4 предложения: сильные стороны, слабые, конкретные правки. В strengths — что работает. В growthPoints — что улучшить и как. В improvedAnswer коротко напишите, в каком порядке выстроить части речи, без маркдауна.",
  targetOutcome: "Короткий разбор структуры и усиленный текст речи",
  saveToHistory: false,
  clientSessionId: randomUuid(),
  ...(nativeTextConsent() as Pick<TextAnalyzeRequest, "consentVersion">),
});

/** Fails, and calls the request off, when the time is up or the review is skipped. */
function withReviewTimeout<Answer>(
  run: (signal: AbortSignal) => Promise<Answer>,
  skipped: AbortSignal,
) {
  const request = new AbortController();
  // Declared outside the promise so that `finally` can clear it, whichever way the race ends.
  let timer: ReturnType<typeof setTimeout>;
  return new Promise<Answer>((resolve, reject) => {
    function giveUp(reason: string) {
      // Rejecting goes first: a promise settles once, so the reason given here holds, and the
      // abort error that may follow from the request changes nothing.
      reject(new Error(reason));
      request.abort();
    }
    timer = setTimeout(() => giveUp("SPEECH_REVIEW_TIMEOUT"), LIMIT_MS);
    // The listener hears only an abort that is still to come, so the signal must not be aborted
    // yet when it is handed over. `startReview` checks that just before the call.
    skipped.addEventListener("abort", () => giveUp("SPEECH_REVIEW_SKIPPED"));
    run(request.signal).then(resolve, reject);
  }).finally(() => clearTimeout(timer));
}

export async function reviewStructure(
  token: string,
  text: string,
  situation: string,
  skipped: AbortSignal,
): Promise<ReviewOutcome> {
  const request = buildStructureReviewRequest(text, situation);
  const answer = await withReviewTimeout(
    (signal) => analyzeTake(token, request, { signal }),
    skipped,
  );
  // A queued answer carries no analysis yet, so a notice goes above the plain text.
  return isQueuedAnalyzeResult(answer)
    ? { notice: queuedTakeNotice("text") }
    : { analysis: answer.analysis };
}

export function failedReview(error: unknown): ReviewOutcome {
  // Declining is a choice and not an error: no warning buzz, no report, just the text as it is.
  if (isAiConsentDeclined(error)) return {};
  hapticNotify("warning");
  const refunded = error instanceof ApiRequestError && error.attemptRefunded;
  if (isApiError(error, { code: "COACH_LIMIT_REACHED" })) {
    return { notice: "Разборы закончились. Читаем ваш текст как есть." };
  }
  if (isApiError(error, { code: "COACH_NOT_CONFIGURED" })) {
    return { notice: "AI пока недоступен. Читаем ваш текст как есть." };
  }
  // Reached only by errors without a notice of their own; the two cases above are told to the
  // reader and not reported.
  reportError({
    error,
    code: "coach_fail",
    source: "coach",
    screen: "speech_teleprompter",
    fallbackMessage: "speech_review_failed",
  });
  return { failure: { refunded } };
}
