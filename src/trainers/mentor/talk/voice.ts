import type { AudioFormat } from "../../../core/audio-format";
import { holdMicBusy, type MicHolder, releaseMicBusy } from "../../../core/bridge/mic-busy";
import { motionReduced } from "../../../core/device/motion";
import {
  createAudioContextSafe,
  createLiveLevel,
  type LiveLevel,
} from "../../../voice/measure/live-level";
import {
  decodeLevelEnvelope,
  FALLBACK_SPEAKING_LEVEL,
  type LevelEnvelope,
  levelAt,
  playBase64Mp3,
} from "../../../voice/measure/spoken-answer";
import { audioFormatOf, pickRecorderFormat } from "../../../voice/mic/audio";
import {
  acquireMicStream,
  micCaptureSupported,
  releaseMicSession,
} from "../../../voice/mic/mic-session";

export interface HeldRecording {
  blob: Blob;
  /** Null when nothing tells in what form it is. */
  format: AudioFormat | null;
  seconds: number;
}

export interface RunningTake {
  stop(): void;
  /** Whoever stopped it. Fails when the recorder broke. */
  ended: Promise<HeldRecording>;
}

/** What a conversation hears and says, and how loud it is just now. */
export interface TalkVoice {
  /** To be called inside a press: elsewhere browsers keep sound asleep. */
  wake(): void;
  /** Null when nobody wants the take any more once the microphone is open. */
  record(isWanted: () => boolean): Promise<RunningTake | null>;
  /** Until it was heard, or called off. */
  play(audioBase64: string, signal: AbortSignal): Promise<void>;
  /** From 0 to 1, whoever speaks. */
  readLevel(): number;
  /** Lets go of the sound; the next press wakes it again. */
  close(): void;
  releaseMicrophone(): void;
}

const SLICE_MS = 250;

export function createTalkVoice(): TalkVoice {
  const busy: MicHolder = { current: null };
  let context: AudioContext | null = null;
  let microphone: LiveLevel | null = null;
  let readSpeaker: (() => number) | null = null;

  function dropMicrophoneLevel() {
    microphone?.dispose();
    microphone = null;
  }

  function wake() {
    if (motionReduced()) return;
    if (!context || context.state === "closed") context = createAudioContextSafe();
    if (context?.state === "suspended") context.resume().catch(() => {});
  }

  async function record(isWanted: () => boolean): Promise<RunningTake | null> {
    if (!micCaptureSupported()) throw new Error("UNSUPPORTED");
    wake();
    const stream = await acquireMicStream();
    if (!isWanted()) return null;

    const { mimeType } = pickRecorderFormat();
    const recorder = new MediaRecorder(stream, mimeType ? { mimeType } : undefined);
    const startedAt = performance.now();
    const chunks: Blob[] = [];
    recorder.ondataavailable = ({ data }) => {
      if (data.size > 0) chunks.push(data);
    };
    const ended = new Promise<HeldRecording>((resolve, reject) => {
      recorder.onerror = () => reject(new Error("RECORDER_FAILED"));
      recorder.onstop = () => {
        const type = recorder.mimeType || mimeType || chunks[0]?.type || "";
        const blob = new Blob(chunks, { type });
        const format = audioFormatOf({
          recorderMimeType: recorder.mimeType,
          blobType: blob.type,
          preferred: mimeType,
        });
        resolve({ blob, format, seconds: (performance.now() - startedAt) / 1000 });
      };
    }).finally(() => {
      releaseMicBusy(busy);
      dropMicrophoneLevel();
    });
    // The caller awaits `ended` only later: until then a failure must not count as unhandled.
    ended.catch(() => {});
    holdMicBusy(busy, recorder);
    try {
      recorder.start(SLICE_MS);
    } catch (error) {
      releaseMicBusy(busy);
      throw error;
    }
    if (context) microphone = createLiveLevel(context, stream);

    return {
      ended,
      stop() {
        dropMicrophoneLevel();
        if (recorder.state !== "inactive") recorder.stop();
      },
    };
  }

  async function play(audioBase64: string, signal: AbortSignal): Promise<void> {
    let envelope: LevelEnvelope | null = null;
    if (!motionReduced()) {
      void decodeLevelEnvelope(audioBase64).then((decoded) => {
        envelope = decoded;
      });
    }
    let readOwn: (() => number) | undefined;
    try {
      await playBase64Mp3(audioBase64, signal, (player) => {
        readOwn = () =>
          envelope ? levelAt(envelope, player.currentTime) : FALLBACK_SPEAKING_LEVEL;
        readSpeaker = readOwn;
      });
    } finally {
      if (readSpeaker === readOwn) readSpeaker = null;
    }
  }

  return {
    wake,
    record,
    play,
    readLevel: () => microphone?.level() ?? readSpeaker?.() ?? 0,
    close() {
      dropMicrophoneLevel();
      context?.close().catch(() => {});
      context = null;
    },
    releaseMicrophone: releaseMicSession,
  };
}
