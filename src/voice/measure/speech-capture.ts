import type { AudioFeatures } from "../../api/schemas/speech-metrics";
import { TAKE_MAX_SEC } from "../../api/trainers/trainer-constants";
import { onPageLeft } from "../../core/util/on-page-left";
import { createFeatureAccumulator } from "./audio-features";
import { openSoundFrames, type SoundFrames, TICK_MS } from "./sound-frames";

/** Measures a take while it is recorded. */
export interface SpeechCapture {
  /** When recording begins, and when it goes on after a pause. */
  start(): void;
  pause(): void;
  /** Null where the page couldn't listen; the take is as good without. */
  finish(): AudioFeatures | null;
  cancel(): void;
}

export function createSpeechCapture(stream: MediaStream): SpeechCapture {
  const frames = openSoundFrames(stream);
  if (frames) return captureFrames(frames, stream.getAudioTracks());
  return { start() {}, pause() {}, finish: () => null, cancel() {} };
}

function captureFrames(frames: SoundFrames, tracks: MediaStreamTrack[]): SpeechCapture {
  const features = createFeatureAccumulator();
  const resume = () => frames.resume().catch(features.interrupt);

  let timer: ReturnType<typeof setInterval> | null = null;
  let startedAt = 0;
  let earlierMs = 0;
  /** A device takes a moment to start up. Before its first sound there is nothing to interrupt. */
  let hasBegun = false;
  let isFinished = false;
  let result: AudioFeatures | null = null;

  const capturedMs = () => earlierMs + (timer === null ? 0 : performance.now() - startedAt);

  function tick() {
    // The microphone was given back, so the take is over, even if nobody asks for its figures yet.
    // One that breaks off by itself says so, and pauses.
    if (tracks.every((track) => track.readyState === "ended")) return stopTimer();
    measure();
    if (capturedMs() >= TAKE_MAX_SEC * 1000) pause();
  }

  function measure() {
    const outcome = listen();
    if (outcome === "heard") hasBegun = true;
    if (outcome === "lost" && hasBegun) features.interrupt();
  }

  function listen() {
    try {
      return tracks.some((track) => track.muted) ? "lost" : frames.listen(features.push);
    } catch {
      return "lost";
    }
  }

  function stopTimer() {
    if (timer === null) return;
    earlierMs = capturedMs();
    clearInterval(timer);
    timer = null;
  }

  function pause() {
    if (isFinished) return;
    stopTimer();
    features.interrupt();
  }

  function end() {
    isFinished = true;
    stopTimer();
    stopWatchingPage();
    for (const track of tracks) track.removeEventListener("ended", pause);
    frames.close();
  }

  for (const track of tracks) track.addEventListener("ended", pause);
  const stopWatchingPage = onPageLeft(pause);
  void resume();

  return {
    start() {
      if (isFinished || timer !== null) return;
      startedAt = performance.now();
      frames.skip();
      void resume();
      timer = setInterval(tick, TICK_MS);
    },
    pause,
    finish() {
      if (!isFinished) {
        end();
        if (!hasBegun) features.interrupt();
        result = features.finish(earlierMs / 1000);
      }
      return result;
    },
    cancel() {
      if (!isFinished) end();
    },
  };
}
