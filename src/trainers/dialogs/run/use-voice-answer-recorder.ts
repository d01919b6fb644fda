import { useEffect, useEffectEvent, useRef, useState } from "react";
import type { AudioFeatures } from "../../../api/schemas/speech-metrics";
import type { AudioFormat } from "../../../core/audio-format";
import { clamp } from "../../../core/util/clamp";
import { onPageLeft } from "../../../core/util/on-page-left";
import { createSpeechCapture } from "../../../voice/measure/speech-capture";
import { nativeAudioFormat, readAudioBase64 } from "../../../voice/mic/audio";
import { micCaptureSupported } from "../../../voice/mic/mic-session";
import type { EndedTake } from "../../../voice/mic/take-recorder";
import { useVoiceRecorder } from "../../../voice/mic/use-voice-recorder";

/** A spoken answer, ready to be sent. */
export interface VoiceTake {
  audioBase64: string;
  audioFormat: AudioFormat;
  /** Tenths, from 1 to 60. */
  audioDurationSec: number;
  features?: AudioFeatures;
}

const MAX_VOICE_ANSWER_SEC = 60;
const MIN_VOICE_ANSWER_SEC = 1;

type Fault = "short" | "denied" | "failed";

/** Records one answer after another. The page is left: what was said until then is dropped. */
export function useVoiceAnswerRecorder({ onTake }: { onTake: (take: VoiceTake) => void }) {
  const [supported] = useState(micCaptureSupported);
  const [fault, setFault] = useState<Fault | null>(null);
  const [isReading, setReading] = useState(false);
  const isHere = useRef(false);
  const give = useEffectEvent(onTake);

  async function finish({ blob, format, features, seconds, isBrokenOff }: EndedTake) {
    if (seconds < MIN_VOICE_ANSWER_SEC && !isBrokenOff) return setFault("short");
    if (!blob || isBrokenOff) return setFault("failed");
    setReading(true);
    try {
      const audioBase64 = await readAudioBase64(blob);
      if (!isHere.current) return;
      give({
        audioBase64,
        audioFormat: format ?? nativeAudioFormat(),
        audioDurationSec: clamp(Math.round(seconds * 10) / 10, 1, MAX_VOICE_ANSWER_SEC),
        ...(features && { features }),
      });
    } catch {
      setFault("failed");
    }
    setReading(false);
  }

  const { starting, recording, elapsed, start, stop, reset } = useVoiceRecorder({
    maxSeconds: MAX_VOICE_ANSWER_SEC,
    wallClock: true,
    releaseOnStop: true,
    releaseOnHide: false,
    capture: createSpeechCapture,
    onFault(error) {
      const { name, message } = error as Partial<Error>;
      const isDenied = name === "NotAllowedError" || name === "SecurityError";
      // A phone without a microphone says nothing; the next press asks again.
      if (message !== "UNSUPPORTED") setFault(isDenied ? "denied" : "failed");
    },
    onEnd: (take) => void finish(take),
  });

  useEffect(() => {
    isHere.current = true;
    const stopWatching = onPageLeft(reset);
    return () => {
      isHere.current = false;
      stopWatching();
    };
  }, [reset]);

  return {
    supported,
    fault,
    stage: isReading || starting ? "starting" : recording ? "recording" : "idle",
    elapsed,
    start() {
      setFault(null);
      start();
    },
    stop: () => void stop(),
    cancel: reset,
  } as const;
}
