/*
 * Tests the recorder and the upload queue apart from each other and from the screen, on a fake
 * clock. The recorder runs against a fake page, whose recorders write the span they covered into
 * their sound, so gaps and order can be read from the text. The queue gets small stand-alone
 * functions for addresses and uploads that fail in a set way. The checks are about what is kept
 * when something fails, and when the queue gives up or goes on waiting.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { ApiRequestError } from "../../../core/api/errors";
import type { LiveStopReason } from "../live-talk-model";
import { type LiveChunk, LiveRecorder } from "./live-recorder";
import { FakeRecorder, fakeRecorderEnv } from "./testing";
import { LiveUploadQueue } from "./upload-queue";

/**
 * Collects what the recorder reports, and hands out the parts of the fake page so that a test can
 * hide it or break a recorder.
 */
function openRecorder({ maxSeconds = 3600 } = {}) {
  const page = fakeRecorderEnv();
  const chunks: LiveChunk[] = [];
  const ends: { reason: LiveStopReason; durationSec: number; chunks: number }[] = [];
  const recorder = new LiveRecorder({
    env: page.env,
    chunkSeconds: 60,
    maxSeconds,
    onChunk: (chunk) => chunks.push(chunk),
    onStopped: (end) => ends.push(end),
  });
  return { recorder, chunks, ends, ...page };
}

const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

beforeEach(() => {
  vi.useFakeTimers({ now: 0 });
  // Vitest runs a function returned from beforeEach as the cleanup after the test.
  return () => vi.useRealTimers();
});

test("two and a half minutes are three chunks without a gap, and the end comes after the last", async () => {
  const { recorder, chunks, ends, track } = openRecorder();
  // The refused start leaves nothing behind, so the same recorder can start properly once it has
  // its microphone.
  expect(() => recorder.start()).toThrow("MIC_NOT_ACQUIRED");
  await recorder.acquire();
  recorder.start();
  await pass(65);
  expect(recorder.mark()).toBe(65);
  await pass(85);
  recorder.stop("user");
  // The stop itself doesn't report the end. The sound of the third segment is still to come, and
  // only the next step of the clock brings it.
  expect(ends).toEqual([]);
  await pass(1);

  expect(chunks.map(({ index, durationSec }) => [index, durationSec])).toEqual([
    [0, 60],
    [1, 60],
    [2, 30],
  ]);
  // Each text begins where the one before it ended, which shows that no second falls between two
  // chunks.
  expect(await Promise.all(chunks.map(({ bytes }) => bytes.text()))).toEqual([
    "0-60",
    "60-120",
    "120-150",
  ]);
  expect(ends).toEqual([{ reason: "user", durationSec: 150, chunks: 3 }]);
  expect(track.stop).toHaveBeenCalled();
  // A second stop changes nothing: no mark can be set any more, and the one from second 65 is
  // still there.
  recorder.stop("hidden");
  expect([recorder.mark(), recorder.markSeconds()]).toEqual([undefined, [65]]);
});

// The limit of 90 seconds gives chunks of 60 and 30, the other cases one chunk of 30. That is why
// the last chunk has 30 seconds in each of them.
test.each<[string, LiveStopReason, number]>([
  ["the planned length is reached", "limit", 90],
  ["the page is hidden", "hidden", 30],
  ["the recorder fails", "error", 30],
  ["the microphone goes away", "error", 30],
])("the recording ends by itself when %s, and what was said is kept", async (why, reason, sec) => {
  const { recorder, recorders, chunks, ends, leave } = openRecorder({ maxSeconds: 90 });
  await recorder.acquire();
  recorder.start();
  await pass(30);
  if (why === "the page is hidden") leave();
  if (why === "the recorder fails") recorders[0]?.onerror?.();
  // Stops the fake recorder behind the class's back. It is still the current one then, which the
  // recorder takes for a microphone that has gone.
  if (why === "the microphone goes away") recorders[0]?.stop();
  // Runs past the limit of 90 seconds as well, so a timer that was left running would show up as a
  // second end.
  await pass(100);
  expect(ends).toEqual([{ reason, durationSec: sec, chunks: chunks.length }]);
  expect(chunks.at(-1)?.durationSec).toBe(30);
});

test("a microphone that is gone before the first word ends the recording too", async () => {
  const { recorder, ends, track } = openRecorder();
  vi.spyOn(FakeRecorder.prototype, "start").mockImplementationOnce(() => {
    throw new Error("NotSupportedError");
  });
  await recorder.acquire();
  recorder.start();
  // No time passes before this check: the first segment was never counted as pending, so the end
  // is reported within start() itself.
  expect(ends).toEqual([{ reason: "error", durationSec: 0, chunks: 0 }]);
  expect(track.stop).toHaveBeenCalled();
});

const chunk = (index: number): LiveChunk => ({
  index,
  bytes: new Blob([String(index)]),
  mimeType: "audio/webm",
  durationSec: 60,
});
const offline = new TypeError("Failed to fetch");
const failure = (status: number) => new ApiRequestError(status, "refused", "NO");

test("chunks go one by one and in order, each until it is there or refused for good", async () => {
  // The statuses each address answers with, one per attempt. An empty list means success. Chunk 0
  // gets through on its fourth attempt, chunk 1 is refused at once with 403, and chunk 2 is given
  // up after four failures.
  const answers: Record<string, number[]> = {
    "0": [500, 500, 500],
    "1": [403],
    "2": [500, 500, 500, 500],
    "3": [],
  };
  const arrived: [string, number][] = [];
  let underWay = 0;
  const progress = vi.fn();
  const queue = new LiveUploadQueue({
    chunkUrl: async ({ index }) => ({ index, path: "", token: "", uploadUrl: `${index}` }),
    async put(uploadUrl, bytes) {
      underWay += 1;
      // Fails if a second upload begins before the first is over. The await below leaves room for
      // such an overlap to happen.
      expect(underWay).toBe(1);
      await Promise.resolve();
      underWay -= 1;
      const status = answers[uploadUrl]?.shift();
      if (status) throw failure(status);
      arrived.push([await bytes.text(), Date.now()]);
    },
    // Transcribing fails each time here, and the result below must not change through that: a
    // chunk counts as uploaded once it is stored.
    transcribe: async () => Promise.reject(failure(503)),
    checksum: async () => "",
    onProgress: progress,
  });
  for (const index of [0, 1, 2, 3]) queue.enqueue(chunk(index));
  const drained = queue.drain();
  await pass(60);
  expect(await drained).toEqual({ uploaded: [0, 3], failed: [1, 2] });
  expect(arrived.map(([text]) => text)).toEqual(["0", "3"]);
  // The waits add up: 1 + 3 + 6 = 10 seconds on the clock that began at 0.
  expect(arrived[0]?.[1]).toBe(10_000); // after 1, 3 and 6 seconds
  expect(progress).toHaveBeenLastCalledWith({ uploaded: 2, failed: 2, queued: 0 });
});

test.each([
  ["the line was gone", offline, 20 * 60],
  ["the phone slept after a failure", failure(503), 0],
])(
  "a minute whose address has run out while %s goes to a new one",
  async (_why, error, waitSec) => {
    let isBack = false;
    const stored: string[] = [];
    const queue = new LiveUploadQueue({
      // The address is the time it was given out, so the upload can tell how old it is.
      chunkUrl: async ({ index }) => ({ index, path: "", token: "", uploadUrl: `${Date.now()}` }),
      async put(uploadUrl, bytes) {
        if (!isBack) throw error;
        // Ten minutes is the life of an address in this test. One given out at 0 and used after
        // twenty minutes of sleep is 1,200,000 ms old and gets the 403, which must lead to a new
        // address and not to a lost minute.
        if (Date.now() - Number(uploadUrl) > 600_000) throw failure(403);
        stored.push(await bytes.text());
      },
      transcribe: async () => {},
      checksum: async () => "",
    });
    queue.enqueue(chunk(0));
    const drained = queue.drain();
    // In the first case the queue keeps trying for twenty minutes awake; in the second the phone
    // sleeps right after the first failure.
    await pass(waitSec);
    // Asleep, the page's timers stand still.
    vi.setSystemTime(Date.now() + 20 * 60_000);
    isBack = true;
    await pass(10);
    expect(await drained).toEqual({ uploaded: [0], failed: [] });
    expect(stored).toEqual(["0"]);
  },
);

test.each([
  ["without a line", offline],
  ["while the sign-in had lapsed", failure(401)],
])("minutes that were recorded %s wait, however long that takes", async (_when, error) => {
  let isOnline = false;
  const stored: string[] = [];
  const onLine = vi.fn();
  const queue = new LiveUploadQueue({
    async chunkUrl({ index }) {
      // Here it is the request for the address that fails, before an upload is even tried.
      if (!isOnline) throw error;
      return { index, path: "", token: "", uploadUrl: `${index}` };
    },
    put: async (uploadUrl) => void stored.push(uploadUrl),
    transcribe: async () => {},
    checksum: async () => "",
    onLine,
  });
  for (const index of [0, 1]) queue.enqueue(chunk(index));
  const drained = queue.drain();
  // Far longer than the few attempts a failing server gets in the test above. Neither minute may
  // be given up in that time.
  await pass(20 * 60);
  expect(onLine).toHaveBeenLastCalledWith(true);
  isOnline = true;
  await pass(10);
  expect(await drained).toEqual({ uploaded: [0, 1], failed: [] });
  expect(stored).toEqual(["0", "1"]);
  // The notice has to be taken back once the uploads go through, or the screen would go on telling
  // of a lost line.
  expect(onLine).toHaveBeenLastCalledWith(false);
});
