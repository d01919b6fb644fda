import { createAudioContextSafe } from "./live-level";

export const TICK_MS = 20;

const BUFFER_SIZE = 2048;
const MAX_FRAME_SEC = 0.04;
const MAX_LATE_SEC = 0.08;

/**
 * What a look at the sound brought since the last one:
 * - "whole": all of it,
 * - "cut": the newest part, and some before it was missed,
 * - "none": nothing yet, since devices hand sound over in pieces that may be longer than a tick,
 * - "lost": it can't be had any more, or the device has fallen silent.
 */
export type Look = "whole" | "cut" | "none" | "lost";

/** A stream's sound, frame by frame. Its memory is the same from the first frame to the last. */
export interface SoundFrames {
  /** Takes up the newest frame into `samples` and `seconds`. Throws where it can't be read. */
  look(): Look;
  readonly samples: Float32Array;
  readonly seconds: number;
  /** What was heard until now is none of the next frame. */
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
  const close = () => {
    source?.disconnect();
    context.close().catch(() => {});
  };

  let source: MediaStreamAudioSourceNode | undefined;
  let analyser: AnalyserNode;
  try {
    source = context.createMediaStreamSource(stream);
    analyser = context.createAnalyser();
    analyser.fftSize = BUFFER_SIZE;
    source.connect(analyser);
  } catch {
    close();
    return null;
  }

  const buffer = new Float32Array(BUFFER_SIZE);
  const maxFrame = Math.min(MAX_FRAME_SEC, BUFFER_SIZE / context.sampleRate);
  let lastTime = context.currentTime;
  let idleTicks = 0;

  const frames = {
    samples: buffer,
    seconds: 0,
    look(): Look {
      const passed = context.currentTime - lastTime;
      const isRunning = context.state === "running";
      if (isRunning && passed === 0) {
        idleTicks += 1;
        return idleTicks * TICK_MS > MAX_LATE_SEC * 1000 ? "lost" : "none";
      }
      frames.skip();
      if (!isRunning || passed <= 0 || passed > MAX_LATE_SEC) return "lost";

      frames.seconds = Math.min(passed, maxFrame);
      const count = Math.floor(frames.seconds * context.sampleRate);
      analyser.getFloatTimeDomainData(buffer);
      frames.samples = buffer.subarray(-Math.max(1, count));
      return passed - frames.seconds > 0.005 ? "cut" : "whole";
    },
    skip() {
      lastTime = context.currentTime;
      idleTicks = 0;
    },
    resume: () => context.resume(),
    close,
  };
  return frames;
}
