import { RecordDial, RecordStatus } from "./RecordDial";

export interface RoundMicProps {
  recording: boolean;
  /** From 0 to 1. */
  progress: number;
  time: string;
  detail: string;
  timerLabel: string;
  lastStretch?: boolean;
  stopped?: boolean;
  /** A small dial beside its clock. */
  aside?: boolean;
  /** Only while recording can it be pressed. */
  onPress?: () => void;
  pressLabel?: string;
}

/** The microphone of a round that records by itself: the dial with its three lines. */
export function RoundMic({
  recording,
  progress,
  time,
  detail,
  timerLabel,
  lastStretch = false,
  stopped = false,
  aside = false,
  onPress,
  pressLabel,
}: RoundMicProps) {
  const idleStatus = stopped ? "Запись остановлена" : "Включаем микрофон";
  return (
    <div data-round-mic>
      <RecordDial
        aside={aside}
        state={recording ? "recording" : "ready"}
        progress={progress}
        lastStretch={lastStretch}
        meter={recording}
        {...(recording && { onPress, pressLabel, timerLabel })}
      >
        <RecordStatus time={time} status={recording ? "Идёт запись" : idleStatus} detail={detail} />
      </RecordDial>
    </div>
  );
}
