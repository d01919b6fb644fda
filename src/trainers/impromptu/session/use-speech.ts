/*
 * Runs the clock of a timed round and turns the end of a speech into a take for analysis. While a
 * timed phase lasts, a tick every tenth of a second moves the round's timer; when time runs out
 * during the speech, the tick calls `finishSpeech`, which the screen may also call early. That
 * stops the recorder, closes the measurement, ends the phase and, if the analysis is armed, hands
 * the result to `onSpoken`. Phase and round id are checked again after the wait, so a speech that
 * was broken off reports nothing.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import type { AudioFeatures } from "../../../api/schemas/speech-metrics";
import type { AudioFormat } from "../../../core/audio-format";
import { useLiveState } from "../../../core/live-reducer";
import { clamp } from "../../../core/util/clamp";
import { onPageLeft } from "../../../core/util/on-page-left";
import { onReturn } from "../../../core/util/on-return";
import { createSpeechCapture, type SpeechCapture } from "../../../voice/measure/speech-capture";
import { formatDuration } from "../../../voice/mic/audio";
import { acquireMicStream, hasLiveMicStream } from "../../../voice/mic/mic-session";
import type { VoiceRecorder } from "../../../voice/mic/use-voice-recorder";
import { impromptuTakeSeconds } from "../analysis/rules";
import type { Round } from "./round";
import type { ImpromptuSounds } from "./sounds";
import { isTimedPhase } from "./state";

export interface SpokenTake {
  blob: Blob | null;
  format: AudioFormat | null;
  features: AudioFeatures | null;
  durationSec: number;
  isByTimer: boolean;
}

interface SpeechOptions {
  round: Round;
  recorder: VoiceRecorder;
  sounds: ImpromptuSounds;
  /** The speech is measured for its analysis. */
  isArmed: boolean;
  /** Each round has its own. */
  roundId: () => string;
  /** An analysed speech is over. */
  onSpoken: (take: SpokenTake) => void;
}

const TICK_MS = 100;

/** The clock of a round, and the end of its speech. */
export function useSpeech(options: SpeechOptions) {
  const { round, recorder, sounds, isArmed, roundId } = options;
  const { phase } = round.state;
  const [isFinishing, finishing] = useLiveState(() => false);
  const [cutRoundId, setCutRoundId] = useState<string | null>(null);
  const capture = useRef<SpeechCapture>(null);
  const latest = useRef(options);
  latest.current = options;

  const { recording } = recorder;
  useEffect(() => {
    if (!recording || !isArmed || !hasLiveMicStream()) return undefined;
    let isAwaited = true;
    acquireMicStream().then(
      (stream) => {
        // The microphone may come after recording has stopped, and a capture already running must
        // not be replaced.
        if (!isAwaited || capture.current) return;
        capture.current = createSpeechCapture(stream);
        capture.current.start();
      },
      () => {}, // The take is as good without its figures.
    );
    // Drops only a start that is still pending: a running capture must outlive `recording`, since
    // `finishSpeech` reads it after the recorder has stopped.
    return () => {
      isAwaited = false;
    };
  }, [recording, isArmed]);

  function cancelCapture() {
    capture.current?.cancel();
    capture.current = null;
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: when the screen goes
  useEffect(() => cancelCapture, []);

  async function finishSpeech(isByTimer = false) {
    const { timerEndsAt, timerTotal, phase: current } = round.get();
    // Ticks go on while the recorder stops, so each later one lands here and is turned away until
    // the first call is through.
    if (current !== "speak" || finishing.get()) return;
    finishing.set(true);
    // Taken before the wait, so the time the recorder needs to stop is not counted as speech.
    const stoppedAt = Date.now();
    const id = roundId();
    const blob = await recorder.stop();
    finishing.set(false);
    // The speech was broken off while the recorder stopped.
    if (round.get().phase !== "speak" || roundId() !== id) return;

    if (isByTimer && timerEndsAt !== null) sounds.expiry(timerEndsAt);
    const features = capture.current?.finish() ?? null;
    capture.current = null;
    round.dispatch({ type: "finish_capture" }, stoppedAt);
    if (!latest.current.isArmed) return;

    // Read through the ref, because this closure still holds the recorder as it was rendered
    // before the stop.
    const { elapsed, format } = latest.current.recorder;
    // Time used by the clock: with a total of 60 s and 18 s left it is 42. A tick that comes 50 ms
    // late gives 60.05, which the clamp brings back to 60.
    const timerSec =
      timerEndsAt === null
        ? 0
        : clamp(timerTotal - (timerEndsAt - stoppedAt) / 1000, 0, timerTotal);
    const capturedSec = features?.captureDurationSec ?? (blob ? elapsed : null);
    latest.current.onSpoken({
      blob,
      format,
      features,
      durationSec: impromptuTakeSeconds(capturedSec, timerSec),
      isByTimer,
    });
  }

  const tick = useEffectEvent(() => {
    const { phase: current, timerEndsAt } = round.get();
    if (document.hidden && current !== "speak") return round.dispatch({ type: "timer_hold" });
    const isOver = timerEndsAt !== null && Date.now() >= timerEndsAt;
    if (isOver && current === "speak") return void finishSpeech(true);
    if (isOver) sounds.expiry(timerEndsAt);
    round.dispatch({ type: "timer_tick" });
  });
  const isTimed = isTimedPhase(phase);
  useEffect(() => {
    if (!isTimed) return undefined;
    tick();
    const timer = setInterval(() => tick(), TICK_MS);
    const stopWatching = [
      onReturn(() => tick()),
      onPageLeft(() => round.dispatch({ type: "timer_hold" })),
    ];
    return () => {
      clearInterval(timer);
      for (const stop of stopWatching) stop();
    };
  }, [isTimed, round.dispatch]);

  const noteCut = useEffectEvent(() => {
    if (phase === "speak" && recording) setCutRoundId(roundId());
  });
  useEffect(() => onPageLeft(() => noteCut()), []);

  return {
    isFinishing,
    /** The recording ended when the app was hidden; the speech went on. */
    isRecordingCut: cutRoundId === roundId(),
    finishSpeech,
    cancelCapture,
  };
}

/** "Осталось 0:42", which is read aloud: so it changes every ten seconds, and every second at the end. */
export function useRemainingLabel({ state }: Round): string {
  const { phase, timerRemaining } = state;
  const [told, setTold] = useState({ phase, seconds: timerRemaining });
  // From 40 told, 37 is passed over and 30 is told; from 10 down each new second counts. A new
  // phase is told at once.
  const isDue =
    told.phase !== phase ||
    (told.seconds !== timerRemaining && (timerRemaining <= 10 || timerRemaining % 10 === 0));
  // Setting state during render makes React render again at once; by then `told` matches the
  // present values, so `isDue` is false and it ends there.
  if (isTimedPhase(phase) && isDue) setTold({ phase, seconds: timerRemaining });
  return `Осталось ${formatDuration(told.seconds)}`;
}
