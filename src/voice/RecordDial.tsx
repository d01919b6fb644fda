import type { ReactNode } from "react";

export type RecordDialState =
  "ready" | "countdown" | "recording" | "done" | "sending" | "denied" | "error";

export interface RecordDialProps {
  state: RecordDialState;
  /** From 0 to 1; its arc shows while recording. */
  progress?: number;
  /** The last seconds of a take. */
  lastStretch?: boolean;
  saving?: boolean;
  /** The dial glows with the live microphone … */
  meter?: boolean;
  /** … or with a level from 0 to 1 that the screen gives. */
  level?: number | null;
  /** The figure of the countdown. */
  count?: number | null;
  onPress?: () => void;
  pressLabel?: string;
  /** Makes the dial a timer for those who listen to the screen. */
  timerLabel?: string;
  /** The `RecordStatus` under the dial. */
  children?: ReactNode;
}

export function RecordDial({ children }: RecordDialProps) {
  return <div>{children}</div>;
}

export interface RecordStatusProps {
  time: string;
  status: string;
  detail: string;
}

export function RecordStatus({ time, status, detail }: RecordStatusProps) {
  return (
    <div>
      <b aria-hidden="true">{time}</b>
      <p role="status">{status}</p>
      <small>{detail}</small>
    </div>
  );
}
