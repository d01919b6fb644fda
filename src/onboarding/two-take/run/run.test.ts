/*
 * Checks the run without drawing it: the reducer's moves, the cleaning of names, how a saved run
 * is resumed and read, and what finishing leaves behind. Most cases build a state with `runWith`
 * and compare one result. The last two sign in to a test server, as they need an account and real
 * storage, and the final one also watches the requests sent.
 */
import { expect, test, vi } from "vitest";
import { signInToTestServer } from "../../../api/testing";
import { readQuizTrainerChoice } from "../../../ui/state/home/quiz-trainer-choice";
import { t10Answers, t10RoleTitle } from "./answers";
import { createT10Run } from "./run";
import { readT10State, resumeT10State } from "./saved-run";
import {
  createT10State,
  reduceT10,
  T10_INITIAL_AFTER,
  type T10Action,
  type T10AfterState,
  type T10State,
} from "./state";

/**
 * A new run started at time 1, with the given fields on top. The fixed time keeps the states
 * comparable.
 */
const runWith = (change: Partial<T10State>): T10State => ({ ...createT10State(1), ...change });
/**
 * Feeds the actions in one after another, each to the state left by the former. The cast lets bare
 * type names through, so it suits actions that carry no data.
 */
const act = (state: T10State, ...types: string[]) =>
  types.reduce((former, type) => reduceT10(former, { type } as T10Action), state);

test.each<[T10State["screen"], string]>([
  ["welcome", "back"],
  ["situation", "next"],
  ["record", "back"],
  ["situation", "record"],
  ["situation", "sent"],
  ["result", "edit"],
])("on %s, %s changes nothing", (screen, action) => {
  const state = runWith({ screen });
  // `toBe` asks for the very same object, not an equal one: an action that doesn't apply must
  // return the state it was given.
  expect(act(state, action)).toBe(state);
});

test("the answers are edited in three steps, which end at the week or are called off", () => {
  const week = runWith({
    screen: "result",
    sessionId: "1",
    after: { ...T10_INITIAL_AFTER, take2: "2" },
  });
  // After "edit", two steps on reach the goal question, and a third returns to the result with the
  // stage "week" and `updated` set. The second take survives the editing. Going back from the
  // first step restores a state equal to the one before.
  expect(act(week, "edit", "next", "next").screen).toBe("goal");
  expect(act(week, "edit", "next", "next", "next")).toMatchObject({
    screen: "result",
    editing: false,
    after: { stage: "week", updated: true, take2: "2" },
  });
  expect(act(week, "edit", "back")).toEqual(week);
});

// The rows cover joined lines, a name of 40 letters cut to 32, and a blank name, which is not sent
// and leaves the title without one.
test.each([
  [" Анна\n\tМария  ", "Анна Мария", "Кто вы, Анна Мария?"],
  ["я".repeat(40), "я".repeat(32), `Кто вы, ${"я".repeat(32)}?`],
  ["   ", undefined, "Кто вы?"],
])("the name %j is cleaned", (name, sent, title) => {
  expect(t10Answers(runWith({ name })).name).toBe(sent);
  expect(t10RoleTitle(name)).toBe(title);
});

// Without a session, a question resumes where it was, but the start and the recording go back to
// the situation, and a typed take goes back to its text. An empty session id counts as none. With
// a session the result wins, unless the answers were being edited.
test.each<[Partial<T10State>, string]>([
  [{ screen: "goal" }, "goal"],
  [{ screen: "intro" }, "situation"],
  [{ screen: "record" }, "situation"],
  [{ screen: "analysis", input: "text" }, "text"],
  [{ screen: "result", sessionId: "" }, "situation"],
  [{ screen: "role", sessionId: "1" }, "result"],
  [{ screen: "goal", sessionId: "1", editing: true }, "goal"],
])("a run saved as %j goes on at %s", (saved, screen) => {
  expect(resumeT10State(runWith(saved)).screen).toBe(screen);
});

/**
 * A record of a take that has been sent, for attempt 2 or 3; the attempt number decides whether it
 * matches the one being resumed.
 */
const sent = (attempt: 2 | 3) => ({ attempt, clientSessionId: "c", at: 5, mode: "voice" as const });

// The second column lists only the fields that change, so {} means the state resumes as saved. A
// comparison goes on only if the sent take belongs to its attempt: at attempt 3, sent(3) stays,
// while sent(2) falls back to the outcome of attempt 2.
test.each<[Partial<T10AfterState>, Partial<T10AfterState>]>([
  [
    { stage: "take", attempt: 2, guess: "same" },
    { stage: "variants", attempt: null, guess: null },
  ],
  [{ stage: "compare", attempt: 2, take2: "2", guess: "same" }, { stage: "outcome" }],
  [{ stage: "compare", attempt: 3, take2: "2", sent: sent(3) }, {}],
  [
    { stage: "compare", attempt: 3, take2: "2", sent: sent(2) },
    { stage: "outcome", attempt: 2 },
  ],
  [{ stage: "messages" }, { stage: "week" }],
])("after take 1, %j goes on with %j", (saved, change) => {
  const after = { ...T10_INITIAL_AFTER, ...saved };
  const resumed = resumeT10State(runWith({ screen: "result", sessionId: "1", after }));
  // The change is laid over the saved fields, so the fields not listed are checked to be untouched
  // as well.
  expect(resumed.after).toEqual({ ...after, ...change });
});

test("a saved run is read field by field, and one of another version not at all", async () => {
  await signInToTestServer();
  function read(stored: object) {
    localStorage.setItem("sanvel.first-run-t10:7", JSON.stringify(stored));
    return readT10State("7", localStorage);
  }
  // An unknown key and a repeat: reading drops both and keeps the order, leaving fillers and
  // diction.
  const problems = ["fillers", "x", "fillers", "diction"];
  const after = { stage: "?", attempt: 1, sent: { ...sent(2), at: 0 } };
  const stored = { v: 1, screen: "goal", startedAt: 1, problems, weekDays: 5, role: "king", after };
  // The bad role, week days and `after` fields fall back to their initial values, and the valid
  // screen and problems are kept. One bad field doesn't cost the whole run.
  expect(read(stored)).toEqual(runWith({ screen: "goal", problems: ["fillers", "diction"] }));
  expect(read({ ...stored, v: 2 })).toBeNull();
});

test.each([false, true])("a run ends once; a replay (%s) leaves no trace", async (replay) => {
  const { token, accountId, send } = await signInToTestServer();
  // Set after signing in, so the sign-in's own requests aren't recorded. The spy has no
  // replacement, so calls still go through.
  const fetched = vi.spyOn(globalThis, "fetch");
  const onFinish = vi.fn();
  const setup = { platform: "telegram", accessToken: token, accountId, replay, onFinish } as const;
  const run = createT10Run(() => setup);

  run.dispatch({ type: "problem", key: "structure" });
  run.screenShown();
  run.finish();
  // The second call must do nothing: `onFinish` is expected exactly once, with just the one
  // answered question.
  run.finish();

  expect(onFinish.mock.calls).toEqual([[{ answers: { improve: ["structure"] } }]]);
  // The second run is made with replay off in both cases, so it shows what the first one left in
  // storage: a normal run is found again, a replay is not.
  expect(createT10Run(() => ({ ...setup, replay: false })).isResumed).toBe(!replay);
  expect(readQuizTrainerChoice()).toBe(replay ? null : "retell");
  await send("GET /local/calls");
  const told = () => fetched.mock.calls.filter(([path]) => String(path).includes("/onboarding/"));
  // Polled because the requests may still be on their way when `finish` returns. A normal run
  // makes two onboarding calls, a replay none.
  await expect.poll(told).toHaveLength(replay ? 0 : 2);
});
