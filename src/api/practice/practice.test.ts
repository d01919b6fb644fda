/*
 * Exercises the practice readers both against a test server and on hand-made payloads. The first
 * two tests sign in and compare what the client returns with what the server sends; one of them
 * then spoils the server's answers to see which failure comes out. The rest call
 * normalizeTodayPractice directly and need no session.
 */
import { expect, test } from "vitest";
import { signInToTestServer } from "../testing";
import {
  getFirstMinuteEligibility,
  getPracticeProgress,
  normalizeTodayPractice,
  peekPracticeProgress,
} from "./practice";

test("the week and the first minute arrive as the server has them", async () => {
  const { token, sent, send } = await signInToTestServer();
  expect(peekPracticeProgress(token)).toBeUndefined();

  const progress = await getPracticeProgress(token);
  expect(progress).toEqual(await sent("GET /v1/me/progress"));
  expect(await getFirstMinuteEligibility(token)).toEqual(await sent("GET /v1/me/first-minute"));

  await send("PUT /v1/me/progress/goal", { goalDays: 3 }, token);
  // The goal was changed past the client, so a plain read still gives the very same object; toBe
  // checks identity here. Only the forced read brings the new goal.
  expect(await getPracticeProgress(token)).toBe(progress);
  expect(await getPracticeProgress(token, { force: true })).toMatchObject({
    week: { goalDays: 3 },
  });
  // The forced answer has also replaced the cached one.
  expect(peekPracticeProgress(token)).toMatchObject({ week: { goalDays: 3 } });
});

test("a week of six days is the server's failure, and nothing of it stays", async () => {
  const { token, sent, send } = await signInToTestServer();
  const body = await sent("GET /v1/me/progress");
  // The rest of the body stays as the server made it, so the missing day alone must cause the
  // mismatch.
  body.week.days.pop();
  await send("POST /local/faults", { path: "/v1/me/progress", body });
  await send("POST /local/faults", { path: "/v1/me/first-minute", body: { eligible: "yes" } });

  await expect(getPracticeProgress(token)).rejects.toMatchObject({
    status: 503,
    code: "PROGRESS_SHAPE_MISMATCH",
  });
  expect(peekPracticeProgress(token)).toBeUndefined();
  await expect(getFirstMinuteEligibility(token)).rejects.toMatchObject({
    status: 503,
    code: "FIRST_MINUTE_SHAPE",
  });
});

test("a practice is read from wherever its parts stand, and its gaps are filled", () => {
  // The session id stands at the top level, the step and the finish time under session, the steps
  // under practice. Step -2 is raised to 0 and "7" is read as the number 7. A progress without a
  // total is dropped whole, so its 3 gives way to the default 0 of 5.
  const practice = normalizeTodayPractice({
    sessionId: "s1",
    session: { current_step: -2, completed_at: "2026-03-09T10:00:00Z" },
    practice: { duration_minutes: "7", steps: [{ options: ["Да", "", { text: "Нет" }, 5] }, {}] },
    progress: { completed: 3 },
  });
  expect(practice).toEqual({
    sessionId: "s1",
    title: "Практика дня",
    focus: "ясная речь",
    durationMinutes: 7,
    currentStep: 0,
    completedToday: true,
    progress: { completed: 0, total: 5, streak: 0 },
    steps: [
      {
        id: "step-1",
        eyebrow: "Шаг 1 из 2",
        title: "Практика",
        body: "",
        prompt: "Выберите ответ",
        options: [
          { id: "option-1", label: "Да" },
          { id: "option-2", label: "" },
          { id: "option-3", label: "Нет" },
          { id: "option-4", label: "Ответ" },
        ],
      },
      expect.objectContaining({ id: "step-2", eyebrow: "Шаг 2 из 2", options: [] }),
    ],
  });
});

// The three cases are steps without a session id, a session id without steps, and no payload at
// all.
test.each([[{ steps: [{}] }], [{ sessionId: "s1", steps: [] }], [null]])(
  "there is no practice in %j",
  (payload) => {
    expect(() => normalizeTodayPractice(payload)).toThrow("Practice payload is incomplete");
  },
);
