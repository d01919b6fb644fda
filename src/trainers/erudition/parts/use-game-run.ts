import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import { type Store, useStore } from "../../../core/store";
import { preloadImage } from "../../../ui/brand/load-ahead";
import {
  type RecorderOptions,
  useVoiceRecorder,
  type VoiceRecorder,
} from "../../../voice/mic/use-voice-recorder";
import type { GameProps, RecordedTake } from "../game-props";
import { TROUBLE_ART } from "./GameTrouble";

/** What the games do with the recorder. */
export type GameRecorder = Pick<VoiceRecorder, "start" | "stop" | "reset">;

interface GameRun {
  state: Omit<Store<{ phase: string; held: unknown; isKept: boolean }>, "set">;
  start: () => void;
  /** The recording runs. */
  recordingBegan?: () => void;
  /** Null when nothing was recorded. */
  endTake: (take: RecordedTake | null) => void;
  /** No recording has begun; the message says why. */
  notStarted: (message: string | null) => void;
  /** Gives the way to close it. */
  open: () => () => void;
}

/** The run of one screen, with a recorder that gives the microphone back after each take. */
export function useGameRun<Props extends GameProps, Run extends GameRun>(
  create: (props: () => Props, recorder: () => GameRecorder) => Run,
  props: Props,
  options: Pick<RecorderOptions, "maxSeconds" | "errorCopy">,
): { run: Run; recorder: VoiceRecorder } {
  const { accessToken, soundEnabled, autoStart, onHeld } = props;
  const latest = useRef({ props, recorder: null as GameRecorder | null });
  const [run] = useState(() =>
    create(
      () => latest.current.props,
      () => latest.current.recorder as GameRecorder,
    ),
  );
  const recorder = useVoiceRecorder({
    ...options,
    soundEnabled,
    wallClock: true,
    releaseOnStop: true,
    aiConsentToken: accessToken,
    onBegin: run.recordingBegan,
    onEnd: ({ blob, format, seconds }) =>
      run.endTake(blob && { blob, format: format ?? "webm", seconds: Math.floor(seconds) }),
  });
  useLayoutEffect(() => {
    latest.current = { props, recorder };
  });
  useEffect(() => run.open(), [run]);
  // Once it is needed, the network may be gone.
  useEffect(() => preloadImage(TROUBLE_ART), []);

  const startNow = useEffectEvent(() => autoStart && run.start());
  useEffect(() => {
    // Not before the screen has come to stay: React may try a new one out, and the recorder goes with it.
    const timer = setTimeout(() => startNow());
    return () => clearTimeout(timer);
  }, []);

  const { phase, held, isKept } = useStore(run.state);
  // Who was told that the take is safe doesn't lose it unasked while it is sent again, either.
  const [failed, noteFailed] = useState<unknown>(null);
  if (phase === "error" && failed !== held) noteFailed(held);
  const isHeld = held !== null && failed === held && !isKept;
  useEffect(() => {
    onHeld?.(isHeld);
    return () => onHeld?.(false);
  }, [onHeld, isHeld]);

  const { starting, recording, blob, empty, error } = recorder;
  const isOver = !starting && !recording && !blob && (empty || error !== null);
  const tellNotStarted = useEffectEvent(() => run.notStarted(error));
  useEffect(() => {
    if (isOver) tellNotStarted();
  }, [isOver]);

  return { run, recorder };
}
