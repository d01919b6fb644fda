/*
 * Checks the wording of challenges and the life of an attempt. The first tests hand made-up bars,
 * checks and measures to the wording functions and compare the Russian text. The last two sign in
 * to a test server and set up the levels first, then go through start, refusal, replacement and
 * takes, and make sure that a verdict holds back while the microphone is busy.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { signInToTestServer } from "../../api/testing";
import { challengeFor } from "../../api/trainers/challenges/table";
import { acquireMicBusy } from "../../core/bridge/mic-busy";
import { pause } from "../../core/util/pause";
import { launchOf } from "../../ui/state/testing";
import { beginAttempt, followVerdict, startChallenge } from "./attempt";
import { type ChallengeCheckResult, fetchTrainerChallenges } from "./challenges-api";
import { conditionsLine, firstMissLine, verdictRows } from "./result/check-words";
import { dictionTakeLine, readingTakeLine } from "./take-words";

/**
 * A missed score check, 55 where 60 is needed; each test overrides just the fields it is about.
 */
const result = (own: Partial<ChallengeCheckResult>): ChallengeCheckResult => ({
  checkId: "score",
  label: "Оценка",
  take: 0,
  value: 55,
  op: "gte",
  need: 60,
  max: null,
  passed: false,
  skipped: false,
  hidden: false,
  ...own,
});

test("the table words its highest levels by the bars", () => {
  expect(challengeFor("trainer", 7)).toBeNull();
  expect(challengeFor("trainer", 5)).toMatchObject({
    id: "trainer.5",
    name: "Три темы подряд",
    inARow: { need: 3, bar: 75, label: "3 раза подряд от 75", standalone: false },
  });
  expect(challengeFor("situation", 6)?.inARow?.label).toBe("3 раза подряд «По делу» от 85");
  expect(challengeFor("retell", 6)).toMatchObject({ ready: false, inARow: { standalone: true } });
  // With six topics instead of three, the name loses its number, which would otherwise be wrong.
  const bars = { masterScore: 75, masterStreak: 6, guruScore: 85, guruStreak: 4 };
  expect(challengeFor("trainer", 5, bars)?.name).toBe("Темы подряд");
  expect(challengeFor("voice_warmup", 6, bars)).toMatchObject({
    mechanic: "streak",
    task: "Делайте разминку 28 дней подряд.",
  });
});

// The rows cover the plain wording, a pace, a decimal comma with an upper limit, and a range whose
// lower end is missed. The %# puts the row's index into the title.
test.each([
  [result({}), "Оценка 55, нужно 60"],
  [result({ checkId: "read-pace", value: 0.5 }), "Прочитали на 100% быстрее обычного"],
  [
    result({ checkId: "fillers", op: "lte", value: 5.3, need: 4 }),
    "«э-э» в минуту 5,3, можно до 4",
  ],
  [
    result({ checkId: "seconds", op: "between", value: 20, need: 25, max: 47 }),
    "Время 0:20, нужно 0:25–0:47",
  ],
])("a miss says what was measured and what is needed: %#", (miss, line) => {
  expect(firstMissLine(miss)).toBe(line);
});

test("takes and checks are worded as they were measured", () => {
  // The share is cut down and not rounded up, so 0.85 reads as 8 of 10. The pace keeps one
  // decimal, 2.54 as 2,5, and drops a zero: 3.04 reads as 3.
  const measure = { measured: true, heardShare: 0.85, wordsPerSec: 2.54, readToEnd: true };
  expect(dictionTakeLine(measure)).toBe("Разборчиво 8 из 10 · 2,5 слова/с");
  expect(dictionTakeLine({ ...measure, wordsPerSec: 3.04 })).toMatch(/3 слова\/с$/);
  expect(readingTakeLine({ ...measure, readToEnd: false }, "keywords")).toBe("До конца не дошли");
  // Takes count from 0 but are shown from 1, so the second row is named "2.". Only the first of
  // the two passes; with a failed score added, the last line counts 1 of 3.
  const heard = [0, 1].map((take) =>
    result({ checkId: "heard", take, value: 0.9, need: 0.8, passed: take === 0 }),
  );
  expect(verdictRows(heard)[1]).toMatchObject({
    name: "2. Разборчиво",
    value: "9 из 10",
    need: "нужно от 8 из 10",
  });
  const range = result({ checkId: "range", value: 0, need: 2 });
  expect(verdictRows([range])[0]).toMatchObject({ value: "0 нот", need: "нужно от 2 нот" });
  expect(firstMissLine(range)).toBe("Шире первой разминки 0 нот, нужно 2 ноты");
  expect(conditionsLine("Лифт", [...heard, result({})])).toBe("Лифт: 1 условия из 3");
});

test("a start is repeated for the same attempt, and a decided one makes room for the next", async () => {
  const { token, send, sent } = await signInToTestServer();
  await send("PUT /local/content/levels", { from: {}, tasksFirst: false });
  const first = await startChallenge(token, "tongue");
  // The repeat must equal the first start, attempt id included. That rests on an id kept in
  // localStorage, which is why clearing it below leads to a refusal.
  expect(await startChallenge(token, "tongue")).toEqual(first);
  if (!first.ok) throw new Error("not started");
  const view = await fetchTrainerChallenges(token, "tongue");
  expect(view.challenge.next).toMatchObject({
    status: "pending",
    pendingAttemptId: first.attempt.id,
  });

  // On another device the day's id is unknown.
  localStorage.clear();
  const [item] = view.challenge.challenges;
  if (!item) throw new Error("no path");
  const refusal = { kind: "pending", attemptId: first.attempt.id };
  expect(await beginAttempt(token, item, "tongue")).toEqual(refusal);
  // Naming the pending attempt as replaced lets a new one begin, and null stands for no refusal.
  expect(await beginAttempt(token, item, "tongue", { replaces: first.attempt.id })).toBeNull();

  const second = await startChallenge(token, "tongue");
  if (!second.ok) throw new Error("not started");
  // All takes of the second attempt are sent and no finish is called; even so, the next start is
  // refused until tomorrow.
  for (const takeId of second.attempt.takeIds) {
    const audioBase64 = "A".repeat(4000);
    await sent("POST /v1/diction/challenge-take", { takeId, audioBase64, audioFormat: "webm" });
  }
  expect(await startChallenge(token, "tongue")).toEqual({ ok: false, why: { kind: "tomorrow" } });
});

test("a verdict that comes while somebody speaks into the next trainer waits for the microphone", async () => {
  const { token, send, sent } = await signInToTestServer();
  await send("PUT /local/content/levels", { from: {}, tasksFirst: false });
  const start = await startChallenge(token, "tongue");
  if (!start.ok) throw new Error("not started");
  const { id, takeIds } = start.attempt;
  for (const takeId of takeIds) {
    const audioBase64 = "A".repeat(4000);
    await sent("POST /v1/diction/challenge-take", { takeId, audioBase64, audioFormat: "webm" });
  }

  // The microphone is taken before the verdict is followed; the other way round, the verdict could
  // come through first.
  const [endSpeaking, onVerdict] = [acquireMicBusy(), vi.fn()];
  // followVerdict returns its own stop function, so following ends even when an expectation fails.
  onTestFinished(followVerdict(token, launchOf("tongue", id, { takeIds }), onVerdict));
  // Leaves time for a verdict to arrive; without the pause the next check would pass before
  // anything could have happened.
  await pause(2500);
  expect(onVerdict).not.toHaveBeenCalled();
  endSpeaking();
  await vi.waitFor(() => expect(onVerdict).toHaveBeenCalledOnce(), 5000);
});
