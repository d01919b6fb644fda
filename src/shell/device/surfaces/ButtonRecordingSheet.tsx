/*
 * Shows a recording that the phone's button has started: a running clock, the topic if there is
 * one, and a button to stop. It keeps no recording state of its own; stopping and closing go back
 * to the owner through callbacks, and the owner's flags come back as the loading button and the
 * failure text.
 */
import { clamp } from "../../../core/util/clamp";
import { useClock } from "../../../core/util/use-clock";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Sheet } from "../../../ui/sheet/Sheet";
import { formatDuration } from "../../../voice/mic/audio";
import type { DeviceStatus } from "../device-plugin";
import { QUICK_TAKE_COPY, topicLine } from "../quick-take/quick-take-copy";
import "../DeviceSheets.css";

interface ButtonRecordingProps {
  open: boolean;
  /**
   * Never null here, so the owner has to leave the sheet out while the phone records nothing.
   */
  recording: NonNullable<DeviceStatus["recording"]>;
  topic: string | null;
  isStopping: boolean;
  hasStopFailed: boolean;
  onStop: () => void;
  onClose: () => void;
}

/** The phone's button records while the app is open. */
export function ButtonRecordingSheet(props: ButtonRecordingProps) {
  const { open, topic, isStopping, hasStopFailed } = props;
  return (
    <Sheet
      open={open}
      title={QUICK_TAKE_COPY.recordingTitle}
      onClose={props.onClose}
      footer={
        <Button full size="lg" loading={isStopping} onClick={props.onStop}>
          {QUICK_TAKE_COPY.stop}
        </Button>
      }
    >
      <div className="sv-device-sheet">
        <RecordingClock {...props.recording} />
        {topic && (
          <p>
            <BoundText text={topicLine(topic)} />
          </p>
        )}
        <p role="status">
          <BoundText
            text={hasStopFailed ? QUICK_TAKE_COPY.stopFailed : QUICK_TAKE_COPY.recordingNote}
          />
        </p>
      </div>
    </Sheet>
  );
}

function RecordingClock({ startedAt, endsAt }: ButtonRecordingProps["recording"]) {
  const now = useClock(1000);
  // The times are in milliseconds and the clock stays within the cap. With a start at 0 and an end
  // at 180000, a `now` of 185000 shows 180 seconds, and a `now` before the start shows 0.
  const capMs = endsAt - startedAt;
  return (
    <p className="sv-device-clock" role="timer">
      <b>{formatDuration(clamp(now - startedAt, 0, capMs) / 1000)}</b> из{" "}
      {formatDuration(capMs / 1000)}
    </p>
  );
}
