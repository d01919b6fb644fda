import { useEffect, useRef, useState } from "react";
import { useStore } from "../../core/store";
import { onPageLeft } from "../../core/util/on-page-left";
import { useScreenWakeLock } from "../../core/viewport/use-screen-wake-lock";
import { createTakeRecorder, type RecorderOptions, type RecorderState } from "./take-recorder";

export type { RecorderOptions };

export interface VoiceRecorder extends RecorderState {
  /** What goes wrong is told in `error`. */
  start(): void;
  /** Both say whether it worked. A paused take still counts as `recording`. */
  pause(): boolean;
  resume(): boolean;
  /** Gives the recording once the take has ended; null when there is none. */
  stop(): Promise<Blob | null>;
  /** Forgets the take, recorded or under way. */
  reset(): void;
}

/** The recorder of one screen. It lives as long as the screen, and the screen stays lit while it records. */
export function useVoiceRecorder(options: RecorderOptions = {}): VoiceRecorder {
  const latest = useRef(options);
  latest.current = options;
  const [recorder] = useState(() => createTakeRecorder(() => latest.current));
  const state = useStore(recorder.state);

  useScreenWakeLock(state.recording);
  useEffect(() => {
    const stopWatching = onPageLeft(recorder.hide);
    return () => {
      stopWatching();
      recorder.leave({ keepsStream: latest.current.keepStreamOnUnmount });
    };
  }, [recorder]);

  const { start, pause, resume, stop, reset } = recorder;
  return { ...state, start, pause, resume, stop, reset };
}
