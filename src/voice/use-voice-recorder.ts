import type { AudioFormat } from "../core/audio-format";

export interface RecorderOptions {
  /** The take ends by itself then; 180 unless given. */
  maxSeconds?: number;
  soundEnabled?: boolean;
  /** In place of the recorder's own words when no take can begin. */
  errorCopy?: { unsupported: string; denied: string };
  /** Gives the microphone back after every take. */
  releaseOnStop?: boolean;
  /** A take ends when the page is hidden, and what was said is kept. As `releaseOnStop` unless given. */
  releaseOnHide?: boolean;
  keepStreamOnUnmount?: boolean;
  bitsPerSecond?: number;
  /** Asks for the consent to AI processing before every take. */
  aiConsentToken?: string;
}

export interface VoiceRecorder {
  starting: boolean;
  recording: boolean;
  /** Whole seconds. */
  elapsed: number;
  /** The last take. */
  blob: Blob | null;
  format: AudioFormat | null;
  /** The last take ended without any sound data. */
  empty: boolean;
  /** A sentence for the user. */
  error: string | null;
  start(): void;
  /** Gives the recording once the take has ended; null when there is none. */
  stop(): Promise<Blob | null>;
  reset(): void;
}

export function useVoiceRecorder(_options: RecorderOptions = {}): VoiceRecorder {
  return {
    starting: false,
    recording: false,
    elapsed: 0,
    blob: null,
    format: null,
    empty: false,
    error: null,
    start() {},
    stop: async () => null,
    reset() {},
  };
}
