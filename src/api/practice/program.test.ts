/*
 * Follows a program through its life on a test server: built from an analysed minute, worked
 * through step by step, and compared with a repeated minute on day 7. Time passes only by moving
 * the server's clock, so the order of calls inside a test matters. The last two tests cover
 * answers that break the schema and the arithmetic of choosing and comparing criteria, the latter
 * without a server.
 */
import { expect, test } from "vitest";
import type { CriterionScores } from "../schemas/criteria";
import { buildProgramComparison, weakestTwoCriteria } from "../schemas/program";
import { analyseMinute, signInToTestServer } from "../testing";
import { getFirstMinuteEligibility } from "./practice";
import { buildProgram, completeProgramStep, getProgram, repeatProgramDay } from "./program";

const DAY_MS = 24 * 60 * 60 * 1000;
/**
 * The mean is 300 / 5 = 60, and the two lowest are structure and specificity, which become the
 * focus.
 */
const SCORES = { goalFit: 60, clarity: 70, structure: 40, specificity: 50, vocabulary: 80 };

test("a program is made from a minute about oneself, and its days open one by one", async () => {
  const server = await signInToTestServer();
  const { token, sent, send } = server;
  expect(await getProgram(token)).toEqual({ program: null });
  // No minute has been analysed yet, so there is nothing to build from.
  await expect(buildProgram(token)).rejects.toMatchObject({ code: "PROGRAM_NO_ANALYSIS" });

  const program = await buildProgram(token, await analyseMinute(server, SCORES));
  expect(await getProgram(token)).toEqual({ program });
  expect({ program }).toEqual(await sent("GET /v1/me/program"));
  expect(program).toMatchObject({
    focus: ["structure", "specificity"],
    baselineScores: SCORES,
    todayIndex: 1,
    daysDone: 0,
  });
  // Fourteen days in all, of which only the first is open.
  expect(program.days.map(({ state }) => state)).toEqual(["open", ...Array(13).fill("upcoming")]);
  await expect(buildProgram(token)).rejects.toMatchObject({ status: 409, code: "PROGRAM_ACTIVE" });

  const ends = [];
  // Sent one after another, with steps 0 and 2 repeated. A repeat neither fails nor counts twice:
  // the day is completed by its third distinct step, and sending that step again still answers
  // true.
  for (const step of [0, 0, 1, 2, 2]) ends.push(await completeProgramStep(token, 1, step));
  expect(ends.map(({ dayCompleted }) => dayCompleted)).toEqual([false, false, false, true, true]);
  expect(ends.at(-1)?.program).toMatchObject({ daysDone: 1 });
  // Finishing day 1 does not open day 2 on the same date; the clock has to move first.
  await expect(completeProgramStep(token, 2, 0)).rejects.toMatchObject({ status: 409 });

  await send("POST /local/clock", { advanceMs: DAY_MS });
  expect((await completeProgramStep(token, 2, 0)).program).toMatchObject({ todayIndex: 2 });
});

test("after a week the minute is said again, and compared with the first", async () => {
  const server = await signInToTestServer();
  const { token, send } = server;
  await buildProgram(token, await analyseMinute(server, SCORES));
  expect(await getFirstMinuteEligibility(token)).toMatchObject({ reason: "already_used" });
  // Day 1 is the day of building, so six days later it is day 7.
  await send("POST /local/clock", { advanceMs: 6 * DAY_MS });
  const offer = { eligible: true, reason: "ok", programRepeatDay: 7 };
  expect(await getFirstMinuteEligibility(token)).toEqual(offer);

  // Structure rises from 40 to 90, which lifts the mean by 50 / 5 = 10, from 60 to 70.
  const sessionId = await analyseMinute(server, { ...SCORES, structure: 90 });
  const repeat = await repeatProgramDay(token, 7, sessionId);
  expect(repeat.comparison).toMatchObject({ day: 7, before: 60, after: 70, delta: 10 });
  expect(repeat.program.days[6]).toMatchObject({
    state: "done",
    today: true,
    repeat: { sessionId },
  });
  // The screen may well ask twice.
  expect(await repeatProgramDay(token, 7, sessionId)).toEqual(repeat);
  // The repeated minute has used up the day's offer.
  expect(await getFirstMinuteEligibility(token)).toMatchObject({ reason: "already_used" });
  // The same session that served day 7 is refused for day 6.
  await expect(repeatProgramDay(token, 6, sessionId)).rejects.toMatchObject({ status: 409 });
});

test("an answer of another shape is the server's failure", async () => {
  const server = await signInToTestServer();
  const { token, send, sent } = server;
  await buildProgram(token, await analyseMinute(server));
  const { program } = await sent("GET /v1/me/program");
  const mismatch = { status: 503, code: "PROGRAM_SHAPE" };

  // The rest pattern makes a new object, so program itself keeps its days for the second half of
  // the test.
  const { days: _, ...without } = program;
  await send("POST /local/faults", { path: "/v1/me/program", body: { program: without } });
  await expect(getProgram(token)).rejects.toMatchObject(mismatch);
  // Everything else is as the server sent it, so the 31 alone makes the schema refuse the program.
  program.days[0].steps[0].minutes = 31;
  await send("POST /local/faults", { path: "/v1/me/program/*", body: { program } });
  await expect(completeProgramStep(token, 1, 0)).rejects.toMatchObject(mismatch);
});

test("a program works on the two weakest criteria, in their order when they are equal", () => {
  // Numbers are given in the order of the keys below: the first is for goalFit, the last for
  // vocabulary.
  const scores = (...all: number[]) =>
    Object.fromEntries(
      ["goalFit", "clarity", "structure", "specificity", "vocabulary"].map((key, i) => [
        key,
        all[i],
      ]),
    ) as CriterionScores;
  // Structure is lowest with 40; goalFit and clarity tie at 50, and goalFit comes first in the
  // order.
  expect(weakestTwoCriteria(scores(50, 50, 40, 60, 70))).toEqual(["structure", "goalFit"]);
  expect(weakestTwoCriteria(scores(5, 5, 5, 5, 5))).toEqual(["goalFit", "clarity"]);
  // The means are 62.4 and 66.8, shown as 62 and 67. The delta is 5, the difference of the rounded
  // figures; rounding the raw 4.4 would give 4 and contradict the two numbers beside it.
  const baseline = scores(60, 62, 63, 63, 64);
  const repeat = scores(66, 67, 67, 67, 67);
  const comparison = buildProgramComparison({ day: 7, baseline, repeat });
  expect(comparison).toMatchObject({ before: 62, after: 67, delta: 5 });
  expect(comparison.rows[0]).toEqual({
    key: "goalFit",
    label: "Цель",
    before: 60,
    after: 66,
    delta: 6,
  });
});
