export interface RoundMicProps {
  recording: boolean;
  /** From 0 to 1. */
  progress: number;
  time: string;
  detail: string;
  timerLabel: string;
  lastStretch?: boolean;
  stopped?: boolean;
  /** Only while recording. */
  onPress?: () => void;
  pressLabel?: string;
}

/** The microphone of a round: the dial with its three lines. */
export function RoundMic(_props: RoundMicProps) {
  return null;
}
