/*
 * Drives the phrase recorder in a browser, with a tone as the microphone's stream and a clock that
 * is moved by hand. A test starts a recording, advances the clock, ends it by a stop, a cancel, a
 * hidden page or a failing microphone, and then reads the recorder's state and the callbacks.
 * Media work still takes real time, so the tests wait for it with real pauses.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { slowAnswer } from "../../core/util/testing";
import { openTone, pause } from "../../voice/mic/fake-microphone";
import { createPhraseRecorder } from "./phrase-recorder";

// Only `Date` and `performance` are faked. Real timers keep running, so media events arrive by
// themselves while the measured length of a recording changes only when a test advances the clock.
beforeEach(() => void vi.useFakeTimers({ toFake: ["Date", "performance"], now: 0 }));
afterEach(() => void vi.useRealTimers());

/**
 * The options leave out `meter` and `micCheck`, so neither a sound context nor the silence watch
 * takes part.
 */
async function record(stream: () => Promise<MediaStream> = async () => openTone().stream) {
  vi.spyOn(navigator.mediaDevices, "getUserMedia").mockImplementation(stream);
  const options = { onAbort: vi.fn(), onMicRefused: vi.fn() };
  const onPhrase = vi.fn();
  const recorder = createPhraseRecorder(() => options, onPhrase);
  const hasBegun = await recorder.start();
  return { recorder, hasBegun, onPhrase, ...options };
}

/** Unlike `vi.waitFor`, this leaves the clock where it is. */
async function until(isSo: () => boolean) {
  while (!isSo()) await pause(20);
}

test("a stop at 7.9 seconds gives no take and names the 8 seconds", async () => {
  const { recorder, onAbort, onPhrase } = await record();
  vi.advanceTimersByTime(7900);
  recorder.stop();
  // The take ends some time after `stop()` returns, so the state has to be awaited before it is
  // read.
  await until(() => !recorder.state.get().recording);
  expect(recorder.state.get().notice).toBe(
    "Скажите чуть больше: для разбора нужно хотя бы 8 секунд.",
  );
  expect(onAbort).toHaveBeenCalledExactlyOnceWith({ reason: "too_short", sec: 7.9 });
  expect(onPhrase).not.toHaveBeenCalled();
});

test("whoever leaves while the microphone opens is not recorded, and it closes", async () => {
  const { answer, give } = slowAnswer<MediaStream>();
  const ask = vi.spyOn(navigator.mediaDevices, "getUserMedia").mockReturnValue(answer);
  const recorder = createPhraseRecorder(() => ({ onMicRefused: vi.fn() }), vi.fn());
  const starting = recorder.start();
  // Cancelling before the microphone has been asked for would test another path: here the request
  // must already be pending when the person leaves.
  await until(() => ask.mock.calls.length > 0);
  recorder.cancel("back");
  const { stream } = openTone();
  give(stream);
  expect(await starting).toBe(false);
  expect(stream.getTracks().map(({ readyState }) => readyState)).toEqual(["ended"]);
});

test("a hidden page ends the recording without a take", async () => {
  const { recorder, onAbort, onPhrase } = await record();
  vi.advanceTimersByTime(12_000);
  recorder.hide();
  // A real pause, so that a take delivered late would still reach `onPhrase` and fail the last
  // check.
  await pause(300);
  expect(recorder.state.get().notice).toContain("Запись остановилась");
  expect(onAbort).toHaveBeenCalledExactlyOnceWith({ reason: "hidden", sec: 12 });
  expect(onPhrase).not.toHaveBeenCalled();
});

// A refusal is left to `onMicRefused` and shows no notice; another failure shows a notice and
// never calls it.
test.each([
  ["NotAllowedError", 1, null],
  ["NotFoundError", 0, expect.stringContaining("Не удалось включить микрофон")],
])("a microphone that fails with %s", async (name, refusals, notice) => {
  const failing = () => Promise.reject(new DOMException("", name));
  const { recorder, hasBegun, onMicRefused } = await record(failing);
  expect(hasBegun).toBe(false);
  expect(onMicRefused).toHaveBeenCalledTimes(refusals);
  expect(recorder.state.get()).toMatchObject({ recording: false, notice });
});
