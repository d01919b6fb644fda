/*
 * Runs the reporting of rounds and diction attempts against a test server that can be told to
 * fail. A test signs in, queues faults through `/local/faults`, reports practice, and then looks
 * at the history, the call log or the count of unsent reports. Faults with `times` are used up by
 * matching requests, so the number and order of calls matter. Reports that don't get through wait
 * under their account until `reportUnsentPractice` sends them.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { forgetServerTime, noteServerTime } from "../../core/server-time";
import { setCurrentSession } from "../../core/session/scope";
import { signIn } from "../../core/util/testing";
import { signInToTestServer } from "../testing";
import {
  getDictionSummary,
  getMeJson,
  getTrainerRounds,
  patchTrainerRoundRating,
  postDictionAttempt,
  reportTrainerRound,
  reportUnsentPractice,
} from "./rounds";
import { countUnsentReports } from "./unsent-reports";

const ROUND = {
  topicId: "t1",
  mode: "speech",
  speakElapsedSec: 40,
  clientRoundId: "8a1b7a5e-0000-4000-8000-000000000001",
} as const;

test("a round counts once, and its rating finds it", async () => {
  const { token, sent } = await signInToTestServer();
  const { clientRoundId } = ROUND;
  // The rating goes out before its round exists. The call still returns true, and the history read
  // further down shows the 4 on the round.
  expect(await patchTrainerRoundRating(token, { clientRoundId, selfRating: 4 })).toBe(true);
  const details = { topicTitle: "Зонт", prompter: "full", resultHits: 2, readToEnd: true };
  const first = await reportTrainerRound(token, { ...ROUND, ...details });
  expect(first).toMatchObject({ created: true, xpApplied: true, xpGained: 5, totalRounds: 1 });
  // The same `clientRoundId` again: no new round, no points, and the totals stay as they were.
  expect(await reportTrainerRound(token, ROUND)).toEqual({
    created: false,
    xpApplied: false,
    xpGained: 0,
    totalXp: first?.totalXp,
    totalRounds: 1,
  });

  const rounds = await getTrainerRounds(token);
  const { items } = await sent("GET /v1/me/trainer-rounds?limit=5");
  // The app's rounds leave out `prompter` and `readToEnd`, so they are taken off the server's item
  // before comparing. `resultTotal` stands before the spread, so a value from the server would win
  // over null.
  const [{ prompter, readToEnd, ...item }] = items;
  expect(rounds).toEqual([{ resultTotal: null, ...item }]);
  expect(rounds).toMatchObject([{ ...ROUND, topicTitle: "Зонт", selfRating: 4, resultHits: 2 }]);
  expect(await getMeJson(token, "/v1/me/stats")).toMatchObject({ practicesCompleted: 1 });
});

test("what was practised in a dead spot of the network still counts", async () => {
  const { token, send } = await signInToTestServer();
  // Each path fails once, in a different way. Both calls below still resolve with `created: true`,
  // so the repeat happens inside the call and the caller doesn't notice it.
  await send("POST /local/faults", { path: "/v1/trainer/rounds", drop: true });
  await send("POST /local/faults", { path: "/v1/diction/attempts", status: 502 });
  const card = { cardId: "1", mode: "simple_sounds", tempo: "fast", selfRating: "clean" } as const;

  const [round, attempt] = await Promise.all([
    reportTrainerRound(token, ROUND),
    postDictionAttempt(token, { ...card, clientAttemptId: "1" }),
  ]);
  expect(round).toMatchObject({ created: true, totalRounds: 1 });
  expect(attempt).toMatchObject({ created: true });
});

test("what ended without a line counts later, once and under its own account", async () => {
  const { token, send, accountId } = await signInToTestServer();
  const { clientRoundId } = ROUND;
  const card = { cardId: "1", mode: "simple_sounds", tempo: "fast", selfRating: "clean" } as const;
  await send("POST /local/faults", { path: "/v1/trainer/rounds*", status: 502, times: 4 });
  await send("POST /local/faults", { path: "/v1/diction/attempts", drop: true, times: 3 });
  const attempt = postDictionAttempt(token, { ...card, durationSec: 7, clientAttemptId: "1" });
  // The two differ when all tries fail: the diction attempt rejects, while the round must resolve,
  // or `Promise.all` would fail the test.
  await Promise.all([reportTrainerRound(token, ROUND), expect(attempt).rejects.toThrow()]);
  expect(await patchTrainerRoundRating(token, { clientRoundId, selfRating: 4 })).toBe(true);

  await reportUnsentPractice(signIn("somebody else"));
  // Makes the first account current again after the other one's run, which must not have sent
  // anything: the history is still empty.
  setCurrentSession({ provider: "telegram", accountId, accessToken: token, expiresIn: 3600 });
  expect(await getTrainerRounds(token)).toEqual([]);

  // Two overlapping runs and a third after them must still leave one round and one recorded
  // attempt.
  await Promise.all([reportUnsentPractice(token), reportUnsentPractice(token)]);
  await reportUnsentPractice(token);
  expect(await getTrainerRounds(token)).toMatchObject([{ clientRoundId, selfRating: 4 }]);
  expect((await getDictionSummary(token)).modes).toContainEqual(
    expect.objectContaining({ recorded: 1 }),
  );
  const calls = async () => (await send("GET /local/calls?path=/v1/trainer/rounds")).body.length;
  const before = await calls();
  // With nothing left to send, a run makes no request for rounds at all.
  await reportUnsentPractice(token);
  expect(await calls()).toBe(before);
});

test.each([
  ["a phone that slept for a day", -24 * 3600_000],
  ["a phone's clock that is an hour ahead", 3600_000],
])("a round outlasts %s", async (_, serverAheadMs) => {
  const { token, send } = await signInToTestServer();
  // The noted server time outlives a test, so it is dropped even when an expectation fails.
  onTestFinished(forgetServerTime);
  await send("POST /local/faults", { path: "/v1/trainer/rounds", status: 502, times: 4 });
  // The round is stored while the server's time is known to differ, and its age is read after that
  // is forgotten. In the first row a stamp in server time would look 7.5 days old at the first
  // count, yet the round must still be there.
  noteServerTime(Date.now() + serverAheadMs);
  await reportTrainerRound(token, ROUND);
  forgetServerTime();
  // Only `Date` is faked, so real timers keep running. The round still waits at 6.5 days and is
  // gone at 7.5.
  vi.useFakeTimers({ toFake: ["Date"], now: Date.now() + 6.5 * 24 * 3600_000 });
  onTestFinished(() => void vi.useRealTimers());
  expect(countUnsentReports(token)).toBe(1);
  vi.setSystemTime(Date.now() + 24 * 3600_000);
  expect(countUnsentReports(token)).toBe(0);
});

const PAGE = "<!doctype html><title>Wi-Fi</title>";

test.each([
  ["the server finds the app too old", 426, JSON.stringify({ error: "CLIENT_UPGRADE_REQUIRED" })],
  ["a firewall answers in its place", 403, PAGE],
  ["a hotel's Wi-Fi answers with its own page", 200, PAGE],
])("a round waits while %s, and is no reason to try the next", async (_, status, text) => {
  const { token, send } = await signInToTestServer();
  // Enough failures to outlast the tries of both reports, so that two rounds are waiting.
  await send("POST /local/faults", { path: "/v1/trainer/rounds", status: 502, times: 6 });
  await reportTrainerRound(token, ROUND);
  await reportTrainerRound(token, { ...ROUND, clientRoundId: "2" });

  const type = status === 426 ? "application/json" : "text/html; charset=utf-8";
  // Builds a new `Response` for each call, because a body can be read only once.
  const answer = () => new Response(text, { status, headers: { "content-type": type } });
  const line = vi.spyOn(globalThis, "fetch").mockImplementation(async () => answer());
  await reportUnsentPractice(token);
  // One request for two waiting rounds: such an answer ends the run, and neither round is lost.
  expect(line).toHaveBeenCalledOnce();
  line.mockRestore();
  expect(countUnsentReports(token)).toBe(2);

  await reportUnsentPractice(token);
  expect(countUnsentReports(token)).toBe(0);
  expect(await getTrainerRounds(token)).toHaveLength(2);
});

test("an older server gets the round with fewer fields, until it takes it", async () => {
  const { token, send } = await signInToTestServer();
  const refuse = (times: number, status = 400) =>
    send("POST /local/faults", { path: "/v1/trainer/rounds", times, status });
  const bodies = async () =>
    (await send("GET /local/calls?path=/v1/trainer/rounds")).body.map(
      ({ body }: { body: object }) => Object.keys(body).length,
    );

  // Three refusals with 400 make the report shrink by one field each time, from 7 to 4, and the
  // fourth body is taken.
  await refuse(3);
  const round = { ...ROUND, topicTitle: "", prepSec: 0, prompter: "full", readToEnd: false };
  expect(await reportTrainerRound(token, round)).toMatchObject({ created: true });
  expect(await bodies()).toEqual([7, 6, 5, 4]);

  // `ROUND` has only its four basic fields, so nothing can be left out: one try, then null.
  await refuse(1);
  expect(await reportTrainerRound(token, ROUND)).toBeNull();
  // A 409 doesn't lead to a smaller body: the log gains a single 7 and the result is null.
  await refuse(1, 409);
  expect(await reportTrainerRound(token, round)).toBeNull();
  expect(await bodies()).toEqual([7, 6, 5, 4, 4, 7]);
});

test("a history that can't be read is empty, unless somebody needs to know", async () => {
  const { token, send } = await signInToTestServer();
  const row = { ...ROUND, id: "1", completedAt: "2026-03-09T10:00:00Z", selfRating: 6 };
  // Only the first row comes through, with its rating of 6 read as null. The ones with an unknown
  // mode and an empty date are left out.
  const items = [row, { ...row, mode: "quiz" }, { ...row, completedAt: "" }];
  await send("POST /local/faults", { path: "*rounds", body: { items } });
  expect(await getTrainerRounds(token)).toMatchObject([{ id: "1", selfRating: null }]);

  // One fault for each of the two reads. A 403 is not tried again, or the first read would use up
  // both and the strict one would not see it.
  await send("POST /local/faults", { path: "*rounds", status: 403, times: 2 });
  expect(await getTrainerRounds(token)).toEqual([]);
  await expect(getTrainerRounds(token, 20, { strict: true })).rejects.toMatchObject({
    status: 403,
  });
});

test("three clean cards in a row open the fast tempo", async () => {
  const { token, send, sent } = await signInToTestServer();
  // The stumble breaks the row, so the three clean cards are the last three and the fifth reply
  // unlocks. Each attempt is sent twice below; if repeats counted, the fourth card would already
  // unlock.
  const ratings = ["clean", "stumble", "clean", "clean", "clean"] as const;
  const replies = [];
  for (const [index, selfRating] of ratings.entries()) {
    const attempt = {
      clientAttemptId: `8a1b7a5e-0000-4000-8000-00000000000${index}`,
      cardId: `card-${index}`,
      mode: "simple_sounds",
      tempo: "normal",
      selfRating,
      durationSec: 7,
    } as const;
    replies.push(await postDictionAttempt(token, attempt));
    expect(await postDictionAttempt(token, attempt)).toMatchObject({ created: false });
  }
  expect(replies.map(({ justUnlocked }) => justUnlocked)).toEqual([
    false,
    false,
    false,
    false,
    true,
  ]);

  const calls = "GET /local/calls?path=*summary";
  // The first read after an attempt gives the summary from that attempt's reply, and the log shows
  // no request for it.
  expect(await getDictionSummary(token)).toEqual(replies.at(-1)?.summary);
  expect((await send(calls)).body).toHaveLength(0);
  expect(await getDictionSummary(token)).toEqual(await sent("GET /v1/diction/attempts/summary"));
  expect(replies.at(-1)?.summary.modes[1]).toMatchObject({
    clean: 4,
    recorded: 5,
    fastUnlocked: true,
  });

  // A success status is not enough: a body without the expected fields must reject, and the error
  // keeps the status 201.
  await send("POST /local/faults", { path: "*attempts", status: 201, body: { ok: true } });
  const odd = { clientAttemptId: "1", cardId: "1", mode: "simple_sounds", tempo: "fast" } as const;
  await expect(postDictionAttempt(token, { ...odd, selfRating: "clean" })).rejects.toMatchObject({
    status: 201,
    message: "Invalid diction attempt reply",
  });
});
