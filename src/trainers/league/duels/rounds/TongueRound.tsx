/*
 * Records one take of a tongue twister, starting as soon as it is mounted. The button stops the
 * recorder, and the result comes back through onEnd, which either passes the take to onTake or
 * sets a failure. A failure or a recorder error replaces the whole screen with a notice whose
 * button leads back; there is no second try from here.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { DUEL_PLAY_SEC } from "../../../../api/schemas/duels";
import { hapticNotify } from "../../../../core/bridge/haptics";
import { TakeFrame, TakeRoom } from "../../../../ui/frames/TakeFrame";
import { BoundText } from "../../../../ui/kit/BoundText";
import { Button } from "../../../../ui/kit/Button";
import { ErrorNotice } from "../../../../ui/kit/ErrorNotice";
import { micCaptureSupported } from "../../../../voice/mic/mic-session";
import { useVoiceRecorder } from "../../../../voice/mic/use-voice-recorder";
import { MiniRing } from "../../../framework/head/MiniRing";
import { useRecordCountdown } from "../../../framework/round/use-record-countdown";
import { DEVICE_COPY, TONGUE_COPY } from "../duel-copy";
import type { RoundTake } from "./clip";
import type { RoundProps } from "./round-props";
import "./Rounds.css";

/**
 * The recorder's limit, the countdown and the ring share this length; with different values the
 * ring would not match the recording.
 */
const RECORDING_SEC = DUEL_PLAY_SEC.tongue;

interface TongueRoundProps extends RoundProps {
  text: string;
  repetitions: number;
  onTake: (take: RoundTake) => void;
  onBack: () => void;
}

/** A tongue twister, several times in a row and as fast as it stays clear. */
export function TongueRound({ text, repetitions, onTake, onBack, ...round }: TongueRoundProps) {
  const { bar, head, soundEnabled } = round;
  const [failure, setFailure] = useState<string | null>(null);
  const recorder = useVoiceRecorder({
    maxSeconds: RECORDING_SEC,
    soundEnabled,
    onEnd({ blob, format }) {
      // RoundTake needs a format, so webm stands in when the recorder names none.
      if (blob) return onTake({ blob, format: format ?? "webm" });
      setFailure(TONGUE_COPY.empty);
      hapticNotify("warning");
    },
  });
  const remaining = useRecordCountdown(recorder.recording, RECORDING_SEC);

  const start = useEffectEvent(() => {
    // Without mic support the recorder isn't started, so the failure has to be set here and not in
    // onEnd.
    if (micCaptureSupported()) recorder.start();
    else setFailure(TONGUE_COPY.noMic);
  });
  // The empty list starts the recording on mount and not on later renders; start is an effect
  // event and needn't be listed.
  useEffect(() => start(), []);

  // The component's own failure goes before the recorder's error, which is held back while a
  // recording runs. With neither, the normal frame shows, even before recording has begun.
  const error = failure ?? (recorder.recording ? null : recorder.error);
  if (error) {
    return (
      <TakeFrame
        hue="diction"
        bar={bar}
        head={head}
        action={
          <Button variant="secondary" size="lg" full onClick={onBack}>
            {TONGUE_COPY.back}
          </Button>
        }
      >
        <ErrorNotice text={error} />
      </TakeFrame>
    );
  }
  return (
    <TakeFrame
      hue="diction"
      bar={bar}
      head={head}
      clock={
        <div className="sv-tongue-clock">
          <MiniRing
            remaining={remaining}
            total={RECORDING_SEC}
            label={DEVICE_COPY.seconds}
            ariaLabel={TONGUE_COPY.left}
            tone="record"
          />
          <p>
            <BoundText text={TONGUE_COPY.task(repetitions)} />
          </p>
        </div>
      }
      action={
        <Button variant="secondary" size="lg" full onClick={() => void recorder.stop()}>
          {TONGUE_COPY.done}
        </Button>
      }
    >
      <TakeRoom>
        <p className="sv-device-line">
          <BoundText text={text} />
        </p>
      </TakeRoom>
    </TakeFrame>
  );
}
