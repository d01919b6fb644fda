/*
 * Runs `advancePractice` against the local test server with the real reducer, and checks what
 * happens when answers or the completion are refused. `beginPractice` keeps the state and the
 * practice in `now`, where every dispatch and change lands at once, so the next press starts from
 * what the last one left. The tests then compare the idempotency keys the server received with the
 * state that came out.
 */
import { expect, test, vi } from "vitest";
import { dailyPracticeReducer, getTodayPractice } from "../../api/practice/daily-practice";
import { INITIAL_DAILY_PRACTICE } from "../../api/practice/initial-daily-practice";
import { signInToTestServer } from "../../api/testing";
import { holdSession } from "../../core/session/hold-session";
import { advancePractice } from "./practice-advance";

/**
 * Signs in and loads a practice anew for each test, so keys and faults are not shared through
 * `now`.
 */
async function beginPractice() {
  const { token, send } = await signInToTestServer();
  const now = { state: INITIAL_DAILY_PRACTICE, practice: await getTodayPractice(token) };
  const onCompleted = vi.fn();
  // Reads `now` at the moment of the call, as a press on the screen would.
  const press = (answerId?: string) =>
    advancePractice(
      {
        token,
        sameSession: holdSession(token),
        practice: now.state,
        activePractice: now.practice,
        // Puts a new state object into `now` and leaves the old one as it was, so a press that is
        // still running keeps its own snapshot.
        dispatchPractice: (action) =>
          Object.assign(now, { state: dailyPracticeReducer(now.state, action) }),
        setTodayPractice: (change) =>
          Object.assign(now, { practice: { ...now.practice, ...change } }),
        onCompleted,
      },
      answerId,
    );
  // A place with no option gives `undefined`, which turns the call into a press on the main
  // button.
  const choose = (place: number) => press(now.practice.steps[now.state.index]?.options[place]?.id);

  return {
    now,
    press,
    choose,
    onCompleted,
    // The counts below rely on one fault refusing one request: a test that wants two refusals asks
    // twice.
    refuse: (path: string, code: string) => send("POST /local/faults", { path, status: 400, code }),
    // Stops on the last step with its answer checked, so the next press is the one that completes
    // the practice.
    async answerAll() {
      for (const index of now.practice.steps.keys()) {
        if (index > 0) await press();
        await choose(0);
      }
    },
    // Refused requests are counted too; that is how the tests see a repeat.
    async sentKeys(): Promise<string[]> {
      const { body } = await send("GET /local/calls?path=*/answers");
      return body.map((call: { body: { idempotencyKey: string } }) => call.body.idempotencyKey);
    },
  };
}

test("an answer that is sent again keeps its key, and another answer gets a new one", async () => {
  const { now, press, choose, refuse, sentKeys } = await beginPractice();
  await refuse("*/answers", "BUSY");
  await choose(0);
  expect(now.state.error).toBe("Ответ не сохранился (BUSY). Нажмите ещё раз, чтобы повторить.");
  await refuse("*/answers", "BUSY");
  await press();
  // Three requests and two keys: the first option went out twice under one key, the second option
  // once under its own.
  await choose(1);
  const keys = await sentKeys();
  expect([keys.length, new Set(keys).size]).toEqual([3, 2]);
  expect(now.state.feedback).toBeDefined();
});

test("a step and a session that the server has lost are mended without a word", async () => {
  const { now, press, answerAll, refuse, sentKeys, onCompleted } = await beginPractice();
  await refuse("*/answers", "STEP_NOT_FOUND");
  await answerAll();
  await refuse("*/complete", "PRACTICE_SESSION_NOT_FOUND");
  await press();
  // With three steps this is 7: four in `answerAll`, as the refused answer goes out twice, and
  // three more when the completion finds its session gone and all answers are sent anew.
  expect(await sentKeys()).toHaveLength(2 * now.practice.steps.length + 1);
  expect(now).toMatchObject({ state: { completed: true }, practice: { completedToday: true } });
  expect(onCompleted).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ headline: "Новое достижение" }),
  );
});

test("a failed completion is tried again; missing answers lead back to the first step", async () => {
  const { now, press, answerAll, refuse, sentKeys } = await beginPractice();
  await answerAll();
  await refuse("*/complete", "BUSY");
  await press();
  // `completePending` is what leads the next press back to the completion and not to the answer.
  expect(now.state).toMatchObject({ completePending: true, completing: false });

  await refuse("*/complete", "PRACTICE_ANSWERS_INCOMPLETE");
  await press();
  expect(now.state).toMatchObject({ index: 0, completePending: false });
  // Sends the first step's kept draft again, which makes the single repeated key counted below.
  await press();
  const keys = await sentKeys();
  expect(keys.length - new Set(keys).size).toBe(1);
});
