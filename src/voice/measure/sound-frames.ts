import { createAudioContextSafe } from "./live-level";

/** How often to listen. A busy page may be late by half a second before any sound is lost. */
export const TICK_MS = 20;

/** The most that a page can look back at. */
const BUFFER_SIZE = 32_768;
const MAX_FRAME_SEC = 0.04;
/** A device that delivers nothing for so long has fallen silent. */
const MAX_IDLE_TICKS = 25;

/** A stream's sound, frame by frame. It needs the same memory for a second and for three minutes. */
export interface SoundFrames {
  /**
   * Hands over what was heard since the last call, in frames of 40 ms at most.
   * - "none": nothing yet, since devices deliver sound in pieces that may be longer than a tick
   * - "lost": the device has fallen silent, or the page was away for too long
   */
  listen(hear: (samples: Float32Array, seconds: number) => void): "heard" | "none" | "lost";
  /** What was heard until now is left out. */
  skip(): void;
  /** Rejects when the device doesn't let the page listen. */
  resume(): Promise<void>;
  close(): void;
}

/** Null where the page can't listen. */
export function openSoundFrames(
  stream: MediaStream,
  createContext = createAudioContextSafe,
): SoundFrames | null {
  const context = createContext();
  if (!context) return null;
  try {
    const source = context.createMediaStreamSource(stream);
    const analyser = context.createAnalyser();
    analyser.fftSize = BUFFER_SIZE;
    source.connect(analyser);
    return framesOf(context, source, analyser);
  } catch {
    context.close().catch(() => {});
    return null;
  }
}

function framesOf(context: AudioContext, source: AudioNode, analyser: AnalyserNode): SoundFrames {
  const buffer = new Float32Array(BUFFER_SIZE);
  let lastTime = context.currentTime;
  let idleTicks = 0;

  function skip() {
    lastTime = context.currentTime;
    idleTicks = 0;
  }

  return {
    listen(hear) {
      const passed = context.currentTime - lastTime;
      const isRunning = context.state === "running";
      if (isRunning && passed === 0 && idleTicks < MAX_IDLE_TICKS) {
        idleTicks += 1;
        return "none";
      }
      skip();
      if (!isRunning || passed <= 0 || passed * context.sampleRate > BUFFER_SIZE) return "lost";

      analyser.getFloatTimeDomainData(buffer);
      const frameCount = Math.ceil(passed / MAX_FRAME_SEC);
      const seconds = passed / frameCount;
      const size = Math.max(1, Math.floor(seconds * context.sampleRate));
      for (let left = frameCount; left > 0; left -= 1) {
        const start = BUFFER_SIZE - left * size;
        hear(buffer.subarray(start, start + size), seconds);
      }
      return "heard";
    },
    skip,
    resume: () => context.resume(),
    close() {
      source.disconnect();
      analyser.disconnect();
      context.close().catch(() => {});
    },
  };
}
