/*
 * Turns microphone takes into answers ready to send. When the voice recorder ends a take, `finish`
 * checks its length, reads the blob as base64 and either gives it to `onTake` at once or keeps it
 * until `stop` is called. Two refs tell the asynchronous read, once it returns, whether the
 * component is still mounted and whether the page was left since the last `start`.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import type { AudioFeatures } from "../../../api/schemas/speech-metrics";
import { DIALOG_ANSWER_MAX_SEC } from "../../../api/trainers/trainer-constants";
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

/**
 * Compared with the length before rounding: 0.96 s is refused, although it would round to 1.0.
 */
const MIN_VOICE_ANSWER_SEC = 1;

type Fault = "short" | "denied" | "failed";

/**
 * Records one answer after another. A hidden page or a call ends the recording, and what was said until
 * then waits for "done".
 */
export function useVoiceAnswerRecorder({ onTake }: { onTake: (take: VoiceTake) => void }) {
  const [supported] = useState(micCaptureSupported);
  const [fault, setFault] = useState<Fault | null>(null);
  const [isReading, setReading] = useState(false);
  const [kept, setKept] = useState<VoiceTake | null>(null);
  const isHere = useRef(false);
  // Set by the page watcher and cleared by the next `start`. It catches a page left while the blob
  // is still being read, after the recorder has already ended normally.
  const wasLeft = useRef(false);
  const give = useEffectEvent(onTake);

  async function finish({ blob, format, features, seconds, isBrokenOff }: EndedTake) {
    const isShort = seconds < MIN_VOICE_ANSWER_SEC;
    // The same 0.6 s is "short" if the speaker stopped it, but "failed" if the recording was
    // broken off, since then the speaker is not to blame.
    if (isShort && !isBrokenOff) return setFault("short");
    if (!blob || isShort) return setFault("failed");
    setReading(true);
    try {
      const audioBase64 = await readAudioBase64(blob);
      // Unmounted during the read: the take is dropped and no state is touched.
      if (!isHere.current) return;
      const take: VoiceTake = {
        audioBase64,
        audioFormat: format ?? nativeAudioFormat(),
        audioDurationSec: clamp(Math.round(seconds * 10) / 10, 1, DIALOG_ANSWER_MAX_SEC),
        ...(features && { features }),
      };
      // A take of 12.34 s arrives here as 12.3. Only one that ended on a page still in view goes
      // out without another press.
      if (isBrokenOff || wasLeft.current) setKept(take);
      else give(take);
    } catch {
      setFault("failed");
    }
    setReading(false);
  }

  const { starting, recording, elapsed, start, stop, reset } = useVoiceRecorder({
    maxSeconds: DIALOG_ANSWER_MAX_SEC,
    wallClock: true,
    releaseOnStop: true,
    capture: createSpeechCapture,
    onFault(error) {
      const { name, message } = error as Partial<Error>;
      // Both names mean that access was refused; other errors count as a plain failure.
      const isDenied = name === "NotAllowedError" || name === "SecurityError";
      // A phone without a microphone says nothing; the next press asks again.
      if (message !== "UNSUPPORTED") setFault(isDenied ? "denied" : "failed");
    },
    onEnd: (take) => void finish(take),
  });

  useEffect(() => {
    isHere.current = true;
    const stopWatching = onPageLeft(() => {
      wasLeft.current = true;
    });
    return () => {
      isHere.current = false;
      stopWatching();
    };
  }, []);

  // A kept take still shows as "recording", so the screen goes on offering the press that sends
  // it, and reading shows as "starting". Inside the methods below, `start()` and `stop()` are the
  // recorder's own: a shorthand method doesn't bind its name in its body.
  return {
    supported,
    fault,
    stage: isReading || starting ? "starting" : recording || kept ? "recording" : "idle",
    elapsed,
    start() {
      setFault(null);
      wasLeft.current = false;
      start();
    },
    stop() {
      // With nothing kept, this ends the recorder, and the take comes back through `onEnd`.
      if (!kept) return void stop();
      setKept(null);
      give(kept);
    },
    cancel() {
      setKept(null);
      reset();
    },
  } as const;
}
