/*
 * Runs the opening of a program against a test server whose clock and faults the tests control,
 * and checks the titles and texts made from a program. Each test starts with a new sign-in, its
 * own session storage and one analysed minute, from which a program can be built.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { analyseMinute, signInToTestServer } from "../../api/testing";
import { memoryStorage } from "../../core/util/testing";
import { saveProgramStep } from "../../ui/state/practice/program-requests";
import { loadProgram, openProgramAt, type ReadyProgram } from "./program-opening";
import {
  comparisonOf,
  initialProgramDay,
  isProgramFinished,
  programCompareText,
  programStepTitle,
} from "./program-view";

vi.mock("../../core/bridge/haptics");

const DAY_MS = 24 * 60 * 60 * 1000;
/**
 * Structure (58) and goalFit (60) are the two lowest, and the first test expects them as the focus
 * in that order.
 */
const BASELINE = { goalFit: 60, clarity: 62, structure: 58, specificity: 66, vocabulary: 66 };

let server: Awaited<ReturnType<typeof signInToTestServer>>;
let minute = "";

beforeEach(async () => {
  server = await signInToTestServer();
  vi.stubGlobal("sessionStorage", memoryStorage());
  minute = await analyseMinute(server, BASELINE);
});

/**
 * The default is evaluated at each call, so it takes the `minute` that `beforeEach` has just set.
 */
const fromMinute = (buildFromSessionId = minute, onBuilding = () => {}) =>
  openProgramAt(server.token, { source: "first_minute", buildFromSessionId }, onBuilding);
/**
 * The cast checks nothing: if the opening ends in another stage, `program` is undefined and the
 * test fails further on.
 */
const built = async () => ((await fromMinute()) as ReadyProgram).program;
const fail = (method: string, path: string, status: number, code?: string) =>
  server.send("POST /local/faults", { method, path, status, code });

test("a first minute builds a program, or finds the one that is running", async () => {
  const first = await built();
  expect(first.focus).toEqual(["structure", "goalFit"]);
  const onBuilding = vi.fn();
  // The running program is returned before the building starts, which is why `onBuilding` stays
  // silent.
  expect(await fromMinute(minute, onBuilding)).toMatchObject({ program: { id: first.id } });
  expect(onBuilding).not.toHaveBeenCalled();

  // Day 15 is past the end and there are no days to look in, so the first day to show falls back
  // to 14.
  const runOut = { ...first, todayIndex: 15, days: [] };
  expect([isProgramFinished(runOut), initialProgramDay(runOut)]).toEqual([true, 14]);
  // Fourteen days on, the first program is over and the same minute builds another.
  await server.send("POST /local/clock", { advanceMs: 14 * DAY_MS });
  expect((await built()).id).not.toBe(first.id);
});

// The POST rows refuse the build, the GET rows the look for a running program before it.
// PROGRAM_ACTIVE makes the opening load the existing program; there is none here, so the build
// error remains.
test.each([
  ["POST", 409, "PROGRAM_NO_ANALYSIS", { stage: "empty", reason: "no_analysis" }],
  [
    "POST",
    409,
    "PROGRAM_ACTIVE",
    { stage: "error", message: "Не получилось собрать программу. Попробуйте ещё раз." },
  ],
  ["GET", 404, "FEATURE_DISABLED", { stage: "empty", reason: "none" }],
  ["GET", 400, "OTHER", { stage: "error", message: "Не удалось загрузить программу." }],
])("%s refused with %i %s", async (method, status, code, opened) => {
  await fail(method, "/v1/me/program", status, code);
  expect(await fromMinute()).toEqual(opened);
});

test("the way back from a step ticks it once, and a failure leaves it open", async () => {
  const { id: programId } = await built();
  const doneAfter = async (index: number) => {
    // Leaves the note that a step was opened, which the next opening takes up and ticks.
    saveProgramStep({ programId, day: 1, index });
    const { program } = (await fromMinute()) as ReadyProgram;
    return program.days[0]?.steps.map(({ done }) => done);
  };
  expect(await doneAfter(0)).toEqual([true, false, false]);
  await fail("POST", "*/complete", 400);
  // The refused tick falls back to a plain load: step 1 stays open, and step 0 keeps its tick from
  // before.
  expect(await doneAfter(1)).toEqual([true, false, false]);
  expect((await built()).days[0]?.steps[1]?.done).toBe(false);
});

test("a repeated minute is compared with the first, by the server and by the app alike", async () => {
  await built();
  // Six days after day 1 comes day 7, the day of the repeat.
  await server.send("POST /local/clock", { advanceMs: 6 * DAY_MS });
  await loadProgram(server.token); // renews the sign-in
  const scores = { goalFit: 70, clarity: 62, structure: 66, specificity: 68, vocabulary: 68 };
  const repeatDone = { day: 7, sessionId: await analyseMinute(server, scores) };
  const opened = (await openProgramAt(
    server.token,
    { source: "repeat", repeatDone },
    () => {},
  )) as ReadyProgram;
  // The plain means of the scores are 62.4 and 66.8, shown as 62 and 67. The delta of 5 fits the
  // rounded numbers; the raw gap is only 4.4.
  expect(opened).toMatchObject({ day: 7, comparison: { before: 62, after: 67, delta: 5 } });
  const seventh = opened.program.days[6];
  // The app works the comparison out again from the program alone and must get what the server
  // sent.
  expect(seventh && comparisonOf(opened.program, seventh)).toEqual(opened.comparison);
});

// Only the `diction_cards` title counts the cards of its target. The warm-up has a fixed text, so
// it says 3 although the target has 5.
test.each([
  ["diction_cards", 1, "Дикция: 1 карточка"],
  ["diction_cards", 5, "Дикция: 5 карточек"],
  ["diction_warmup", 5, "Дикция: 3 карточки"],
] as const)("a %s step of %i cards", (kind, cards, title) => {
  const target = { screen: "tongue_deck", dictionMode: "simple_sounds", cards } as const;
  expect(programStepTitle({ kind, target, minutes: 2, done: false })).toBe(title);
});

test("a comparison promises something better only where a row is", () => {
  // The cast is enough because the text depends only on the total delta and the deltas of the
  // rows.
  const textOf = (delta: number, ...changes: number[]) =>
    programCompareText({
      delta,
      rows: changes.map((change) => ({ delta: change })),
    } as Parameters<typeof programCompareText>[0]);
  expect([textOf(-6, -12, 2), textOf(-6, -12, -2), textOf(0, 0, 0)]).toEqual([
    "Балл ниже — так бывает, посмотрите, что уже лучше",
    "Балл ниже — так бывает, сравните две записи",
    "Балл почти не изменился — сравните две записи",
  ]);
});
