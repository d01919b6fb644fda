/*
 * Checks the rules of the first run without drawing a screen: the reducer's moves, going on after
 * a reload, reading a stored run, the answers for the server, the path and the home screen hint.
 * Most cases are table rows that name only the fields differing from a new run started at 1.
 * Storage is in memory, so no test depends on another's saved run.
 */
import { expect, test } from "vitest";
import { memoryStorage } from "../../core/util/testing";
import { buildV9QuizAnswers } from "./answers";
import { isHomeHintDue } from "./home-hint";
import { buildV9Path } from "./path";
import {
  createV9FirstRunState,
  loadV9FirstRunState,
  reduceV9FirstRun,
  resumeV9FirstRunState,
  type V9FirstRunAction,
  type V9FirstRunState,
} from "./v9-state";

const at = (fields: Partial<V9FirstRunState>) => ({ ...createV9FirstRunState(1), ...fields });
/**
 * Has no quizStep, so it stands at the first question with the later answers already filled in,
 * just as quiz_edit leaves it.
 */
const ANSWERED = { stage: "role", role: "student", improve: "diction", weekDays: 5 } as const;

// Each row is a state, an action and the state expected. Skipping the first question clears the
// role and opens the second; skipping the third drops the week days and opens the path. In the row
// with both asks true, messages come first.
test.each<[Partial<V9FirstRunState>, V9FirstRunAction, Partial<V9FirstRunState>]>([
  [{ stage: "speak", micRefused: true }, { type: "recorded" }, { stage: "analyzing" }],
  [
    { stage: "analyzing" },
    { type: "analysis_ready", sessionId: "s", at: 9, reward: true },
    { stage: "reward", sessionId: "s", resultAt: 9 },
  ],
  [ANSWERED, { type: "quiz_skip" }, { ...ANSWERED, role: null, quizStep: 2 }],
  [
    { ...ANSWERED, quizStep: 3 },
    { type: "quiz_skip" },
    { stage: "path", role: "student", improve: "diction", quizStep: 3 },
  ],
  [{ stage: "path", quizStep: 2 }, { type: "back" }, { stage: "role", quizStep: 2 }],
  [{ stage: "role", quizStep: 2 }, { type: "back" }, { stage: "role" }],
  [{ stage: "role", sessionId: "s" }, { type: "back" }, { stage: "result", sessionId: "s" }],
  [{ ...ANSWERED, stage: "path", quizStep: 3 }, { type: "quiz_edit" }, ANSWERED],
  [
    { stage: "path" },
    { type: "path_continue", askMessages: true, askReminders: true, at: 9 },
    { stage: "messages" },
  ],
  [{ stage: "speak" }, { type: "later", at: 9 }, { stage: "done", finishedAt: 9 }],
])("%o and %o give %o", (from, action, to) => {
  // The strict comparison tells an absent field from an undefined one, so it also proves that
  // cleared fields are really removed.
  expect(reduceV9FirstRun(at(from), action)).toStrictEqual(at(to));
});

// The first and last rows fail on the stage. The pick answers question 2 while question 1 is open,
// and "back" has no analysed phrase to return to.
test.each<[Partial<V9FirstRunState>, V9FirstRunAction]>([
  [{ stage: "role" }, { type: "analysis_ready", sessionId: "late", at: 9 }],
  [{ stage: "role" }, { type: "quiz_pick", answer: { step: 2, improve: "diction" } }],
  [{ stage: "role" }, { type: "back" }],
  [
    { stage: "done", finishedAt: 5 },
    { type: "later", at: 9 },
  ],
])("%o is not changed by %o", (from, action) => {
  const state = at(from);
  // Wants the very same object, not an equal copy.
  expect(reduceV9FirstRun(state, action)).toBe(state);
});

// A refused microphone leads to the questions only from a speaking stage; on the path it changes
// nothing.
test.each<[Partial<V9FirstRunState>, string]>([
  [{ stage: "analyzing" }, "speak"],
  [{ stage: "analyzing", micRefused: true }, "role"],
  [{ stage: "reward" }, "result"],
  [{ stage: "path", micRefused: true }, "path"],
])("%o goes on at %s after a reload", (saved, stage) => {
  expect(resumeV9FirstRunState(at(saved)).stage).toBe(stage);
});

test("a stored run loses its wrong fields, and only without a stage or a start all of it", () => {
  function load(record: object) {
    const storage = memoryStorage();
    storage.setItem("sanvel.first-run-v9.v1:anna", JSON.stringify(record));
    return loadV9FirstRunState("anna", storage);
  }
  // An unknown role turns into null, 4 is neither a quiz step nor a week goal, and 1 is not
  // `true`, so only `improve` survives.
  const odd = { role: "pilot", quizStep: 4, weekDays: 4, improve: "diction", micRefused: 1 };
  expect(load({ stage: "role", startedAt: 1, ...odd })).toStrictEqual(
    at({ stage: "role", improve: "diction" }),
  );
  // The text "1" is not converted to a number, and without a start the whole record is refused.
  expect(load({ stage: "role", startedAt: "1" })).toBeNull();
  expect(load({ stage: "quiz", startedAt: 1 })).toBeNull();
});

test("the server hears only the answers that were given", () => {
  expect(buildV9QuizAnswers("founder", { improve: "diction", weekDays: 5 })).toStrictEqual({
    role: "founder",
    goal: "work",
    improve: ["diction"],
    week_days: "5",
  });
  expect(buildV9QuizAnswers("other")).toStrictEqual({ role: "other" });
});

// A star marks the chosen station: "diction" adds one after the minute, while "fillers" marks the
// minute itself. Without levels the impromptu answer has no reward, and with three days a week
// neither has the month, which leaves four.
test.each([
  ["diction", "phrase minute tongue* impromptu retell voice month"],
  ["fillers", "phrase minute* impromptu retell voice month"],
] as const)("the path of who wants to improve %s", (improve, keys) => {
  const path = buildV9Path({ phraseDone: true, polish: true, levels: false, improve, weekDays: 3 });
  expect(path.map(({ key, chosen }) => (chosen ? `${key}*` : key)).join(" ")).toBe(keys);
  expect(path.at(-1)?.text).toBe("4 недели по 3 дня");
  expect(path.filter(({ reward }) => reward).map(({ key }) => key)).toEqual([
    "phrase",
    "minute",
    "retell",
    "voice",
  ]);
});

// The run ends at 00:05 on 1 March. At 23:59 the hint is not due, but two minutes later it is,
// although 24 hours have still not passed.
test("the hint about the home screen waits for the device's midnight", () => {
  const finishedAt = new Date(2026, 2, 1, 0, 5).getTime();
  const isDue = (now: Date) =>
    isHomeHintDue({ finishedAt, now: now.getTime(), alreadyOffered: false, status: "missed" });
  expect(isDue(new Date(2026, 2, 1, 23, 59))).toBe(false);
  expect(isDue(new Date(2026, 2, 2, 0, 1))).toBe(true);
});
