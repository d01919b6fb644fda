/*
 * Checks how one take is sent and how the coach's answer is turned into a result or an error. The
 * first two tests talk to a test server, steered through `/local/...` calls that set the
 * transcript, move the clock or make a path fail. The others use a fake network, which lets them
 * give malformed or silent answers and count what went out.
 */
import { expect, test, vi } from "vitest";
import { signInToTestServer } from "../../api/testing";
import { fakeNetwork } from "../../core/api/testing";
import { randomUuid } from "../../core/util/random-uuid";
import { signIn } from "../../core/util/testing";
import { recordedRequest, writtenRequest } from "../testing";
import { analyzeSpeech, analyzeTake, isQueuedAnalyzeResult } from "./analyze";

/**
 * Serves both as the fault that the server is told to give and as the error expected back, the
 * same pair that `isKnownTake` looks for.
 */
const KNOWN = { status: 409, code: "COACH_SESSION_ALREADY_EXISTS" };

test("a take comes back analysed, and sent again it is the same one", async () => {
  const { token, send, sent } = await signInToTestServer();
  await send("POST /local/takes", { transcript: "Я за город, потому что там театр." });
  const request = recordedRequest();
  const answer = await analyzeSpeech(token, request);
  expect(answer).toEqual(await sent("POST /v1/speech/analyze", request));

  // How long it took is told afterwards, and nobody waits for that.
  const reports = async () =>
    (await send("GET /local/calls?path=*/client-timing")).body.map(
      (call: { body: object }) => call.body,
    );
  await expect.poll(reports).toEqual([{ clientMs: expect.any(Number) }]);
});

test("what became of a take that the coach knows already is read from its session", async () => {
  const { token, send } = await signInToTestServer();
  const request = recordedRequest();
  await send("POST /local/takes", { queuedMs: 1000, transcript: "Я за город." });
  const queued = await analyzeSpeech(token, request);
  expect(isQueuedAnalyzeResult(queued)).toBe(true);
  // `analyzeSpeech` passes the 409 on as it is. Only `analyzeTake` goes on to read the session.
  await expect(analyzeSpeech(token, request)).rejects.toMatchObject(KNOWN);
  expect(await analyzeTake(token, request)).toEqual(queued);

  const refuse = () => send("POST /local/faults", { path: "/v1/speech/analyze", ...KNOWN });
  // Far beyond the 1000 ms of `queuedMs`, so the session has its analysis by now and no longer
  // reads as queued.
  await send("POST /local/clock", { advanceMs: 10_000 });
  await refuse();
  const { sessionId } = queued;
  const analysis = expect.objectContaining({ version: "coach-analysis-v1" });
  const transcript = "Я за город.";
  expect(await analyzeTake(token, request)).toEqual({ sessionId, transcript, analysis });

  await refuse();
  // No session belongs to a new id, so the lookup gives null and the first 409 is thrown again.
  const unknown = { ...request, clientSessionId: randomUuid() };
  await expect(analyzeTake(token, unknown)).rejects.toMatchObject(KNOWN);

  // While nobody can say what became of it, it must not seem to be gone: it would be sent as another.
  await refuse();
  const path = "/v1/speech/sessions/by-client/*";
  await send("POST /local/faults", { path, status: 503, times: 9 });
  await expect(analyzeTake(token, request)).rejects.toMatchObject({ status: 503 });
});

test("a recording that is too large never leaves the device, a long text does", async () => {
  const network = fakeNetwork(() => 503);
  const token = signIn("anna");
  // Each "A" adds one character to the JSON, so `withLength(n)` makes a body of exactly n
  // characters.
  const empty = JSON.stringify(recordedRequest({ audioBase64: "" })).length;
  const withLength = (length: number) =>
    recordedRequest({ audioBase64: "A".repeat(length - empty) });

  const tooLarge = { status: 413, code: "AUDIO_TOO_LARGE" };
  // The limit itself still passes: 3,800,001 characters throw before any call, 3,800,000 go out
  // and meet the 503.
  await expect(analyzeSpeech(token, withLength(3_800_001))).rejects.toMatchObject(tooLarge);
  expect(network).toHaveLength(0);
  await expect(analyzeSpeech(token, withLength(3_800_000))).rejects.toMatchObject({ status: 503 });
  const text = "а".repeat(3_900_000);
  const written = analyzeSpeech(token, writtenRequest({ text }));
  await expect(written).rejects.toMatchObject({ status: 503 });
});

test("an answer of another shape is a failure of the server", async () => {
  // The HTTP status is 200, but "running" fits neither schema, so `analyzeSpeech` makes the 503
  // itself.
  fakeNetwork(() => Response.json({ status: "running", sessionId: randomUuid() }));
  const failure = { status: 503, code: "COACH_TEMPORARILY_UNAVAILABLE" };
  await expect(analyzeSpeech(signIn("anna"), recordedRequest())).rejects.toMatchObject(failure);
});

test("a recording has more time than a text, and silence ends both", async () => {
  vi.useFakeTimers();
  fakeNetwork(() => "silent");
  const token = signIn("anna");
  const waits = [recordedRequest(), writtenRequest()].map(async (request) => {
    const start = Date.now();
    await expect(analyzeSpeech(token, request)).rejects.toMatchObject({ code: "COACH_TIMEOUT" });
    return Date.now() - start;
  });
  // Both requests started before the clock moved, so one advance beyond the longer limit ends
  // both, and each measures its own wait.
  await vi.advanceTimersByTimeAsync(120_000);
  expect(await Promise.all(waits)).toEqual([100_000, 60_000]);
  vi.useRealTimers();
});
