/*
 * Runs the API functions against a local test server, and the upload also against a stubbed fetch.
 * Most tests begin with openRecording, which leaves a signed-in speaker with a started recording;
 * from there they follow a talk to its analysis, reach the daily limit and feed in malformed
 * answers.
 */
import { expect, test, vi } from "vitest";
import { signInToTestServer } from "../../api/testing";
import { randomUuid } from "../../core/util/random-uuid";
import {
  acceptLiveSpeechConsent,
  cancelLiveRecording,
  finishLiveRecording,
  forgetLiveRecording,
  getLiveRecording,
  getLiveSpeechState,
  listLiveRecordings,
  requestChunkSlot,
  startLiveRecording,
  transcribeLiveChunk,
  uploadLiveChunk,
} from "./live-talk-api";
import { chunkChecksum } from "./recorder/upload-queue";

/**
 * Consent comes before the start, with the version that the server has just named. The plan is
 * returned as well, so that a test can repeat the same start or vary it.
 */
async function openRecording() {
  const server = await signInToTestServer();
  const { token } = server;
  const { consent } = await getLiveSpeechState(token);
  await acceptLiveSpeechConsent(token, consent.version);
  const plan = { clientRecordingId: randomUuid(), mode: "my_speech", plannedMinutes: 10 } as const;
  const { id } = await startLiveRecording(token, plan);
  return { ...server, id, plan };
}

test("a talk from its consent to a deleted text", async () => {
  const { token, id, plan, sent, send } = await openRecording();
  // Repeating a start with the same clientRecordingId gives the same recording, so a start whose
  // answer was lost can be sent again.
  expect((await startLiveRecording(token, plan)).id).toBe(id);
  const sound = new Blob(["a minute of speech"], { type: "audio/webm" });
  const slot = await requestChunkSlot(token, id, {
    index: 0,
    mimeType: "audio/webm;codecs=opus",
    byteSize: sound.size,
    checksumSha256: await chunkChecksum(sound),
    durationSec: 60,
  });
  await uploadLiveChunk(slot.uploadUrl, sound, "audio/webm;codecs=opus");
  const [put] = (await send("GET /local/calls?path=/v1/uploads/*&method=PUT")).body;
  expect(put).toMatchObject({ status: 200 });
  // The storage must not learn whose sound it gets, so the session's header may not go along.
  expect(put.headers).not.toHaveProperty("authorization");
  await transcribeLiveChunk(token, id, 0);

  const talk = { durationSec: 60, chunkCount: 1, marks: [5] };
  expect((await finishLiveRecording(token, id, talk)).status).toBe("processing");
  // The analysis is ready only after some time; the server's clock is moved on instead of waiting.
  await send("POST /local/clock", { advanceMs: 10_000 });
  const recording = await getLiveRecording(token, id);
  // Compared with the raw answer, because the schema drops keys that it doesn't know: a field
  // missing from it would show here.
  expect(recording).toEqual(await sent(`GET /v1/live-speech/recordings/${id}`));
  expect(recording).toMatchObject({ status: "done", marks: [5], hasText: true });
  expect(await listLiveRecordings(token)).toEqual([recording]);
  expect(await forgetLiveRecording(token, id)).toMatchObject({ analysis: null, hasText: false });
  expect((await getLiveSpeechState(token)).today).toMatchObject({ recordings: 1, minutes: 1 });
});

test("a day has its limits, and a recording without sound says so", async () => {
  const { token, id, plan } = await openRecording();
  await cancelLiveRecording(token, id, "NO_AUDIO");
  expect(await getLiveRecording(token, id)).toMatchObject({
    status: "failed",
    failureReason: "NO_AUDIO",
  });
  const next = () => startLiveRecording(token, { ...plan, clientRecordingId: randomUuid() });
  // The recording from openRecording counts although it was cancelled, so four more make five and
  // the sixth is refused.
  for (let count = 1; count < 5; count += 1) await next();
  await expect(next()).rejects.toMatchObject({ code: "DAILY_RECORDINGS" });
  expect((await getLiveSpeechState(token)).minutes.maxPlan).toBe(0);
});

// Both status and wording decide. "Conflict" with 409 says nothing of an existing object, and
// "exists" with 500 has the wrong status, so both are failures.
test.each([
  [409, "The resource already exists", true],
  [400, "Duplicate", true],
  [409, "The bucket does not exist", false],
  [400, "That object doesn't exist", false],
  [409, "Conflict", false],
  [500, "exists", false],
])("a storage that answers %s «%s»: stored is %s", async (status, reason, isStored) => {
  vi.stubGlobal("fetch", async () => new Response(reason, { status }));
  const upload = uploadLiveChunk("https://storage.example/1", new Blob(["a"]), "audio/webm");
  if (isStored) await upload;
  else await expect(upload).rejects.toMatchObject({ status, code: "LIVE_SPEECH_UPLOAD_FAILED" });
});

test("an answer of another shape is refused as a whole", async () => {
  const { token, id, sent, send } = await openRecording();
  const recording = await sent(`GET /v1/live-speech/recordings/${id}`);
  const path = `/v1/live-speech/recordings/${id}`;
  // All of it fits the schema but atSec: 3601 is one second past the hour that a talk may last.
  const analysis = {
    summary: "Да",
    strengths: [],
    focus: { title: "а", tip: "б", quote: null },
    moments: [{ atSec: 3601, quote: "", note: "в" }],
    metrics: { words: 1, wordsPerMinute: 1, fillerCount: 0, speechPercent: 1 },
  };
  // Each change is laid over a real recording, so the one wrong field alone causes the refusal.
  for (const change of [{ status: "paused" }, { analysis }]) {
    await send("POST /local/faults", { path, status: 200, body: { ...recording, ...change } });
    await expect(getLiveRecording(token, id)).rejects.toMatchObject({
      status: 503,
      code: "LIVE_SPEECH_SHAPE",
    });
  }
});
