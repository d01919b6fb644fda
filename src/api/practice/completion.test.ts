/*
 * Plays a practice and a change of goal against the test server, then checks the texts for failed
 * calls without any server. The server tests sign in first, since the calls need the token, and
 * also watch the cached progress: it must survive a refused completion, go after a successful one,
 * and be replaced by a new goal.
 */
import { expect, test } from "vitest";
import { ApiRequestError } from "../../core/api/errors";
import { completePractice, submitPracticeAnswer, updatePracticeGoal } from "../late";
import { signInToTestServer } from "../testing";
import { practiceCompleteErrorMessage, practiceSubmitErrorMessage } from "./completion";
import { getTodayPractice, practiceIdempotencyKey } from "./daily-practice";
import { getPracticeProgress, peekPracticeProgress } from "./practice";

test("a practice is answered step by step, and its end brings what it earned", async () => {
  const { token, sent } = await signInToTestServer();
  await getPracticeProgress(token);
  const { sessionId, steps } = await getTodayPractice(token);
  const early = completePractice(token, sessionId);
  await expect(early).rejects.toMatchObject({ code: "PRACTICE_ANSWERS_INCOMPLETE" });
  // The refusal came before the cache was touched, so the earlier count is still there.
  expect(peekPracticeProgress(token)).toBeDefined();

  for (const { id: stepId, options } of steps) {
    const answerId = options[0]?.id ?? "";
    // The key is made once per answer and goes along with it, as a draft would carry it.
    const idempotencyKey = practiceIdempotencyKey(sessionId, stepId, answerId);
    const answer = { stepId, answerId, idempotencyKey };
    const feedback = await submitPracticeAnswer(token, sessionId, answer);
    const reply = await sent(`POST /v1/practice/sessions/${sessionId}/answers`, answer);
    expect(feedback).toEqual(reply.feedback);
  }
  const end = await completePractice(token, sessionId);
  expect(end).toEqual(await sent(`POST /v1/practice/sessions/${sessionId}/complete`));
  expect(end).toMatchObject({
    progress: { completed: 1 },
    ritual: { xpGained: expect.any(Number) },
  });
  // It was counted before this practice.
  expect(peekPracticeProgress(token)).toBeUndefined();
});

test("a new goal is kept with the week that it changes", async () => {
  const { token, sent } = await signInToTestServer();
  const progress = await updatePracticeGoal(token, 7);
  expect(progress.week.goalDays).toBe(7);
  expect(progress).toEqual(await sent("GET /v1/me/progress"));
  // Identity, not equality: the very object must come back from the cache that the update filled.
  expect(await getPracticeProgress(token)).toBe(progress);
});

const refusal = (status: number, code?: string) => new ApiRequestError(status, "", code);

// Columns are the error, a part of the submit text and a part of the completion text. The first
// row shows that a known code outweighs status 401; a refusal without a code gets the general
// completion text.
test.each([
  [refusal(401, "STEP_NOT_FOUND"), "Шаг практики обновился.", "(STEP_NOT_FOUND)"],
  [refusal(409, "PRACTICE_ANSWERS_INCOMPLETE"), "Не все ответы сохранились", "Не все ответы"],
  [refusal(401), "Нужно войти снова.", "Не удалось сохранить завершение."],
  [refusal(400, "ANSWER_UNKNOWN"), "(ANSWER_UNKNOWN)", "(ANSWER_UNKNOWN)"],
  [refusal(500), "(HTTP 500)", "Не удалось сохранить завершение."],
  [new TypeError("Failed to fetch"), "нет интернета", "(нет сети)"],
  [new DOMException("", "AbortError"), "связь слишком медленная", "истекло время ожидания"],
  [new Error("?"), "Ответ не сохранился. Черновик", "Не удалось сохранить завершение."],
])("%s is told in words", (error, submitMessage, completeMessage) => {
  expect(practiceSubmitErrorMessage(error)).toContain(submitMessage);
  expect(practiceCompleteErrorMessage(error)).toContain(completeMessage);
});
