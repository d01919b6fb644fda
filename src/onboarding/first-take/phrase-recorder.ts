/*
 * Turns a take recorder into a recorder for one short phrase, with a state that a screen can show.
 * `start()` leads to `onBegin`, which makes the current recording; it then ends through `onEnd`,
 * `onFault` or `abort`, and these all pass through `tearDown`. A take that is long enough goes to
 * `onPhrase`, while other endings of a recording go to `onAbort` with a reason. The optional sound
 * context has a life of its own: it is opened within the press, before `start()`, and closed with
 * the recording.
 */
import {
  FIRST_RUN_PHRASE_MAX_SEC,
  FIRST_RUN_PHRASE_MIN_SEC,
} from "../../api/trainers/trainer-constants";
import { hapticNotify } from "../../core/bridge/haptics";
import { createStore } from "../../core/store";
import {
  createAudioContextSafe,
  createLiveLevel,
  type LiveLevel,
} from "../../voice/measure/live-level";
import { createSpeechCapture } from "../../voice/measure/speech-capture";
import { runMicCheck } from "../../voice/mic/mic-check";
import { markMicGranted } from "../../voice/mic/mic-permission";
import { micCaptureSupported } from "../../voice/mic/mic-session";
import { createTakeRecorder, type EndedTake } from "../../voice/mic/take-recorder";
import type { MeasuredTake } from "../../voice/mic/use-measured-recorder";
import { STOPPED_WHEN_HIDDEN } from "../../voice/send/self-intro-requests";

export interface PhraseRecorderOptions {
  /** Keeps a live level while recording. */
  meter?: boolean;
  /** Watches for silence while recording. */
  micCheck?: boolean;
  /**
   * Called when the browser denies access. No notice is shown then, so the caller has to explain
   * the refusal itself.
   */
  onMicRefused(): void;
  /** A recording has ended without a take. */
  onAbort?(abort: { reason: string; sec: number }): void;
  /** The first silent stretch of a recording. */
  onSilence?(sec: number): void;
}

const IDLE = {
  recording: false,
  /** Whole seconds. */
  elapsed: 0,
  silent: false,
  /** A sentence for the record control. */
  notice: null as string | null,
};

const NOTICES = {
  unsupported: "Микрофон здесь недоступен. Откройте Sanvel на телефоне.",
  failed: "Не удалось включить микрофон. Разрешите доступ и попробуйте ещё раз.",
  short: `Скажите чуть больше: для разбора нужно хотя бы ${FIRST_RUN_PHRASE_MIN_SEC} секунд.`,
  hidden: STOPPED_WHEN_HIDDEN,
};

/**
 * The length asked of one silence check; the checks repeat for as long as they hear nothing.
 */
const SILENCE_MS = 4000;

interface Recording {
  startedAt: number;
  meter: LiveLevel | null;
  /** Ends the silence watch, as soon as the recording is told to stop. */
  listening: AbortController;
}

/** Records the phrase about oneself, and never behind one's back. */
export function createPhraseRecorder(
  options: () => PhraseRecorderOptions,
  onPhrase: (phrase: MeasuredTake) => void,
) {
  const state = createStore(IDLE);
  const show = (change: Partial<typeof IDLE>) => state.set({ ...state.get(), ...change });
  // The options are handed over as a function, and the handlers in it are hoisted declarations, so
  // they may be named here before `current` and `meterContext` exist.
  const recorder = createTakeRecorder(() => ({
    maxSeconds: FIRST_RUN_PHRASE_MAX_SEC,
    wallClock: true,
    releaseOnStop: true,
    capture: createSpeechCapture,
    onBegin,
    onFault,
    onEnd,
  }));

  // Set by `onBegin` and cleared by `tearDown`. It stays set after `stop()` until the take
  // arrives, so `isBusy` holds through that gap too.
  let current: Recording | null = null;
  let meterContext: AudioContext | null = null;

  // Used where no measured length is at hand. It is capped, so a late timer cannot report more
  // than the longest phrase allowed.
  const secondsOf = ({ startedAt }: Recording) =>
    Math.min(FIRST_RUN_PHRASE_MAX_SEC, (performance.now() - startedAt) / 1000);
  const isBusy = () => current !== null || recorder.state.get().starting;

  /** Within the press: some phones let no sound context run that was made later. */
  function openMeter() {
    // A running recording keeps its context. Otherwise an older one is closed first, so repeated
    // presses do not pile up contexts.
    if (!options().meter || current) return;
    dropMeter();
    meterContext = createAudioContextSafe();
    meterContext?.resume().catch(() => {});
  }

  function dropMeter() {
    // Does nothing while a recording runs, which is why `tearDown` clears `current` before it
    // calls this.
    if (current) return;
    meterContext?.close().catch(() => {});
    meterContext = null;
  }

  async function start(): Promise<boolean> {
    if (isBusy()) return false;
    if (!micCaptureSupported()) {
      // `openMeter()` may already have made a context within the press, and no recording will come
      // to close it.
      dropMeter();
      show({ notice: NOTICES.unsupported });
      return false;
    }
    state.set(IDLE);
    await recorder.start();
    // `onBegin` may never have run, or a cancel may have come while the microphone opened. In both
    // cases `current` is null and the answer is false.
    return current !== null;
  }

  function onBegin(stream: MediaStream) {
    markMicGranted();
    // A fallback for a missing or closed context. It must come before `current` is set, because
    // `openMeter` refuses to work during a recording.
    if (!meterContext || meterContext.state === "closed") openMeter();
    const recording: Recording = {
      startedAt: performance.now(),
      meter: meterContext && createLiveLevel(meterContext, stream),
      listening: new AbortController(),
    };
    current = recording;
    meterContext?.resume().catch(() => {});
    if (options().micCheck) watchSilence(recording, stream).catch(() => {});
    show({ recording: true });
  }

  async function watchSilence(recording: Recording, stream: MediaStream) {
    const { signal } = recording.listening;
    for (;;) {
      const heard = await runMicCheck({ stream, signal, durationMs: SILENCE_MS });
      // An abort can come while the check is awaited. Without this test a finished recording could
      // still write `silent` into the state of the next one.
      if (signal.aborted) return;
      // The first check that hears something ends the watch for good; silence later in the same
      // recording is not looked for.
      if (heard !== "silent") return show({ silent: false });
      // `silent` is still false only at the first silent check, so two silent checks in a row call
      // `onSilence` once.
      if (!state.get().silent) options().onSilence?.(secondsOf(recording));
      show({ silent: true });
    }
  }

  function stop() {
    if (!current) return;
    // The aborted signal also marks the recording as stopped: `hide()` reads it and lets the take
    // arrive instead of throwing it away.
    current.listening.abort();
    void recorder.stop();
  }

  recorder.state.subscribe(() => {
    const { elapsed } = recorder.state.get();
    // Ticks outside a recording are ignored, so a reset of the take recorder does not disturb the
    // state. An unchanged second causes no update.
    if (!current || elapsed === state.get().elapsed) return;
    // At the limit the recording counts as stopped, just as after `stop()`, so a page hidden at
    // that moment does not lose a full take.
    if (elapsed >= FIRST_RUN_PHRASE_MAX_SEC) current.listening.abort();
    show({ elapsed });
  });

  /** Whoever has ended it: the person, the clock, or a call that came in. */
  function onEnd({ blob, format, features, seconds }: EndedTake) {
    const isShort = seconds < FIRST_RUN_PHRASE_MIN_SEC;
    // With a minimum of 8, a take of 7.9 seconds is reported as "too_short" even if it has no
    // blob; "mic_error" is left for a take that is long enough but empty.
    if (isShort || !blob) return abort(isShort ? "too_short" : "mic_error", NOTICES.short, seconds);
    tearDown();
    // `recording` is still true in the state while `onPhrase` runs, and goes false only on the
    // next line. The receiver can begin its wait first, with no idle moment between the two.
    onPhrase({ blob, format: format ?? "m4a", features, seconds });
    state.set(IDLE);
  }

  function onFault(error: unknown) {
    const name = error instanceof Error ? error.name : "";
    const isRefused = name === "NotAllowedError" || name === "SecurityError";
    // `abort` reports only a recording that has begun. A fault before that is reported here with 0
    // seconds, so either way there is one report.
    if (!current) options().onAbort?.({ reason: "mic_error", sec: 0 });
    abort("mic_error", isRefused ? null : NOTICES.failed);
    if (isRefused) options().onMicRefused();
    else hapticNotify("error");
  }

  function abort(reason: string, notice: string | null, seconds?: number) {
    if (current) {
      // If the recording was silent at its end, that is the reason given: a cancel with "back"
      // while `silent` is true is reported as "silence". A microphone fault keeps its own reason.
      const wasSilent = state.get().silent && reason !== "mic_error";
      const sec = seconds ?? secondsOf(current);
      options().onAbort?.({ reason: wasSilent ? "silence" : reason, sec });
    }
    tearDown();
    // Starts from `IDLE` so that `elapsed` and `silent` do not outlive the recording. This runs
    // even when nothing was being recorded, so a cancel also clears an old notice.
    state.set({ ...IDLE, notice });
  }

  function tearDown() {
    const recording = current;
    // Cleared first: `dropMeter` would otherwise return early, and ticks caused by the reset would
    // still be taken for this recording's.
    current = null;
    recording?.listening.abort();
    recording?.meter?.dispose();
    dropMeter();
    recorder.reset();
  }

  return {
    state,
    isBusy,
    openMeter,
    dropMeter,
    start,
    stop,
    // Also works while the microphone is still opening: `onAbort` is not called then, the take
    // recorder is reset, and the pending `start()` gives false.
    cancel: (reason = "close") => abort(reason, null),
    clearNotice: () => show({ notice: null }),
    /** The page is hidden or left. What was already stopped is a take all the same. */
    hide() {
      if (current && !current.listening.signal.aborted) abort("hidden", NOTICES.hidden);
    },
    // Zero can mean silence or no meter at all; `meterLive` tells the two apart.
    level: () => current?.meter?.level() ?? 0,
    meterLive: () => Boolean(current?.meter) && meterContext?.state === "running",
  };
}
