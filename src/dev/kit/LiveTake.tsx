/*
 * Records a take from the real microphone and, beside it, measures the same speech. The recorder
 * hook drives the dial and yields the blob for the player, while an effect keyed on `recording`
 * runs the measuring from start to finish. The measured features are printed as JSON under the
 * player.
 */
import { useEffect, useState } from "react";
import type { AudioFeatures } from "../../api/schemas/speech-metrics";
import { createSpeechCapture, type SpeechCapture } from "../../voice/measure/speech-capture";
import { acquireMicStream } from "../../voice/mic/mic-session";
import { useVoiceRecorder } from "../../voice/mic/use-voice-recorder";
import { AudioPlayer } from "../../voice/play/AudioPlayer";
import { RecordDial, RecordStatus } from "../../voice/speaking/RecordDial";
import { formatStepClock } from "../../voice/speaking/step-time";

/**
 * Both the recorder's limit and the divisor of the dial's progress: 15 seconds give 0.25.
 */
const MAX_SEC = 60;

/** A take as a trainer records it, and what was measured of it. */
export function LiveTake() {
  const { recording, elapsed, blob, error, start, stop } = useVoiceRecorder({
    maxSeconds: MAX_SEC,
    releaseOnStop: true,
  });
  const [features, setFeatures] = useState<AudioFeatures | null>(null);

  // Measuring is separate from recording: if the stream is refused here, a warning is logged and
  // `capture` stays undefined.
  useEffect(() => {
    if (!recording) return;
    let capture: SpeechCapture | undefined;
    acquireMicStream()
      .then((stream) => {
        capture = createSpeechCapture(stream);
        capture.start();
      })
      .catch((failure) => console.warn("The take is not measured.", failure));
    // Runs when `recording` turns false; without a capture the features become null.
    return () => setFeatures(capture?.finish() ?? null);
  }, [recording]);

  // Recording outranks an error, and an error outranks a finished blob.
  return (
    <div>
      <RecordDial
        state={recording ? "recording" : error ? "error" : blob ? "done" : "ready"}
        progress={elapsed / MAX_SEC}
        meter
        onPress={recording ? stop : start}
        pressLabel={recording ? "Закончить запись" : "Записать"}
      >
        <RecordStatus
          time={formatStepClock(elapsed)}
          status={error ?? (recording ? "Идёт запись" : "Настоящий микрофон")}
          detail={blob ? `${blob.type}, ${blob.size} байт` : "Нажмите и скажите что-нибудь"}
        />
      </RecordDial>
      {blob && <AudioPlayer source={blob} label="Запись" />}
      {features && <output>{JSON.stringify(features)}</output>}
    </div>
  );
}
