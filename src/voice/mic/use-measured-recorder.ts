import type { AudioFeatures } from "../../api/schemas/speech-metrics";
import type { AudioFormat } from "../../core/audio-format";
import { hapticNotify } from "../../core/bridge/haptics";
import { createSpeechCapture } from "../measure/speech-capture";
import { nativeAudioFormat } from "./audio";
import { type RecorderOptions, useVoiceRecorder } from "./use-voice-recorder";

/** A recording with all that its analysis asks for. */
export interface MeasuredTake {
  blob: Blob;
  format: AudioFormat;
  features: AudioFeatures | null;
  seconds: number;
}

interface MeasuredRecorderOptions
  extends Pick<
    RecorderOptions,
    "maxSeconds" | "soundEnabled" | "wallClock" | "onRestart" | "onBegin" | "onNoStart"
  > {
  /** The take is null when nothing was recorded. */
  onTake(take: MeasuredTake | null, how: { isBrokenOff: boolean }): void;
}

/** The recorder of a screen that sends each take as soon as it ends, and has its own words for faults. */
export function useMeasuredRecorder({ onTake, onNoStart, ...options }: MeasuredRecorderOptions) {
  return useVoiceRecorder({
    ...options,
    releaseOnStop: true,
    releaseOnHide: false,
    capture: createSpeechCapture,
    onNoStart(reason) {
      hapticNotify("error");
      onNoStart?.(reason);
    },
    onEnd({ blob, format, features, seconds, isBrokenOff }) {
      const take = blob && { blob, format: format ?? nativeAudioFormat(), features, seconds };
      onTake(take, { isBrokenOff });
    },
  });
}
