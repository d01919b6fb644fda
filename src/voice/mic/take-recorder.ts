import { aiConsentBeforeStart } from "../../api/coach/ai-consent";
import type { AudioFeatures } from "../../api/schemas/speech-metrics";
import { TAKE_MAX_SEC } from "../../api/trainers/trainer-constants";
import { waitUntil } from "../../core/api/wall-clock";
import type { AudioFormat } from "../../core/audio-format";
import { hapticImpact } from "../../core/bridge/haptics";
import { hapticsMicGuardEnabled, holdMicBusyUntilStopped } from "../../core/bridge/mic-busy";
import { createStore } from "../../core/store";
import { clearRecordingMark, playRecordStartSound, playRecordStopSound } from "../../ui/sound/cues";
import { unlockUiAudio } from "../../ui/sound/ui-audio";
import type { SpeechCapture } from "../measure/speech-capture";
import { audioFormatOf, pickRecorderFormat } from "./audio";
import { acquireMicStream, micCaptureSupported, releaseMicSession } from "./mic-session";

export interface RecorderOptions {
  /** The take ends by itself then; `TAKE_MAX_SEC` unless given. */
  maxSeconds?: number;
  soundEnabled?: boolean;
  /** In place of the recorder's own words when no take can begin. */
  errorCopy?: { unsupported?: string; denied?: string };
  /** Gives the microphone back after every take. */
  releaseOnStop?: boolean;
  /** A take ends when the page is hidden, and what was said is kept. As `releaseOnStop` unless given. */
  releaseOnHide?: boolean;
  keepStreamOnUnmount?: boolean;
  bitsPerSecond?: number;
  /** Asks for the consent to AI processing before every take. */
  aiConsentToken?: string;
  /** The recording has begun, on this stream. */
  onBegin?(stream: MediaStream): void;
  /** What the platform said when a take could not begin, or broke off. */
  onFault?(error: unknown): void;
  /** The seconds are read off the clock, not counted: for a take that has a least length, and no pause. */
  wallClock?: boolean;
  /** Measures the take while it runs. */
  capture?(stream: MediaStream): SpeechCapture;
  /** With it, a recorder that stops by itself on a live microphone is replaced, and the take goes on. */
  onRestart?(): void;
  /** No take could begin. */
  onNoStart?(reason: keyof typeof MIC_ERRORS): void;
  /** Not called for a take that was reset or left. */
  onEnd?(take: EndedTake): void;
}

export interface EndedTake {
  blob: Blob | null;
  format: AudioFormat | null;
  features: AudioFeatures | null;
  /** As the clock showed them; with `wallClock`, to the millisecond. */
  seconds: number;
  /** True when it ended without a press and before the time limit. */
  isBrokenOff: boolean;
}

export interface RecorderState {
  /** From the press until the recording begins. */
  starting: boolean;
  recording: boolean;
  /** Whole seconds. */
  elapsed: number;
  /** The last take. */
  blob: Blob | null;
  format: AudioFormat | null;
  /** The last take ended without any sound. */
  empty: boolean;
  /** A sentence for the user. */
  error: string | null;
}

const COPY = {
  noConsent:
    "Запись не началась: без вашего согласия мы не отправляем голос на разбор. Нажмите ещё раз, когда будете готовы.",
  interrupted: "Запись прервалась. Сохранённый фрагмент может быть неполным.",
};

/** Why no take can begin. */
export const MIC_ERRORS = {
  unsupported: "Этот браузер не поддерживает запись. Можно продолжить раунд без неё.",
  denied:
    "Не удалось включить микрофон. Можно продолжить без записи или разрешить доступ и повторить.",
};

const UNTOUCHED: RecorderState = {
  starting: false,
  recording: false,
  elapsed: 0,
  blob: null,
  format: null,
  empty: false,
  error: null,
};

/** The start cue has to be over before the microphone is listened to. */
const START_CUE_MS = 110;
/** Some platforms deliver the last second of sound only after they said that they stopped. */
const LAST_CHUNK_MS = 120;
/** A platform that never says that it stopped must not keep the take to itself. */
const MAX_STOPPING_SEC = 4;
const WALL_CLOCK_TICK_MS = 250;

/** From the press that starts it until its recording is there. */
class Take {
  stage: "starting" | "recording" | "paused" | "stopping" = "starting";
  recorder: MediaRecorder | null = null;
  /** What the platform was asked for. */
  mimeType = "";
  chunks: Blob[] = [];
  capture: SpeechCapture | undefined;
  startedAt = 0;
  stoppedAt: number | null = null;
  clock: ReturnType<typeof setInterval> | undefined;
  stoppingSec = 0;
  releaseBusy = () => {};
  givesMicBack = false;

  end: (recording: Blob | null) => void = () => {};
  readonly ended = new Promise<Blob | null>((resolve) => {
    this.end = resolve;
  });
}

const realSeconds = ({ startedAt, stoppedAt }: Take) =>
  ((stoppedAt ?? performance.now()) - startedAt) / 1000;

/** Records one take after another; `useVoiceRecorder` ties it to a screen. */
export function createTakeRecorder(options: () => RecorderOptions) {
  const state = createStore(UNTOUCHED);
  const show = (change: Partial<RecorderState>) => state.set({ ...state.get(), ...change });

  /** Whoever waited looks whether the take is still this one, and does nothing if not. */
  let current: Take | null = null;

  async function start(): Promise<void> {
    if (current) return;
    const take = new Take();
    current = take;
    state.set({ ...UNTOUCHED, starting: true });
    // Once the microphone is open, the phone keeps still.
    if (hapticsMicGuardEnabled()) hapticImpact("medium");

    try {
      await begin(take);
    } catch (error) {
      if (current !== take) return;
      drop();
      releaseMicSession();
      const isUnsupported = error instanceof Error && error.message === "UNSUPPORTED";
      const reason = isUnsupported ? "unsupported" : "denied";
      show({ starting: false, error: options().errorCopy?.[reason] ?? MIC_ERRORS[reason] });
      options().onFault?.(error);
      options().onNoStart?.(reason);
    }
  }

  async function begin(take: Take): Promise<void> {
    if (!micCaptureSupported()) throw new Error("UNSUPPORTED");

    const { aiConsentToken, soundEnabled = false, bitsPerSecond } = options();
    if (aiConsentToken) {
      const isAllowed = await aiConsentBeforeStart(aiConsentToken);
      if (current !== take) return;
      if (!isAllowed) {
        drop();
        show({ starting: false, error: COPY.noConsent });
        return;
      }
    }

    const stream = await acquireMicStream();
    if (current !== take) return;
    const { mimeType, format } = pickRecorderFormat();
    const recorder = new MediaRecorder(stream, {
      ...(mimeType && { mimeType }),
      ...(bitsPerSecond && { audioBitsPerSecond: bitsPerSecond }),
    });
    take.recorder = recorder;
    take.mimeType = mimeType;
    take.capture = options().capture?.(stream);
    listen(take, recorder);

    unlockUiAudio();
    playRecordStartSound(soundEnabled);
    if (soundEnabled) await waitUntil(Date.now() + START_CUE_MS, 30);
    if (current !== take) return;

    // In slices, so that a take that breaks off keeps what came before.
    recorder.start(1000);
    take.startedAt = performance.now();
    run(take, recorder);
    options().onBegin?.(stream);
    show({ starting: false, recording: true, format });
    if (!hapticsMicGuardEnabled()) hapticImpact("medium");
  }

  function run(take: Take, recorder: MediaRecorder) {
    take.stage = "recording";
    take.releaseBusy = holdMicBusyUntilStopped(recorder);
    take.capture?.start();
    startClock(take);
  }

  function startClock(take: Take) {
    const tickMs = options().wallClock ? WALL_CLOCK_TICK_MS : 1000;
    clearInterval(take.clock);
    take.clock = setInterval(() => tick(take, tickMs), tickMs);
  }

  /** The take waits, with its clock. False where the platform can't pause. */
  function pause(): boolean {
    const take = current;
    if (take?.stage !== "recording" || take.recorder?.state !== "recording") return false;
    try {
      take.recorder.pause();
    } catch {
      return false;
    }
    take.stage = "paused";
    clearInterval(take.clock);
    take.capture?.pause();
    take.releaseBusy();
    return true;
  }

  function resume(): boolean {
    const take = current;
    if (take?.stage !== "paused" || take.recorder?.state !== "paused") return false;
    if (hapticsMicGuardEnabled()) hapticImpact("medium");
    try {
      take.recorder.resume();
    } catch {
      return false;
    }
    run(take, take.recorder);
    unlockUiAudio();
    playRecordStartSound(options().soundEnabled ?? false);
    if (!hapticsMicGuardEnabled()) hapticImpact("medium");
    return true;
  }

  /** Some phones stop the recorder when they are turned. */
  function restart(take: Take, { stream }: MediaRecorder): boolean {
    const { onRestart } = options();
    if (!onRestart || !stream.getAudioTracks().some(({ readyState }) => readyState === "live")) {
      return false;
    }
    try {
      const next = new MediaRecorder(stream, take.mimeType ? { mimeType: take.mimeType } : {});
      listen(take, next);
      next.start(1000);
      take.recorder = next;
      if (take.stage === "paused") next.pause();
      else take.releaseBusy = holdMicBusyUntilStopped(next);
    } catch {
      return false;
    }
    onRestart();
    return true;
  }

  function listen(take: Take, recorder: MediaRecorder) {
    let hasLastChunk = false;
    const finishIfCurrent = () => {
      if (current === take) finish(take);
    };
    recorder.ondataavailable = ({ data }) => {
      if (data.size > 0) take.chunks.push(data);
      hasLastChunk = recorder.state === "inactive";
    };
    const tellInterrupted = () => {
      if (current === take) show({ error: COPY.interrupted });
    };
    recorder.onerror = (event) => {
      tellInterrupted();
      if (current === take) options().onFault?.(event);
    };
    recorder.onstop = () => {
      // Nobody has asked for it: a call came in, or the microphone was unplugged.
      if (take.stage === "recording" || take.stage === "paused") {
        if (current === take && restart(take, recorder)) return;
        tellInterrupted();
      }
      if (hasLastChunk) finishIfCurrent();
      else setTimeout(finishIfCurrent, LAST_CHUNK_MS);
    };
  }

  function tick(take: Take, tickMs: number) {
    if (take.stage === "stopping") {
      take.stoppingSec += tickMs / 1000;
      if (take.stoppingSec >= MAX_STOPPING_SEC) finish(take);
      return;
    }
    const { maxSeconds = TAKE_MAX_SEC, wallClock } = options();
    const shown = state.get().elapsed;
    const elapsed = Math.min(maxSeconds, wallClock ? Math.floor(realSeconds(take)) : shown + 1);
    if (elapsed !== shown) show({ elapsed });
    if (elapsed >= maxSeconds) stopRecording(take);
  }

  function stopRecording(take: Take) {
    // The clock also bounds the wait for the platform.
    if (take.stage === "paused") startClock(take);
    take.stoppedAt = performance.now();
    take.stage = "stopping";
    // An inactive recorder has stopped with its microphone, and its stop event is on its way.
    if (take.recorder?.state !== "inactive") take.recorder?.stop();
  }

  function finish(take: Take) {
    letGo(take);
    const features = take.capture?.finish() ?? null;
    const {
      soundEnabled = false,
      releaseOnStop = false,
      maxSeconds = TAKE_MAX_SEC,
      wallClock,
    } = options();
    playRecordStopSound(soundEnabled);
    hapticImpact("light");

    const recorderMimeType = take.recorder?.mimeType;
    const type = recorderMimeType || take.mimeType || take.chunks[0]?.type;
    const recording = new Blob(take.chunks, { type });
    const blob = recording.size > 0 ? recording : null;
    const format = audioFormatOf({
      recorderMimeType,
      blobType: recording.type,
      preferred: take.mimeType,
    });
    show({ recording: false, blob, format, empty: !blob });
    if (releaseOnStop || take.givesMicBack) releaseMicSession();
    take.end(blob);
    const seconds = wallClock ? Math.min(maxSeconds, realSeconds(take)) : state.get().elapsed;
    options().onEnd?.({ blob, format, features, seconds, isBrokenOff: take.stage !== "stopping" });
  }

  /** Ends the take under way, if there is one, without a recording. */
  function drop() {
    if (!current) return;
    const { recorder, capture, end } = current;
    letGo(current);
    capture?.cancel();
    if (recorder && recorder.state !== "inactive") recorder.stop();
    clearRecordingMark();
    end(null);
  }

  function letGo(take: Take) {
    current = null;
    clearInterval(take.clock);
    take.releaseBusy();
  }

  function stop(): Promise<Blob | null> {
    if (!current) return Promise.resolve(state.get().blob);
    if (current.stage === "starting") {
      leave();
      state.set({ ...UNTOUCHED, empty: true });
      return Promise.resolve(null);
    }
    if (current.stage !== "stopping") stopRecording(current);
    return current.ended;
  }

  function reset(): void {
    const isStarting = current?.stage === "starting";
    leave({ keepsStream: !isStarting && !options().releaseOnStop });
    state.set(UNTOUCHED);
  }

  /** The screen goes, and what is under way goes with it. */
  function leave({ keepsStream = false } = {}) {
    drop();
    if (!keepsStream) releaseMicSession();
  }

  /** The page is hidden: what was said until now is a take. */
  function hide() {
    const { releaseOnStop = false, releaseOnHide = releaseOnStop } = options();
    if (!releaseOnHide) return;
    if (!current) releaseMicSession();
    else {
      current.givesMicBack = true;
      void stop();
    }
  }

  return { state, start, pause, resume, stop, reset, leave, hide };
}
