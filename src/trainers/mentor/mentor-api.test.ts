/*
 * Runs the mentor client against a test server, from starting a talk to its place in the history.
 * Each test signs in anew, so sessions and cached scenarios don't carry over between tests.
 * Requests under /local steer or inspect the server: they move its clock, list the calls it got
 * and plant faulty answers.
 */
import { expect, test, vi } from "vitest";
import { signInToTestServer } from "../../api/testing";
import { randomUuid } from "../../core/util/random-uuid";
import {
  ackMentorOperation,
  DEFAULT_MENTOR_SCENARIOS,
  endMentorSession,
  loadMentorDisclosure,
  loadMentorScenarios,
  sendMentorTurn,
  startMentorSession,
} from "./mentor-api";

/**
 * Every call makes a new turnId and so a new turn. To test a retry, keep the returned object and
 * send it again.
 */
const spoken = () => ({
  turnId: randomUuid(),
  audioBase64: "GkXfo59ChoEBQveBAULygQ",
  audioFormat: "webm" as const,
  audioDurationSec: 2.4,
  bargedIn: true as const,
});

test("a whole talk: started once, answered aloud, ended with one result and kept in the history", async () => {
  const { token, sent, send } = await signInToTestServer();
  // A leading space and 600 letters: the client trims first and then cuts, so exactly 500 letters
  // must arrive.
  const start = { clientSessionId: randomUuid(), userGoal: ` ${"ц".repeat(600)}` };
  const session = await startMentorSession(token, start);
  // The same clientSessionId must lead back to the same session.
  expect((await startMentorSession(token, start)).sessionId).toBe(session.sessionId);
  const [call] = (await send("GET /local/calls?path=/v1/speech/session/start")).body;
  expect(call.body).toMatchObject({
    scenarioId: "ai-mentor-voice",
    saveToHistory: true,
    userGoal: "ц".repeat(500),
  });

  await send("POST /local/takes", { times: 3 });
  const turn = spoken();
  const answer = await sendMentorTurn(token, session.sessionId, turn);
  expect(answer.transcript).not.toBe("");
  expect(answer.reply.audioBase64).toMatch(/^\/\/M/); // an MP3's first bytes
  // The same object carries the same turnId, so the repeat must bring the earlier answer.
  expect(await sendMentorTurn(token, session.sessionId, turn)).toEqual(answer);
  await ackMentorOperation(token, session.sessionId, answer.operationId ?? "");
  // The const assertion keeps bargedIn as the literal false, which selects the written form of the
  // turn type.
  const written = { turnId: randomUuid(), text: "Завтра созвон", bargedIn: false } as const;
  expect((await sendMentorTurn(token, session.sessionId, written)).transcript).toBe(written.text);

  // 74,600 ms is 74.6 s, which rounds to 75. The check is a lower bound because the test's own
  // running time may add to it.
  await send("POST /local/clock", { advanceMs: 74_600 });
  const result = await endMentorSession(token, session.sessionId, { reason: "user" });
  expect(Math.round(result.elapsedSec ?? 0)).toBeGreaterThanOrEqual(75);
  // Ending twice must give an equal result, and the history below must still hold a single entry.
  expect(await endMentorSession(token, session.sessionId, { reason: "user" })).toEqual(result);
  const { items } = await sent("GET /v1/speech/sessions");
  expect(items.map((item: { id: string }) => item.id)).toEqual([session.sessionId]);
  await expect(sendMentorTurn(token, session.sessionId, spoken())).rejects.toMatchObject({
    code: "MENTOR_SESSION_EXPIRED",
  });
});

test("a talk without a spoken turn gets no confidence and no place in the history", async () => {
  const { token, sent } = await signInToTestServer();
  const { sessionId } = await startMentorSession(token, { clientSessionId: randomUuid() });
  const { analysis } = await endMentorSession(token, sessionId);
  // mentorFixOf withholds the improved answer at this confidence.
  expect(analysis.confidence).toBe(0);
  expect((await sent("GET /v1/speech/sessions")).items).toEqual([]);
});

test("scenarios: the server's valid ones, each once; else the usual three", async () => {
  const { token, sent, send } = await signInToTestServer();
  expect(await loadMentorScenarios(token)).toEqual(
    (await sent("GET /v1/ai-mentor/scenarios")).items,
  );
  await loadMentorScenarios(token);
  // Two requests are the loader's first read and the direct one above. A third would mean that the
  // second load missed the cache.
  expect((await send("GET /local/calls?path=/v1/ai-mentor/scenarios")).body).toHaveLength(2);

  const title = "Первая";
  // Only the first item survives, trimmed. The second repeats its id, the third has a capital
  // letter in the id, and the fourth has a blank title.
  const odd = [
    { id: " ai-mentor ", title: ` ${title} ` },
    { id: "ai-mentor", title: "Вторая" },
    { id: "ai-Mentor", title },
    { id: "ai-mentor-x", title: " " },
  ];
  for (const [items, expected] of [
    [odd, [{ id: "ai-mentor", title }]],
    ["none", DEFAULT_MENTOR_SCENARIOS],
  ]) {
    // A new account for each case, since the list is cached by token. The one-time answer is set
    // after sign-in, so that the loader's request takes it.
    const other = await signInToTestServer();
    vi.spyOn(globalThis, "fetch").mockResolvedValueOnce(Response.json({ items }));
    expect(await loadMentorScenarios(other.token)).toEqual(expected);
  }
});

test("answers that lack what a talk needs are failures", async () => {
  const { token, sent, send } = await signInToTestServer();
  const { voiceConsentVersion } = await loadMentorDisclosure(token);
  expect(voiceConsentVersion).toBe(
    (await sent("GET /v1/speech/mentor-disclosure")).voiceConsentVersion,
  );

  // Started before any fault is planted, because the turn cases below need a real session.
  const { sessionId } = await startMentorSession(token, { clientSessionId: randomUuid() });
  const fault = (path: string, status: number, body: object) =>
    send("POST /local/faults", { path, status, body });
  // A maxSec of zero isn't positive, and softEndSec and greeting are absent, so parsing must throw
  // despite the status 200.
  await fault("/v1/speech/session/start", 200, { sessionId, remainingSec: 180, maxSec: 0 });
  await expect(startMentorSession(token, { clientSessionId: randomUuid() })).rejects.toThrow();
  await fault("/v1/speech/session/*/turn", 200, { transcript: "Да", reply: {} });
  await expect(sendMentorTurn(token, sessionId, spoken())).rejects.toThrow();
  // 202 counts as success in HTTP, yet here it must reject with its code so that the caller can
  // tell a pending answer from a finished one.
  await fault("/v1/speech/session/*/turn", 202, { error: "MENTOR_OPERATION_PENDING" });
  await expect(sendMentorTurn(token, sessionId, spoken())).rejects.toMatchObject({
    status: 202,
    code: "MENTOR_OPERATION_PENDING",
  });
});
