/*
 * Follows quiz answers from the questions to the profile on a test server, including answers that
 * are kept on the device after a failure. Two pieces of state lie behind the tests: the quiz
 * version, which reading the questions can move on, and the kept answers, stored per account. That
 * makes the order of calls matter, since answers are kept under the version current at that
 * moment. The last test needs no server and checks the summary built from the answers.
 */
import { expect, test } from "vitest";
import { readStoredJson } from "../../core/storage";
import { signInToTestServer } from "../testing";
import {
  buildOnboardingTrajectory,
  completeOnboarding,
  flushPendingOnboarding,
  normalizeGoalKey,
  savePendingOnboarding,
  saveQuiz,
} from "./onboarding";
import { getOnboardingQuestions, quizVersion } from "./quiz";

/**
 * Has both forms of an answer, a single string and a list. The goal is not "work", so a fall back
 * to the default would show.
 */
const answers = { goal: "public", friction: ["fillers", "structure"] };

test("the quiz is asked, answered and done", async () => {
  const { token, sent } = await signInToTestServer({ onboarded: false });
  const { questions } = await sent("GET /v1/onboarding/config");
  expect(await getOnboardingQuestions()).toEqual(questions);

  await saveQuiz(token, { goal: "work" });
  expect((await sent("GET /v1/me")).onboarding).toMatchObject({ answers: { goal: "work" } });
  // Completing sends a whole set of answers again, so the goal saved a moment ago as "work" ends
  // up as "public".
  await completeOnboarding(token, answers);
  const { profile, onboarding } = await sent("GET /v1/me");
  expect(profile.status).toBe("active");
  expect(onboarding).toMatchObject({ answers, completedAt: expect.any(String) });
});

test("answers that could not be sent wait on the device for the next start", async () => {
  const { token, accountId, sent, send } = await signInToTestServer({ onboarded: false });
  // The key is spelled out instead of built with the app's helper, so a change of its format,
  // which would lose track of answers already on devices, fails here. The reader returns the
  // stored value as it is.
  const pending = () =>
    readStoredJson(`sanvel.pendingOnboarding:account:telegram:${accountId}`, (stored) => stored);
  savePendingOnboarding(answers, token);

  // The fault hits one request: the first flush fails on it and the second goes through.
  await send("POST /local/faults", { path: "/v1/onboarding/complete", status: 500 });
  expect(await flushPendingOnboarding(token)).toBe(false);
  // Kept answers are cleared only after the server has accepted them, so a failed try leaves them
  // whole.
  expect(pending()).toEqual({ quizVersion: quizVersion(), answers });

  expect(await flushPendingOnboarding(token)).toBe(true);
  expect((await sent("GET /v1/me")).onboarding.answers).toEqual(answers);
  expect(pending()).toBeNull();
  // False also means that nothing was kept, not just that sending failed.
  expect(await flushPendingOnboarding(token)).toBe(false);
});

test("questions that nobody could answer are left out", async () => {
  const { send } = await signInToTestServer();
  // The second option has no label and is dropped wherever it appears.
  const options = [{ id: "a", label: "А" }, { id: "b" }];
  const question = { title: "Вопрос", options, minSelected: 3, maxSelected: 21 };
  await send("PUT /local/content/onboarding", {
    questions: [
      { ...question, id: "several", kind: "multi" },
      { ...question, id: "one", kind: "rating" },
      { title: "Расскажите", id: "words", kind: "text", placeholder: "Пара слов" },
      { ...question, id: "none", options: [{ id: "b" }] },
      { ...question },
    ],
  });
  const read = { eyebrow: "", subtitle: "", title: "Вопрос" };
  const readOptions = [{ id: "a", label: "А", hint: "" }];
  // Three of five remain: "none" has no option left once the unlabelled one is gone, and the last
  // question has no id. The kind "rating" is read as "single", which keeps neither bound, while
  // "multi" keeps the minimum of 3 but not the maximum of 21.
  expect(await getOnboardingQuestions()).toEqual([
    { ...read, id: "several", kind: "multi", minSelected: 3, options: readOptions },
    { ...read, id: "one", kind: "single", options: readOptions },
    {
      ...read,
      id: "words",
      title: "Расскажите",
      kind: "text",
      placeholder: "Пара слов",
      options: [],
    },
  ]);
});

test("answers that waited are sent as answers to the quiz that asked", async () => {
  const { token, send, sent } = await signInToTestServer({ onboarded: false });
  // Keeps the answers under "onboarding-v1", before the server's quiz changes.
  savePendingOnboarding(answers, token);

  const withVersion = (content: object) => send("PUT /local/content/onboarding", content);
  // Questions that are not a list are not read at all, and the version sent with them is not taken
  // over either.
  await withVersion({ questions: "none", quizVersion: "lost" });
  expect(await getOnboardingQuestions()).toBeUndefined();
  expect(quizVersion()).toBe("onboarding-v1");

  await withVersion({ questions: [], quizVersion: "onboarding-v2" });
  // The callback says that somebody is answering right now, which holds the version back so that
  // it still fits the questions on the screen.
  expect(await getOnboardingQuestions(() => true)).toBeUndefined();
  expect(quizVersion(), "while somebody answers").toBe("onboarding-v1");
  // An empty list gives no questions, yet its version counts once nobody is answering.
  expect(await getOnboardingQuestions()).toBeUndefined();
  expect(quizVersion()).toBe("onboarding-v2");
  // The current version is now "onboarding-v2", but the flush sends the one stored with the
  // answers.
  expect(await flushPendingOnboarding(token)).toBe(true);
  const { onboarding } = await sent("GET /v1/me");
  expect(onboarding).toMatchObject({ quizVersion: "onboarding-v1", answers });
});

// The situation outweighs the goal: "job" with the goal "public" still gives "work". With neither,
// the focus is "work" too.
test.each([
  [{ situation: "talk" }, "public"],
  [{ situation: "new" }, "personal"],
  [{ situation: "job", goal: "public" }, "work"],
  [{ goal: "public" }, "public"],
  [{}, "work"],
])("who answered %o has the focus %s in the profile", async (given, focusKey) => {
  const { token, sent } = await signInToTestServer({ onboarded: false });
  await completeOnboarding(token, given);
  expect(await sent("GET /v1/me/stats")).toMatchObject({ focusKey });
});

test("the trajectory begins with the most pressing trouble", () => {
  // The search runs down the list of steps, not the answers: "fillers" stands second there and
  // "structure" last, so the first step is about fillers whichever was chosen first.
  expect(buildOnboardingTrajectory({ ...answers, pace: "10" })).toMatchObject({
    focus: "уверенные выступления",
    duration: "10 минут в день",
    steps: ["Вычищаем слова-паразиты", expect.any(String), expect.any(String)],
  });
  // Every part falls back: an unknown goal to "work", a missing pace to "5", a missing friction to
  // the step for "structure".
  expect(buildOnboardingTrajectory({ goal: "fame" })).toMatchObject({
    focus: "ясность в рабочих разговорах",
    duration: "5 минут в день",
    steps: ["Собираем мысль в ясную структуру", expect.any(String), expect.any(String)],
  });
  expect(["blog", "personal", "fame", undefined].map(normalizeGoalKey)).toEqual([
    "public",
    "personal",
    undefined,
    undefined,
  ]);
});
