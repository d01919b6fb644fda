import { expect, test } from "vitest";
import { openTestServer } from "./testing";

test("guests start, are analysed and leave; the rest asks them to sign in, however it is spelled", async () => {
  const { send, signUp } = await openTestServer();
  const token = await signUp({ guest: true, onboarded: false });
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
