/*
 * Joins recording, sending and waiting for the analysis into one hook with a single `phase`. A
 * finished phrase goes from the recorder to playback and to `take`, which sends it; the poll then
 * reports the outcome back to `take`. The recorder and `take` are made once and read the current
 * options, poll and sender through a ref. On unmount the recording is cancelled and the take let
 * go. The stage of the wait is also put in a store of the module, so that components elsewhere can
 * read it without props.
 */
import { useEffect, useRef, useState } from "react";
import { SELF_INTRO_SCENARIO_ID } from "../../api/trainers/trainer-constants";
import { runDeferred } from "../../core/run-deferred";
import { createStore, useStore } from "../../core/store";
import { onPageLeft } from "../../core/util/on-page-left";
import { useScreenWakeLock } from "../../core/viewport/use-screen-wake-lock";
import { ANALYSIS_READY_ART } from "../../results/ready-moment/art";
import { preloadImage } from "../../ui/brand/load-ahead";
import type { AnalysisWaitStage } from "../../voice/poll/coach-attempt";
import { useCoachAttemptPoll } from "../../voice/poll/use-coach-attempt-poll";
import { ANALYSIS_WAIT_COPY } from "../../voice/poll/wait-model";
import { useTakeSender } from "../../voice/send/use-take-sender";
import { createFirstTake, type FirstTakeSending } from "./first-take";
import { createPhraseRecorder, type PhraseRecorderOptions } from "./phrase-recorder";

export interface FirstTakeOptions extends FirstTakeSending, PhraseRecorderOptions {
  /** Whether a take that an earlier page has sent is found again; true unless said otherwise. */
  recover?: boolean;
}

export type FirstTakeHandle = ReturnType<typeof useFirstTake>;

const { base, glow, lit } = ANALYSIS_READY_ART;
const WAIT_PICTURES = [ANALYSIS_WAIT_COPY.art, base, glow, lit];

/**
 * One store for the whole module, which fits only one mounted `useFirstTake` at a time: a second
 * would overwrite the first one's stage.
 */
const waitStage = createStore<AnalysisWaitStage | null>(null);

/** How far the coach is with the take that is waited for; null outside a wait. */
export const useFirstTakeStage = () => useStore(waitStage);

/**
 * The one owner of a first-run take, from the press to the analysis. The caller asks for the
 * microphone first: `openMeter()` within the press, its gate, then `start()` or `dropMeter()`.
 */
export function useFirstTake(options: FirstTakeOptions) {
  const { accessToken, recover = true } = options;
  const playback = usePlayback();

  const monitor = useCoachAttemptPoll({
    accessToken,
    scenarioId: SELF_INTRO_SCENARIO_ID,
    restore: recover,
    // These handlers name `take`, which is declared further down. That holds because they are
    // called later, not while this hook first renders.
    onReady({ sessionId, analysis, transcript }): void {
      if (analysis) take.ready({ sessionId, analysis, transcript });
    },
    onFailed: (): void => take.analysisFailed(),
    onUnavailable: (): void => take.analysisLost(),
    onMissing: (): void => take.neverArrived(),
  });
  const sender = useTakeSender({
    accessToken,
    monitor,
    monitorStep: ({ failure }) => (failure === "coach_failed" ? "interrupted" : undefined),
    // The order of the arguments differs on the two sides: the sender gives the refusal first,
    // `take` wants the session id first.
    onParkedEnd: (refused, { clientSessionId }): void => take.parkedEnd(clientSessionId, refused),
    onParkedHeld: ({ clientSessionId }): void => take.parkedHeld(clientSessionId),
  });

  const latest = useRef({ options, monitor, sender });
  // Renewed on every render. `take` and the recorder live longer than one render and would
  // otherwise keep calling the callbacks and token of the first.
  latest.current = { options, monitor, sender };
  const [take] = useState(() =>
    createFirstTake(
      () => latest.current.options,
      () => latest.current,
    ),
  );
  const [recorder] = useState(() =>
    createPhraseRecorder(
      () => latest.current.options,
      (phrase) => {
        // Kept before it is sent, so the person can play the phrase back while the analysis is
        // awaited.
        playback.keep(phrase.blob);
        take.sendVoice(phrase);
      },
    ),
  );

  const { recording, ...recorded } = useStore(recorder.state);
  const { isWaiting, ...sent } = useStore(take.state);
  const restingPhase = isWaiting ? "waiting" : "idle";
  // A recording takes precedence over a wait, so `phase` is "recording" even if `take` is waiting
  // too.
  const phase: "idle" | "recording" | "waiting" = recording ? "recording" : restingPhase;
  useScreenWakeLock(phase !== "idle");

  // The poll may have a stage outside a wait; the store gets it only while `phase` is "waiting".
  const shownStage = phase === "waiting" ? monitor.stage : null;
  useEffect(() => waitStage.set(shownStage), [shownStage]);
  useEffect(() => {
    // `hide` spares a recording that was already stopped, whereas the `cancel` below ends it
    // without a take.
    const stopWatching = onPageLeft(recorder.hide);
    return () => {
      stopWatching();
      recorder.cancel("back");
      take.letGo();
      waitStage.set(null);
    };
  }, [recorder, take]);

  // The network may be gone when the wait begins.
  useEffect(() => {
    runDeferred(() => {
      for (const src of WAIT_PICTURES) preloadImage(src);
    });
  }, []);

  const { level, meterLive, openMeter, dropMeter, stop, cancel } = recorder;
  return {
    ...recorded,
    ...sent,
    phase,
    stage: monitor.stage,
    isUnkept: sender.isUnkept,
    hasRecording: playback.hasRecording,
    playBack: playback.play,
    level,
    meterLive,
    openMeter,
    dropMeter,
    stop,
    cancel,
    resend: take.resend,
    abandon: take.abandon,
    /** True when the recording has begun. */
    start() {
      // A new recording clears the failure of the last take first, even if the recorder then
      // refuses to start.
      take.clearFailure();
      return recorder.start();
    },
    sendText(text: string) {
      // Also true while the microphone is opening, so a text cannot be sent beside a recording
      // that is about to begin.
      if (recorder.isBusy()) return;
      recorder.clearNotice();
      take.sendText(text);
    },
    follow(earlier: Parameters<typeof take.follow>[0]) {
      recorder.clearNotice();
      take.follow(earlier);
    },
  };
}

/**
 * Plays the kept phrase, at most one sound at a time. Each play makes a new object URL, and
 * `silence` must revoke it or the blob would stay in memory.
 */
function usePlayback() {
  const [recording, keep] = useState<Blob | null>(null);
  const sound = useRef<HTMLAudioElement>(null);

  // The outer function runs once and gives back the inner one, so `silence` keeps its identity and
  // the effect below cleans up only on unmount.
  const [silence] = useState(() => () => {
    sound.current?.pause();
    if (sound.current) URL.revokeObjectURL(sound.current.src);
    sound.current = null;
  });
  useEffect(() => silence, [silence]);

  function play() {
    if (!recording) return;
    // Stops the sound that is still playing and revokes its URL before the ref is overwritten; a
    // second press starts the phrase from the beginning.
    silence();
    sound.current = new Audio(URL.createObjectURL(recording));
    // The promise is rejected when the browser blocks playing or a pause comes before it starts;
    // neither needs an answer here.
    sound.current.play().catch(() => {});
  }
  return { hasRecording: recording !== null, keep, play };
}
