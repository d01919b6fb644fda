/*
 * Measures how much of a minute is speech, using loudness alone. start() asks for the microphone,
 * listenTo() turns the stream into a loudness reader, and measure() samples it on a timer,
 * publishing progress to the state store until the minute is full, the input fails or the speaker
 * finishes. end() then gives up the audio resources and publishes the result. A generation counter
 * drops late microphone answers, and finish points at the end() of the measurement under way.
 */
import { roundToTenth } from "../../../core/numbers-ru";
import { countWithPluralRu } from "../../../core/plural-ru";
import { createStore } from "../../../core/store";
import { clamp } from "../../../core/util/clamp";
import { createAudioContextSafe } from "../../../voice/measure/live-level";
import { createAdaptiveFloor, dbfsToLevel, measureRmsDbfs } from "../../../voice/measure/loudness";
import {
  acquireMicStream,
  micCaptureSupported,
  releaseMicSession,
} from "../../../voice/mic/mic-session";

/* A minute of speaking that is only measured: nothing of it is recorded or sent. */

const MINUTE_SEC = 60;
const LEAST_SPEECH_SEC = 3;
const TICK_MS = 50;
/** However late a tick comes: a page in the background isn't listening. */
const LONGEST_STEP_SEC = 0.1;
/**
 * At 48 kHz these samples span about 43 ms, a little less than one tick.
 */
const ANALYSER_SIZE = 2048;

export interface VoiceMinuteResult {
  title: string;
  note: string;
  spokenSec: number;
  elapsedSec: number;
}

export type VoiceMinuteState =
  | { kind: "idle" | "asking" }
  | { kind: "running"; level: number; leftSec: number }
  | { kind: "blocked"; isUnsupported: boolean }
  | { kind: "done"; result: VoiceMinuteResult };

const secondsText = (seconds: number) =>
  countWithPluralRu(Math.max(0, Math.round(seconds)), "секунду", "секунды", "секунд");

/**
 * Elapsed time is clamped first because it is the upper bound for speech; the last step can carry
 * the count slightly past 60.
 */
export function voiceMinuteResult(voicedSec: number, countedSec: number): VoiceMinuteResult {
  const elapsedSec = clamp(countedSec, 0, MINUTE_SEC);
  const spokenSec = clamp(voicedSec, 0, elapsedSec);
  if (spokenSec < LEAST_SPEECH_SEC) {
    return {
      title: "Почти ничего не слышно",
      note: "Проверьте микрофон и попробуйте ещё раз — говорите ближе и громче.",
      spokenSec,
      elapsedSec,
    };
  }
  return {
    title: `Вы говорили ${secondsText(spokenSec)} ${sharePhrase(spokenSec, elapsedSec)}`,
    note: "Запись не сохраняется. Можно взять следующее слово или повторить это.",
    spokenSec,
    elapsedSec,
  };
}

/**
 * From 59 seconds on, the whole minute is named, even if there were no pauses. Below that, speech
 * within half a second of the elapsed time reads as unbroken: 20 of 20 does, 8 of 20 doesn't.
 */
function sharePhrase(spokenSec: number, elapsedSec: number): string {
  if (elapsedSec >= MINUTE_SEC - 1) return `из ${MINUTE_SEC}`;
  return spokenSec >= elapsedSec - 0.5 ? "без пауз" : `за ${secondsText(elapsedSec)}`;
}

export type VoiceMinute = ReturnType<typeof createVoiceMinute>;

export function createVoiceMinute() {
  const state = createStore<VoiceMinuteState>({ kind: "idle" });
  /** Moves with every start and stop; an answer of the microphone that sees it move is late. */
  let generation = 0;
  let finish: (() => void) | null = null;

  async function start() {
    if (!micCaptureSupported()) {
      state.set({ kind: "blocked", isUnsupported: true });
      return;
    }
    generation += 1;
    const own = generation;
    state.set({ kind: "asking" });
    let stream: MediaStream;
    try {
      stream = await acquireMicStream();
    } catch {
      if (own === generation) state.set({ kind: "blocked", isUnsupported: false });
      return;
    }
    // A reset or a newer start came while this one waited, and the state now belongs to it; what
    // is left here is to give the microphone back.
    if (own !== generation) {
      releaseMicSession();
      return;
    }
    const sound = listenTo(stream);
    if (sound) {
      measure(stream, sound);
    } else {
      releaseMicSession();
      state.set({ kind: "blocked", isUnsupported: true });
    }
  }

  function measure(stream: MediaStream, sound: Sound) {
    const floor = createAdaptiveFloor();
    let voicedSec = 0;
    let countedSec = 0;
    let lookedAt = Date.now();
    let level = 0;

    function tick() {
      // A tick one second late adds 0.1 s, and a clock set back adds nothing, so the minute counts
      // time listened and not wall time.
      const stepSec = clamp((Date.now() - lookedAt) / 1000, 0, LONGEST_STEP_SEC);
      lookedAt = Date.now();
      countedSec += stepSec;
      try {
        const dbfs = sound.read();
        if (dbfs !== null) {
          if (floor.push(dbfs)) voicedSec += stepSec;
          level = roundToTenth(dbfsToLevel(dbfs));
        }
      } catch {
        // A failing reader ends the minute with what has been counted so far.
        end();
        return;
      }
      // With no live track left nothing more can be heard, so the result comes early.
      const isLive = stream.getTracks().some((track) => track.readyState === "live");
      if (countedSec >= MINUTE_SEC || !isLive) end();
      else show();
    }

    function show() {
      const leftSec = Math.max(0, Math.ceil(MINUTE_SEC - countedSec));
      const shown = state.get();
      // The level is rounded to tenths and the time to whole seconds, so a tick that changes
      // neither causes no store update.
      const isSame = shown.kind === "running" && shown.level === level && shown.leftSec === leftSec;
      if (!isSame) state.set({ kind: "running", level, leftSec });
    }

    function end() {
      // Lets end() run once per measurement: a press of the button and a tick can't both close the
      // sound.
      if (finish !== end) return;
      finish = null;
      clearInterval(timer);
      sound.close();
      releaseMicSession();
      state.set({ kind: "done", result: voiceMinuteResult(voicedSec, countedSec) });
    }

    // The timer is set before show() publishes, since end() reads it and a listener may finish at
    // once.
    finish = end;
    const timer = setInterval(tick, TICK_MS);
    show();
  }

  /** Ends what is under way, and forgets it. */
  function reset() {
    // Raising the generation cancels a pending start. finish publishes a result, so idle has to be
    // set after it.
    generation += 1;
    finish?.();
    state.set({ kind: "idle" });
  }

  return {
    state,
    start: () => void start(),
    finish: () => finish?.(),
    reset,
    leave() {
      reset();
      releaseMicSession();
    },
  };
}

interface Sound {
  /** The loudness of the last moment; null when there is none to tell. */
  read: () => number | null;
  close: () => void;
}

function listenTo(stream: MediaStream): Sound | null {
  const context = createAudioContextSafe();
  if (!context) return null;
  // Closing a context that is already closed rejects, and by then there is nothing left to do.
  const close = () => void context.close().catch(() => {});
  try {
    const source = context.createMediaStreamSource(stream);
    const analyser = context.createAnalyser();
    analyser.fftSize = ANALYSER_SIZE;
    // The analyser isn't connected on to the output, so the voice isn't played back.
    source.connect(analyser);
    context.resume().catch(() => {});
    const samples = new Float32Array(ANALYSER_SIZE);
    return {
      read() {
        analyser.getFloatTimeDomainData(samples);
        return measureRmsDbfs(samples);
      },
      close,
    };
  } catch {
    // Without this, a failed setup would leave the context open.
    close();
    return null;
  }
}
