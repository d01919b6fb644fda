/*
 * Sends answers, the end of a practice and a new weekly goal, and puts failed calls into words.
 * The answers must reach the server before the practice is completed, or the completion is
 * refused. Completing drops the cached progress, while a new goal replaces it with the progress
 * from the reply. The message functions take whatever was thrown and return a sentence in every
 * case.
 */
import { invalidateCache } from "../../core/api/cache";
import { ApiRequestError, isAbortError } from "../../core/api/errors";
import { ask } from "../endpoint";
import { practiceProgressCacheKey } from "../keys";
import { asRecord, stringValue, withoutAbsent } from "../readers";
import type { PracticeProgress } from "../schemas/progress";
import type { PracticeDraft } from "./daily-practice";
import {
  keepPracticeProgress,
  normalizeProgress,
  type PracticeAnswerFeedback,
  type PracticeProgressCount,
  parsePracticeProgress,
} from "./practice";
import { normalizeRitual, type RitualOutcome } from "./rituals";

/**
 * Encoding keeps a slash or question mark in the id from changing the path.
 */
const sessionPath = (sessionId: string) =>
  `/v1/practice/sessions/${encodeURIComponent(sessionId)}` as const;

export async function submitPracticeAnswer(
  token: string,
  sessionId: string,
  answer: PracticeDraft & { stepId: string },
): Promise<PracticeAnswerFeedback> {
  // A repeated answer must come with the same key, so it is taken from the draft and not made
  // here.
  const headers = { "idempotency-key": answer.idempotencyKey };
  const reply = await ask(token, `POST ${sessionPath(sessionId)}/answers`, answer, { headers });
  const { feedback, message } = asRecord(reply);
  const { title, correct, detail } = asRecord(feedback);
  // The title falls back from the feedback to the reply's message, then to a fixed text. A missing
  // verdict stays absent, which differs from false.
  return withoutAbsent({
    title: stringValue(title) ?? stringValue(message) ?? "Ответ сохранён",
    correct: typeof correct === "boolean" ? correct : undefined,
    detail: stringValue(detail),
  });
}

export async function completePractice(
  token: string,
  sessionId: string,
): Promise<{ progress?: PracticeProgressCount; ritual?: RitualOutcome }> {
  const reply = asRecord(await ask(token, `POST ${sessionPath(sessionId)}/complete`, {}));
  // Runs only once the server has accepted; a rejected call leaves the cached progress in place.
  invalidateCache(practiceProgressCacheKey(token));
  return withoutAbsent({
    progress: normalizeProgress(reply.progress),
    ritual: normalizeRitual(reply.ritual),
  });
}

/** How many days of a week somebody wants to practise. */
export async function updatePracticeGoal(
  token: string,
  goalDays: number,
): Promise<PracticeProgress> {
  const progress = parsePracticeProgress(
    await ask(token, "PUT /v1/me/progress/goal", { goalDays }),
  );
  keepPracticeProgress(token, progress);
  return progress;
}

const INCOMPLETE = "Не все ответы сохранились на сервере. Отправьте ответы по шагам ещё раз.";

const SUBMIT_REFUSALS: Record<string, string> = {
  STEP_NOT_FOUND: "Шаг практики обновился. Нажмите ещё раз — мы подтянем актуальную практику.",
  PRACTICE_SESSION_NOT_FOUND:
    "Занятие обновилось. Нажмите ещё раз — восстановим черновик и сохраним ответ.",
  PRACTICE_ANSWERS_INCOMPLETE: INCOMPLETE,
};

/** A refused call rejects with a TypeError when there is no network. */
const isOffline = (error: unknown) => error instanceof TypeError;

export function practiceSubmitErrorMessage(error: unknown): string {
  if (error instanceof ApiRequestError) {
    const { code, status } = error;
    // Codes are looked up before the status: a 401 with STEP_NOT_FOUND speaks of the step, a bare
    // 401 of signing in.
    const known = SUBMIT_REFUSALS[code ?? ""];
    if (known) return known;
    if (status === 401)
      return "Нужно войти снова. Нажмите ещё раз — обновим вход и сохраним ответ.";
    // With neither a known code nor a 401, the text names the code, else the status, such as HTTP
    // 500.
    return code
      ? `Ответ не сохранился (${code}). Нажмите ещё раз, чтобы повторить.`
      : `Ответ не сохранился (HTTP ${status}). Нажмите ещё раз, чтобы повторить.`;
  }
  if (isOffline(error)) {
    return "Ответ не сохранился: нет интернета. Черновик на месте — нажмите «Повторить».";
  }
  if (isAbortError(error)) {
    return "Ответ не сохранился: связь слишком медленная. Черновик на месте — нажмите «Повторить».";
  }
  return "Ответ не сохранился. Черновик на месте — нажмите «Повторить».";
}

export function practiceCompleteErrorMessage(error: unknown): string {
  // A refusal without a code, such as a bare 500, matches none of the checks here and ends at the
  // last text, which doesn't name the status.
  if (error instanceof ApiRequestError && error.code) {
    if (error.code === "PRACTICE_ANSWERS_INCOMPLETE") return INCOMPLETE;
    return `Не удалось завершить практику (${error.code}). Нажмите «Повторить сохранение».`;
  }
  if (isAbortError(error)) {
    return "Не удалось завершить практику — истекло время ожидания. Нажмите «Повторить сохранение».";
  }
  if (isOffline(error)) {
    return "Не удалось завершить практику (нет сети). Нажмите «Повторить сохранение».";
  }
  return "Не удалось сохранить завершение. Повторите попытку.";
}
