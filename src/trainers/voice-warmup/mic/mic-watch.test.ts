/*
 * Drives createMicWatch through fake browser audio and a fake clock, so that seconds of sound,
 * silence or a frozen context pass at once. Each test changes the shared sound, page or
 * getUserMedia, lets time pass, and then reads the watch's status and the tracks handed out so
 * far. The frame tap, silence watcher and measures are the real ones.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { publishVoiceSilenceHint } from "../../../voice/mic/voice-silence-hint";
import { createMicWatch, hintReasonOf, type MicWatch } from "./mic-watch";
import type { MicStep } from "./silence-watcher";

class FakeTrack extends EventTarget {
  readyState = "live";
  muted = false;
  stop() {
    this.readyState = "ended";
  }
}

/**
 * Stands in for document. It is not rebuilt between tests, so a test that hides it has to show it
 * again.
 */
const page = Object.assign(new EventTarget(), { hidden: false });
const getUserMedia = vi.fn();
/**
 * Every stream made adds a track and none is removed: the length counts the streams handed out,
 * and liveTracks those not yet stopped.
 */
let tracks: FakeTrack[];
let sound: { loudness: number; state: string };
let watch: MicWatch;

function newStream({ muted = false } = {}) {
  const track = Object.assign(new FakeTrack(), { muted });
  tracks.push(track);
  return { getTracks: () => [track], getAudioTracks: () => [track] };
}

class FakeContext extends EventTarget {
  sampleRate = 48_000;
  get state() {
    return sound.state;
  }
  /**
   * Does not change the state, so a suspended context stays frozen until the test itself sets it
   * to running.
   */
  resume = async () => {};
  close = async () => {};
  createMediaStreamSource = () => ({ connect() {}, disconnect() {} });
  createAnalyser = () => ({
    getFloatTimeDomainData: (samples: Float32Array) => samples.fill(sound.loudness),
    disconnect() {},
  });
}

/**
 * The async variant also lets promises settle between timers; even pass(0) is enough for a
 * microphone request to come through.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);
const liveTracks = () => tracks.filter(({ readyState }) => readyState === "live").length;
const hint = () => hintReasonOf(watch.status.get());

async function listen(step: MicStep = "resonance") {
  watch = createMicWatch(step);
  watch.start();
  await pass(0);
}

function setHidden(hidden: boolean) {
  page.hidden = hidden;
  page.dispatchEvent(new Event("visibilitychange"));
}

beforeEach(() => {
  vi.useFakeTimers();
  tracks = [];
  sound = { loudness: 0.1, state: "running" };
  getUserMedia.mockReset().mockImplementation(async () => newStream());
  vi.stubGlobal("document", page);
  vi.stubGlobal("window", Object.assign(new EventTarget(), { AudioContext: FakeContext }));
  vi.stubGlobal("navigator", { mediaDevices: { getUserMedia } });
  vi.stubGlobal("MediaRecorder", class {});
  publishVoiceSilenceHint(true);
});

afterEach(() => {
  watch.stop();
  vi.useRealTimers();
});

test("a step hears the voice unprocessed, notices silence, and gives the microphone back", async () => {
  await listen();
  expect(getUserMedia).toHaveBeenCalledWith({
    audio: { echoCancellation: false, noiseSuppression: false, autoGainControl: false },
  });
  await pass(1000);
  // A second gives 20 frames of equal loudness. Trimming two at each end leaves 16, above the 12
  // needed, and none strays from the trend.
  expect(watch.measures.soFar.get()).toBe(100);

  sound.loudness = 0;
  await pass(3500);
  expect(watch.status.get().isQuiet).toBe(false);
  await pass(5000);
  expect(watch.status.get()).toMatchObject({ isQuiet: true, isSilent: true });
  // Both flags are set, but the track isn't muted: the quiet line already covers plain silence.
  expect(hint()).toBeNull();

  watch.stop();
  expect(liveTracks()).toBe(0);
});

test("a track that stays muted and silent is told as busy, also while the step is quiet", async () => {
  sound.loudness = 0;
  getUserMedia.mockImplementation(async () => newStream({ muted: true }));
  await listen();
  // Silence counts only after 2000 ms of grace and then needs 5000 ms more, so the hint is due at
  // 7000 ms: not yet at 6900, but there at 7100.
  await pass(6900);
  expect([watch.status.get().isQuiet, hint()]).toEqual([true, null]);
  await pass(200);
  expect(hint()).toBe("busy");
});

test("a frozen stream is taken again twice with its measures kept, and then only by a re-check", async () => {
  await listen();
  await pass(1000);
  sound.state = "suspended";
  // Each tap stalls after 1500 ms without a frame. The first two stalls take a new stream, which
  // makes three tracks; the third gives up and leaves the last one open.
  await pass(10_000);
  expect([tracks.length, liveTracks()]).toEqual([3, 1]);
  expect(watch.measures.result()).toBe(100);

  sound.state = "running";
  await pass(1000);
  // Frames arrive again, yet the count of stalls still stands at three and keeps the step quiet
  // until a re-check clears it.
  expect(watch.status.get().isQuiet).toBe(true);
  expect(await watch.recheck()).toBe("granted");
  await pass(1000);
  expect([watch.status.get().isQuiet, tracks.length, liveTracks()]).toEqual([false, 4, 1]);
});

test.each([
  ["NotAllowedError", "denied"],
  ["NotReadableError", "busy"],
])("%s is told as %s, until a re-check gets the microphone", async (name, reason) => {
  getUserMedia.mockRejectedValueOnce(new DOMException("", name));
  await listen("range");
  expect([watch.status.get().mic, hint()]).toEqual(["denied", reason]);
  await watch.recheck();
  expect([watch.status.get().mic, hint()]).toEqual(["granted", null]);
});

test("a stream that comes after its step has ended is closed unheard", async () => {
  await listen();
  getUserMedia.mockImplementation(
    () => new Promise((resolve) => setTimeout(() => resolve(newStream()), 500)),
  );
  const recheck = watch.recheck();
  // Lets the request get under way before the stop, so that its stream arrives 500 ms into a step
  // that is over.
  await pass(0);
  watch.stop();
  await pass(2000);
  expect([await recheck, tracks.length, liveTracks()]).toEqual(["cancelled", 2, 0]);
});

test("nobody is listened to behind another app, and the step hears again on the way back", async () => {
  await listen();
  setHidden(true);
  await pass(5000);
  expect([tracks.length, liveTracks()]).toEqual([1, 0]);

  watch.stop();
  await listen("range");
  // Started on a hidden page, the step asks for nothing and waits for the return.
  expect(tracks.length).toBe(1);
  setHidden(false);
  await pass(0);
  expect([watch.status.get().mic, liveTracks()]).toEqual(["granted", 1]);
});
