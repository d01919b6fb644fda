/*
 * Checks what is sent for a run and what a refusal leads to. The requests take the whole path:
 * find a known id or use "new", make the attempt, build the request from both. Runs from the
 * history come out of the reducer's "opened" event and aren't put together by hand, so the two
 * modules are tested as a pair. Two tables follow: errors with the step of the wait and the
 * wording they lead to, and the time that a clarifying question leaves.
 */
import { expect, test } from "vitest";
import { ApiRequestError } from "../../../core/api/errors";
import { readTrainingSession } from "../../../results/history/training-session";
import { takeFailureOf } from "../../../voice/send/take-failure";
import { SELF_INTRO_SCENARIO } from "../scenarios";
import { clarifyAnswerSec, secondsUpToRu, withClarifySuffix } from "./clarify";
import { coachErrorCopy, monitorStepOf } from "./failure";
import { reduceRun } from "./reducer";
import { attemptOf, buildRequest, knownClientId } from "./request";
import { type CoachRun, newRun } from "./run";

/**
 * Zero seconds is on purpose: the request has to report at least 1.
 */
const take = {
  blob: new Blob(["а".repeat(40)]),
  format: "webm",
  features: null,
  seconds: 0,
} as const;
const spoken: CoachRun = { ...newRun(SELF_INTRO_SCENARIO.id), take };
/**
 * The drawn listener is there in each case, so that a repeat can show that it leaves it out.
 */
const setting = {
  scenario: SELF_INTRO_SCENARIO,
  role: "Врач",
  entrySetting: { characterId: "hurry" },
};
/**
 * The 1 is the start time of the attempt, which buildRequest doesn't read.
 */
const requestOf = (run: CoachRun) =>
  buildRequest(run, attemptOf(run, knownClientId(run) ?? "new", 1), setting);

/**
 * The stored prompt ends with the question of that time, so a repeat has to strip it to get back
 * to "Задача".
 */
const saved = readTrainingSession({
  id: "s0",
  scenarioId: SELF_INTRO_SCENARIO.id,
  scenarioTitle: "Тогда",
  context: { scenarioPrompt: withClarifySuffix("Задача", "Когда?"), userGoal: "Цель: та же" },
});
/**
 * Opening leaves the take of the given run in place, so a repeat can be sent as a recording
 * straight away.
 */
function opened(kind: "resume" | "repeat", secondClientId?: string) {
  if (!saved) throw new Error("unreadable");
  return reduceRun(spoken, { type: "opened", origin: { kind, session: saved, secondClientId } });
}

test("a take goes with its notes, its listener and its question", async () => {
  // Context and purpose are blank and give no line, and " Совет " loses its spaces. The empty
  // training object is what a first attempt sends.
  expect(await requestOf({ ...spoken, listener: " Совет ", question: "Сколько?" })).toMatchObject({
    userGoal: "Роль: Врач\nСлушатель: Совет",
    entrySetting: { characterId: "hurry" },
    scenarioPrompt: `${SELF_INTRO_SCENARIO.prompt}\n\nПосле первого ответа задан уточняющий вопрос: «Сколько?». Вторая часть записи — ответ на него. Разбирайте обе части как один ответ.`,
    audioDurationSec: 1,
    training: {},
  });
});

test("a repeat has the task of before, without its question and without a drawn listener", async () => {
  const request = await requestOf(opened("repeat"));
  expect(request).toMatchObject({
    scenarioTitle: "Тогда",
    scenarioPrompt: "Задача",
    userGoal: "Цель: та же",
    repeatOfSessionId: "s0",
  });
  // toMatchObject overlooks extra fields, so the absence needs a check of its own.
  expect(request).not.toHaveProperty("entrySetting");
});

test("a second recording that had failed, and the take of a challenge, go under their given ids", async () => {
  // The take is put back after the event, because "second_attempt_began" clears it. With
  // lastRequest null, the id can only come from the origin.
  const second = {
    ...reduceRun(opened("resume", "child"), { type: "second_attempt_began" }),
    take,
  };
  expect(await requestOf(second)).toMatchObject({
    clientSessionId: "child",
    training: { firstSessionId: "s0" },
  });
  // The setting of the challenge wins over the drawn "hurry", because the request goes under the
  // challenge's own takeId.
  const challenge = { takeId: "issued", attemptId: "a", setting: { characterId: "tough" } };
  expect(await requestOf({ ...spoken, challenge })).toMatchObject({
    clientSessionId: "issued",
    entrySetting: { characterId: "tough" },
  });
});

/**
 * None of the patterns below would accept this message, so the wording must come from the code,
 * the status or the kind of error.
 */
const refusal = (status: number, code: string) =>
  new ApiRequestError(status, "server's words", code);

test.each([
  [refusal(400, "INVALID_COACH_REQUEST"), "finish", /^Не удалось отправить запись/],
  [refusal(413, "AUDIO_TOO_LARGE"), "finish", /короче — до трёх минут — и/],
  [refusal(409, "COACH_SESSION_ALREADY_EXISTS"), "pause", /^Не удалось разобрать запись/],
  [refusal(503, "COACH_TEMPORARILY_UNAVAILABLE"), "interrupted", /^Не удалось получить разбор/],
  [new TypeError("Load failed"), "interrupted", /^Разбор не успел/],
  [refusal(422, "COACH_SPEECH_NOT_HEARD"), "finish", /^Не расслышали речь/],
])("%s: the wait is told %s", (error, step, copy) => {
  // Derived from the error and not written in the table, so the two inputs of monitorStepOf can't
  // contradict each other.
  const failure = takeFailureOf(error);
  const kept = Promise.resolve(false);
  expect(monitorStepOf({ kind: "failed", failure, error, kept, saved: kept })).toBe(step);
  // The 180 matters only for "AUDIO_TOO_LARGE", where it has to give three minutes.
  expect(coachErrorCopy(error, "voice", 180)).toMatch(copy);
});

// The rows fit the time left, held between 0 and 30: 180 − 159 is 21, the 80 seconds left at 100
// count as 30, and 190 is past the end and gives 0. They also cover the Russian endings, as 21
// takes another form than 11.
test.each([
  [100, "30 секунд"],
  [159, "21 секунды"],
  [169, "11 секунд"],
  [190, "0 секунд"],
])("a question at %i s of three minutes leaves up to %s", (askedAt, words) => {
  expect(secondsUpToRu(clarifyAnswerSec(askedAt, 180))).toBe(words);
});
