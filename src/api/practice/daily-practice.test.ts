/*
 * Follows today's practice on the test server from loading to an extra session, then checks the
 * reducer, the move of a draft and the sorting of errors as plain functions. The flow tests start
 * from the initial state and feed it actions in order, so each expectation shows what a chain of
 * actions leaves behind.
 */
import { describe, expect, test } from "vitest";
import { ApiRequestError } from "../../core/api/errors";
import { signInToTestServer } from "../testing";
import {
  type DailyPracticeAction,
  dailyPracticeReducer,
  getTodayPractice,
  isPracticeSessionGoneError,
  isPracticeStepNotFoundError,
  remapPracticeDraft,
  startExtraPractice,
} from "./daily-practice";
import { INITIAL_DAILY_PRACTICE } from "./initial-daily-practice";

test("today's practice comes as the server has it, until it is done", async () => {
  const { token, sent, send } = await signInToTestServer();
  const today = await getTodayPractice(token);
  // The server nests session and practice; the app's form is flat, with the session's id as
  // sessionId.
  const { session, practice, ...rest } = await sent("GET /v1/practice/today");
  expect(today).toEqual({
    ...rest,
    ...practice,
    sessionId: session.id,
    currentStep: 0,
    completedToday: false,
  });

  const path = `/v1/practice/sessions/${today.sessionId}`;
  // Goes past completePractice, so that the raw body can be compared.
  const complete = () => send(`POST ${path}/complete`, {}, token);
  expect((await complete()).body.error).toBe("PRACTICE_ANSWERS_INCOMPLETE");
  for (const { id, options } of today.steps) {
    const answer = { stepId: id, answerId: options[0]?.id };
    expect((await send(`POST ${path}/answers`, answer, token)).status).toBe(200);
  }
  // The second call starts after the first has ended; it must return the same result and not count
  // the practice twice.
  const [done, repeated] = [await complete(), await complete()];
  expect(done.body).toMatchObject({ progress: { completed: 1, streak: 1 } });
  expect(repeated.body).toEqual(done.body);
  expect(done.body.ritual.achievementsUnlocked).toMatchObject([{ code: "practice_first" }]);

  // Once done, currentStep is the number of steps, one past the last index.
  expect(await getTodayPractice(token)).toMatchObject({
    sessionId: today.sessionId,
    currentStep: today.steps.length,
    completedToday: true,
  });
  const extra = await startExtraPractice(token);
  expect(extra).toMatchObject({ completedToday: false, currentStep: 0 });
  expect(extra.title).not.toBe(today.title);
});

describe("the flow", () => {
  const stateAfter = (...actions: DailyPracticeAction[]) =>
    actions.reduce(dailyPracticeReducer, INITIAL_DAILY_PRACTICE);
  const select = { type: "select", stepId: "a", answerId: "1", idempotencyKey: "k" } as const;
  const accepted = { type: "submit_succeeded", stepId: "a", feedback: { title: "Верно" } } as const;

  test("an accepted answer stays with its feedback until the next step", () => {
    const answered = stateAfter(select, { type: "submit_started" }, accepted);
    expect(answered).toMatchObject({
      submitting: false,
      feedback: { title: "Верно" },
      submittedSteps: { a: true },
      drafts: { a: { answerId: "1", idempotencyKey: "k" } },
    });
    expect(dailyPracticeReducer(answered, { type: "advance", lastStep: false })).toMatchObject({
      index: 1,
      feedback: undefined,
      completePending: false,
    });
  });

  test("a completion that failed stays due, and one that worked starts anew", () => {
    const failed = stateAfter(
      { type: "advance", lastStep: true },
      { type: "complete_started" },
      { type: "complete_failed", message: "Нет сети" },
    );
    // The last step doesn't raise the index, and the failure keeps completePending for another
    // try.
    expect(failed).toMatchObject({
      index: 0,
      completing: false,
      completePending: true,
      error: "Нет сети",
    });
    expect(dailyPracticeReducer(failed, { type: "complete_succeeded" })).toEqual({
      ...INITIAL_DAILY_PRACTICE,
      completed: true,
    });
  });

  test("going back keeps the answers, to be sent once more", () => {
    // From index 0, going back would give -1, which is raised to 0; resuming at -3 ends there too.
    const state = stateAfter(select, accepted, { type: "go_back" });
    expect(state).toMatchObject({ index: 0, submittedSteps: {}, drafts: { a: { answerId: "1" } } });
    expect(stateAfter(select, accepted, { type: "resume", index: -3 })).toMatchObject(state);
  });
});

test("an answer moves to the new session by its id, else by its place", () => {
  const step = (id: string, ...options: string[]) => ({
    id,
    eyebrow: "",
    title: "",
    body: "",
    prompt: "",
    options: options.map((option) => ({ id: option, label: option })),
  });
  // The old step offers a and b, with b chosen unless another id is given; the options are those
  // of the new step.
  const remap = (options: string[], answerId = "b") =>
    remapPracticeDraft({
      previousSteps: [step("old", "a", "b")],
      next: {
        sessionId: "s2",
        title: "",
        focus: "",
        durationMinutes: 3,
        currentStep: 0,
        completedToday: false,
        progress: { completed: 0, total: 5, streak: 0 },
        steps: [step("new", ...options)],
      },
      stepIndex: 0,
      draft: { answerId, idempotencyKey: "k" },
    });
  // The id wins over the place: b is now first, though it was second.
  expect(remap(["b", "c"])).toMatchObject({ sessionId: "s2", stepId: "new", answerId: "b" });
  // No b here, so the second place gives y, under a key with the new ids and a fresh UUID.
  expect(remap(["x", "y"])?.idempotencyKey).toMatch(/^practice:s2:new:y:[\da-f-]{36}$/);
  // The new step has no second place.
  expect(remap(["x"])).toBeNull();
  // An answer that the old step doesn't have has no place either.
  expect(remap(["x", "y"], "gone")).toBeNull();
});

// A 404 counts as a lost session unless its code names the step; the 410 needs no special code,
// and the 409 counts only through its code.
test.each([
  [404, "STEP_NOT_FOUND", true, false],
  [404, undefined, false, true],
  [410, "ANY", false, true],
  [409, "PRACTICE_SESSION_NOT_FOUND", false, true],
  [500, undefined, false, false],
])("%d %s: the step is gone %s, the session %s", (status, code, isStep, isSession) => {
  const error = new ApiRequestError(status, "", code);
  expect(isPracticeStepNotFoundError(error)).toBe(isStep);
  expect(isPracticeSessionGoneError(error)).toBe(isSession);
});
