/*
 * Plays level challenges over HTTP: passing one, giving one back, letting one expire, telling a
 * story by cues, and starting what is open at each of five levels. The helper openOn sets the
 * clock shortly before the day ends, chooses the levels that people begin at and wraps the calls.
 * Moving the clock by 40 minutes therefore crosses into the next day, which several tests rely on.
 */
import { expect, test } from "vitest";
import { TRAINER_KEYS } from "../../src/core/trainer-key";
import { openTestServer } from "../testing";

const CALL = "/v1/me/level-challenges";

async function openOn(from: Record<string, number> = {}) {
  const server = await openTestServer();
  const { send } = server;
  // Half an hour before the app day ends
  await send("POST /local/clock", { now: "2026-03-09T01:30:00Z" });
  const token = await server.signUp();
  // With tasksFirst off, challenges open without the practice that a level otherwise asks for.
  // This has to come before the first question about a trainer, because the starting level is
  // stored then.
  await send("PUT /local/content/levels", { from, tasksFirst: false });
  const post = async (path: string, body: object) => (await send(`POST ${path}`, body, token)).body;
  // Calls that leave out the request id share lc-1, so a repeated start is the same request and
  // gets the same attempt.
  const start = async (trainer: string, requestId = "lc-1") =>
    (await post(`${CALL}/${trainer}/start`, { requestId })).attempt;
  const finish = (trainer: string, attemptId: string) =>
    post(`${CALL}/${trainer}/finish`, { attemptId });
  const view = async (trainer: string) =>
    (await send(`GET ${CALL}/${trainer}`, undefined, token)).body;
  return { send, post, start, finish, view, token };
}

/**
 * 4000 characters are above the 2000 that the server needs before it counts a recording as heard.
 */
const audio = { audioBase64: "A".repeat(4000), audioFormat: "webm" };

test("three cards that are heard raise diction by a level, once a day and once for each request", async () => {
  const { post, start, finish, view, send } = await openOn();
  const attempt = await start("tongue");
  expect((await start("tongue")).id).toBe(attempt.id);
  expect(await post(`${CALL}/tongue/start`, { requestId: "lc-2" })).toMatchObject({
    error: "CHALLENGE_PENDING",
    attemptId: attempt.id,
  });
  expect(attempt.cards).toHaveLength(3);
  // No take has been recorded, so there is nothing to decide, and the attempt stays pending.
  expect(await finish("tongue", attempt.id)).toMatchObject({ error: "TAKES_NOT_READY" });

  for (const { takeId } of attempt.cards) {
    const heard = await post("/v1/diction/challenge-take", { takeId, ...audio });
    expect(heard).toMatchObject({ measured: true, duplicate: false });
  }
  const end = await finish("tongue", attempt.id);
  expect(end).toMatchObject({
    attempt: { outcome: "passed" },
    transition: { from: 1, to: 2, raised: true },
    ceremony: { level: 2 },
  });
  // The transition is stored with the attempt, so finishing again repeats it and raises nothing
  // further.
  expect((await finish("tongue", attempt.id)).transition).toEqual(end.transition);
  expect((await view("tongue")).challenge).toMatchObject({
    level: 2,
    next: { status: "tomorrow" },
  });
  expect(await post(`${CALL}/tongue/start`, { requestId: "lc-3" })).toEqual({
    error: "CHALLENGE_USED_TODAY",
  });
  await send("POST /local/clock", { advanceMs: 40 * 60 * 1000 });
  expect((await view("tongue")).challenge.next.status).toBe("open");
});

test("what was not recorded ends with its day, and what was given back costs nothing", async () => {
  const { post, start, finish, view, send } = await openOn();
  const given = await start("speech");
  await post(`${CALL}/speech/abandon`, { attemptId: given.id });
  expect((await view("speech")).challenge.next.status).toBe("open");
  // A new request id is needed here: lc-1 would bring back the attempt that was just given up.
  const late = await start("speech", "lc-2");
  await send("POST /local/clock", { advanceMs: 40 * 60 * 1000 });
  // No takes came in and the day is over, so this very call first fails the attempt as expired and
  // then reports it.
  expect((await finish("speech", late.id)).attempt).toMatchObject({
    outcome: "failed",
    result: { reason: "expired" },
  });
});

test("a tall tale is told cue by cue, and a cue that ran out is missed", async () => {
  const { post, start, finish, send } = await openOn({ erudition: 3 });
  const { id: attemptId } = await start("erudition");
  const step = (action: string, index: number) =>
    post(`${CALL}/erudition/story`, { attemptId, action, index });
  expect((await step("begin", 0)).story).toMatchObject({ count: 8, cue: { index: 0 }, closed: 0 });
  // Nine seconds are more than the cue's turn and its allowance, so the answer to cue 0 closes it
  // as missed.
  await send("POST /local/clock", { advanceMs: 9000 });
  expect((await step("said", 0)).story).toMatchObject({ cue: { index: 1 }, closed: 1 });
  // Cues 1 to 7 are answered at once. Together with the missed one that makes 7 of 8, the value in
  // the result below.
  for (let index = 1; index < 8; index++) await step("said", index);
  expect((await finish("erudition", attemptId)).attempt).toMatchObject({
    outcome: "failed",
    result: { firstMiss: { checkId: "answered", value: 7 } },
  });
});

test("every challenge that the app has can be begun, and says what it hands out", async () => {
  for (const level of [1, 2, 3, 4, 5]) {
    const from = Object.fromEntries(TRAINER_KEYS.map((trainer) => [trainer, level]));
    // The starting level is used only while an account has none stored, so every level gets a new
    // account.
    const { start, view } = await openOn(from);
    for (const trainer of TRAINER_KEYS) {
      const { challenge } = await view(trainer);
      const { status, targetLevel } = challenge.next;
      const next = challenge.challenges.find(
        (one: { targetLevel: number }) => one.targetLevel === targetLevel,
      );
      // Challenges that are a streak are passed by practising on successive days and can't be
      // started by hand.
      if (status !== "open" || next.mechanic === "streak") continue;
      const attempt = await start(trainer);
      expect(attempt, `${trainer}.${targetLevel}`).toMatchObject({ outcome: "pending" });
      expect(attempt.takeIds).toHaveLength(next.takes);
    }
  }
});
