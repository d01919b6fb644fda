/*
 * Runs two tests against a server opened for each. The first walks lists of calls with a guest's
 * token and compares the outcome of each call. The second follows one guest from a first recording
 * to a sign-in, then looks through the account's own token for what the guest left behind.
 */
import { randomUUID } from "node:crypto";
import { expect, test } from "vitest";
import { openTestServer } from "./testing";

test("guests start, are analysed and leave; the rest asks them to sign in, however it is spelled", async () => {
  const { send, signUp } = await openTestServer();
  const token = await signUp({ guest: true, onboarded: false });
  // Shrinks a reply to one word, "yes" or the error code, so that one comparison covers both
  // lists.
  const answerTo = async (call: string, body?: object) => {
    const { status, body: answer } = await send(call, body, token);
    return status === 200 ? "yes" : answer.error;
  };
  for (const call of [
    "GET /v1/native/bootstrap",
    "GET /v1/native/me/quotas",
    "GET /v1/me/quotas",
    "GET /v1/speech/limits",
    "POST /v1/native/me/export",
    "GET /v1/legal",
    "POST /v1/auth/refresh",
  ]) {
    // The call is part of the compared pair so that a failure names it.
    expect([call, await answerTo(call)]).toEqual([call, "yes"]);
  }
  for (const call of [
    "GET /v1/native/me/stats",
    "GET /v1/me/stats",
    "GET /v1/native/shared/courses",
    "GET /v1/native/site/me/program",
    "GET /v1/speech/score-trend",
    "PUT /v1/me/reminder-prefs",
  ]) {
    expect([call, await answerTo(call)]).toEqual([call, "GUEST_SIGN_IN_REQUIRED"]);
  }
});

test("what a guest has done goes to the account that they sign in to", async () => {
  // Phones sign in only where there is a page for them, whichever it is.
  const { send } = await openTestServer({ client: "built", folder: "." });
  const signIn = async (way: string, guestId?: string) =>
    (await send("POST /local/shell/session", { way, guestId })).body;
  // Signing in once beforehand makes the account exist, so the guest's later sign-in has something
  // to merge into.
  await signIn("apple");

  const guest = await signIn("guest");
  const take = {
    scenarioId: "first-phrase",
    scenarioTitle: "Фраза о себе",
    scenarioPrompt: "Скажите, кто вы",
    targetOutcome: "Представиться",
    mode: "voice",
    audioBase64: "A".repeat(64),
    audioFormat: "webm",
    audioDurationSec: 24,
    saveToHistory: true,
    consentVersion: "voice-ai-v1",
    clientSessionId: randomUUID(),
    firstRunPhrase: true,
  };
  const { sessionId } = (await send("POST /v1/speech/analyze", take, guest.accessToken)).body;
  const spoken = { scenarioId: take.scenarioId, fillerCount: 2 };
  await send("POST /v1/native/me/coach-progress", spoken, guest.accessToken);
  const quiz = { quizVersion: "v1", answers: {} };
  await send("POST /v1/native/onboarding/complete", quiz, guest.accessToken);

  // The guest's id goes along with the sign-in, which is what ties the two accounts together.
  const { accessToken, guestOutcome } = await signIn("apple", guest.userId);
  expect(guestOutcome).toBe("merged");
  const found = await send(`GET /v1/speech/sessions/${sessionId}`, undefined, accessToken);
  expect(found.status).toBe(200);
  const { body } = await send("GET /v1/native/me/progress", undefined, accessToken);
  // The account has practised nothing itself, so a streak of 1 has to come from the guest's day.
  expect(body.streak.current).toBe(1);
  const { me } = (await send("GET /v1/native/bootstrap", undefined, accessToken)).body;
  expect(me.profile.status).toBe("active");
});
