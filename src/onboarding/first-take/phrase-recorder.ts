import type { AudioFeatures } from "../../api/schemas/speech-metrics";
import { FIRST_RUN_PHRASE_MAX_SEC } from "../../api/trainers/trainer-constants";
import type { AudioFormat } from "../../core/audio-format";
import { hapticNotify } from "../../core/bridge/haptics";
import { createStore } from "../../core/store";
import {
  createAudioContextSafe,
  createLiveLevel,
  type LiveLevel,
} from "../../voice/measure/live-level";
import { createSpeechCapture, type SpeechCapture } from "../../voice/measure/speech-capture";
import { runMicCheck } from "../../voice/mic/mic-check";
import { markMicGranted } from "../../voice/mic/mic-permission";
import { micCaptureSupported } from "../../voice/mic/mic-session";
import { createTakeRecorder } from "../../voice/mic/take-recorder";
import { FIRST_RUN_PHRASE_MIN_SEC } from "../../voice/send/self-intro-requests";

export interface RecordedPhrase {
  blob: Blob;
  format: AudioFormat;
  durationSec: number;
  features: AudioFeatures | undefined;
}

export interface PhraseRecorderOptions {
  /** Keeps a live level while recording. */
  meter?: boolean;
  /** Watches for silence while recording. */
  micCheck?: boolean;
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
  failed: "Не удалось включить микрофон. Разрешите доступ и нажмите «Записать» ещё раз.",
  short: `Скажите чуть больше: для разбора нужно хотя бы ${FIRST_RUN_PHRASE_MIN_SEC} секунд.`,
  hidden: "Запись остановилась, когда приложение свернули. Запишите ещё раз.",
};

const TICK_MS = 250;
const SILENCE_MS = 4000;

interface Recording {
  startedAt: number;
  capture: SpeechCapture;
  meter: LiveLevel | null;
  /** Ends the clock and the silence watch. */
  listening: AbortController;
  /** From the stop until the platform has handed over the sound. */
  measured?: Pick<RecordedPhrase, "durationSec" | "features">;
}

/** Records the phrase about oneself: at least 8 seconds, at most 20, and never behind one's back. */
export function createPhraseRecorder(
  options: () => PhraseRecorderOptions,
  onPhrase: (phrase: RecordedPhrase) => void,
) {
  const state = createStore(IDLE);
  const show = (change: Partial<typeof IDLE>) => state.set({ ...state.get(), ...change });
  const recorder = createTakeRecorder(() => ({ releaseOnStop: true, onBegin, onFault }));

  let current: Recording | null = null;
  let meterContext: AudioContext | null = null;

  const secondsOf = ({ startedAt }: Recording) =>
    Math.min(FIRST_RUN_PHRASE_MAX_SEC, (Date.now() - startedAt) / 1000);
  const isBusy = () => current !== null || recorder.state.get().starting;

  /** Within the press: some phones let no sound context run that was made later. */
  function openMeter() {
    if (!options().meter || current) return;
    dropMeter();
    meterContext = createAudioContextSafe();
    meterContext?.resume().catch(() => {});
  }

  function dropMeter() {
    if (current) return;
    meterContext?.close().catch(() => {});
    meterContext = null;
  }

  async function start(): Promise<boolean> {
    if (isBusy()) return false;
    if (!micCaptureSupported()) {
      dropMeter();
      show({ notice: NOTICES.unsupported });
      return false;
    }
    state.set(IDLE);
    await recorder.start();
    return current !== null;
  }

  function onBegin(stream: MediaStream) {
    markMicGranted();
    if (!meterContext || meterContext.state === "closed") openMeter();
    const recording: Recording = {
      startedAt: Date.now(),
      capture: createSpeechCapture(stream),
      meter: meterContext && createLiveLevel(meterContext, stream),
      listening: new AbortController(),
    };
    current = recording;
    recording.capture.start();
    meterContext?.resume().catch(() => {});

    const clock = setInterval(() => {
      const elapsed = Math.floor(secondsOf(recording));
      if (elapsed !== state.get().elapsed) show({ elapsed });
      if (elapsed >= FIRST_RUN_PHRASE_MAX_SEC) stop();
    }, TICK_MS);
    recording.listening.signal.addEventListener("abort", () => clearInterval(clock));
    if (options().micCheck) watchSilence(recording, stream).catch(() => {});
    show({ recording: true });
  }

  async function watchSilence(recording: Recording, stream: MediaStream) {
    const { signal } = recording.listening;
    for (;;) {
      const heard = await runMicCheck({ stream, signal, durationMs: SILENCE_MS });
      if (signal.aborted) return;
      if (heard !== "silent") return show({ silent: false });
      if (!state.get().silent) options().onSilence?.(secondsOf(recording));
      show({ silent: true });
    }
  }

  function measure(recording: Recording) {
    recording.listening.abort();
    recording.measured ??= {
      durationSec: secondsOf(recording),
      features: recording.capture.finish() ?? undefined,
    };
    return recording.measured;
  }

  function stop() {
    if (!current) return;
    measure(current);
    void recorder.stop();
  }

  // Whoever has ended it: the person, the clock, or a call that came in.
  recorder.state.subscribe(() => {
    const { recording: isRecording, blob, format } = recorder.state.get();
    if (!current || isRecording) return;
    const measured = measure(current);
    const isShort = measured.durationSec < FIRST_RUN_PHRASE_MIN_SEC;
    if (isShort || !blob) return abort(isShort ? "too_short" : "mic_error", NOTICES.short);
    tearDown();
    onPhrase({ blob, format: format ?? "m4a", ...measured });
    show({ recording: false, silent: false });
  });

  function onFault(error: unknown) {
    const name = error instanceof Error ? error.name : "";
    const isRefused = name === "NotAllowedError" || name === "SecurityError";
    if (!current) options().onAbort?.({ reason: "mic_error", sec: 0 });
    abort("mic_error", isRefused ? null : NOTICES.failed);
    if (isRefused) options().onMicRefused();
    else hapticNotify("error");
  }

  function abort(reason: string, notice: string | null) {
    if (current) {
      const wasSilent = state.get().silent && reason !== "mic_error";
      const sec = current.measured?.durationSec ?? secondsOf(current);
      options().onAbort?.({ reason: wasSilent ? "silence" : reason, sec });
    }
    tearDown();
    state.set({ ...IDLE, notice });
  }

  function tearDown() {
    const recording = current;
    current = null;
    recording?.listening.abort();
    recording?.capture.cancel();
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
    cancel: (reason = "close") => abort(reason, null),
    clearNotice: () => show({ notice: null }),
    /** The page is hidden or left. What was already stopped is a take all the same. */
    hide() {
      if (current && !current.measured) abort("hidden", NOTICES.hidden);
    },
    level: () => current?.meter?.level() ?? 0,
    meterLive: () => Boolean(current?.meter) && meterContext?.state === "running",
  };
}
