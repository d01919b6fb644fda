import { dbfsToLevel, measureRmsDbfs } from "./loudness";

/** Null where the page can have none, or no more of them. Whoever takes one closes it. */
export function createAudioContextSafe(): AudioContext | null {
  try {
    const { AudioContext: Context = window.webkitAudioContext } = window;
    return Context ? new Context() : null;
  } catch {
    return null;
  }
}

export interface LiveLevel {
  /** How loud it is now, from 0 to 1. */
  level(): number;
  dispose(): void;
}

/** For meters: the loudness of a stream at the moment it is asked for. */
export function createLiveLevel(context: AudioContext, stream: MediaStream): LiveLevel | null {
  try {
    const source = context.createMediaStreamSource(stream);
    const analyser = context.createAnalyser();
    analyser.fftSize = 1024;
    source.connect(analyser);
    const samples = new Float32Array(analyser.fftSize);

    return {
      level() {
        if (context.state !== "running") return 0;
        analyser.getFloatTimeDomainData(samples);
        const dbfs = measureRmsDbfs(samples);
        return dbfs === null ? 0 : dbfsToLevel(dbfs);
      },
      dispose() {
        try {
          source.disconnect();
          analyser.disconnect();
        } catch {
          // Already apart.
        }
      },
    };
  } catch {
    return null;
  }
}
