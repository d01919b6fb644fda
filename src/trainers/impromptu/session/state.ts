import { clamp } from "../../../core/util/clamp";
import type { TrainerPrefs } from "../../../ui/state/trainers/trainer-prefs";
import {
  defaultCategoryId,
  findTopic,
  RECENT_TOPICS_MAX,
  type TopicMode,
  type TrainerTopic,
} from "../topics";

/*
 * One impromptu round, from the drawn topic to its end. Three reducers stand inside each other: the
 * round itself, the microphone that it may have to wait for, and the shorter speech of an analysed
 * round. All of them are pure; the moment of an action comes in beside it.
 */

export type ImpromptuPhase =
  | "idle"
  | "spinning"
  | "drawn"
  | "research"
  | "prep"
  /** The speech is about to start: it waits for the microphone, or for the speaker. */
  | "ready_gate"
  | "speak"
  | "done";

export interface ImpromptuSessionState {
  phase: ImpromptuPhase;
  prefs: TrainerPrefs;
  topic: TrainerTopic | null;
  /** Drawn last, the newest at the end. */
  recentIds: readonly string[];
  /** Whole seconds, like the total. */
  timerRemaining: number;
  timerTotal: number;
  /**
   * By the wall clock, so that a speech goes on while the page is hidden. Null while no timer runs, and
   * while a preparation is held.
   */
  timerEndsAt: number | null;
  /** Which of `SPEAK_CUES` shows. */
  cueIndex: number;
  speakElapsed: number;
  /** The question whether to break off is open. */
  abortConfirm: boolean;
  /** The round is to be recorded. */
  captureRequested: boolean;
  /** The speech waits for the microphone. */
  micGate: boolean;
  /** The microphone is checked before the round begins, rather than before the speech. */
  checkFirst: boolean;
  /** The speaker went on without a recording. */
  captureSkipped: boolean;
  /** An analysed speech lasts no longer. */
  speakCapSec: number | null;
}

export type ImpromptuSessionAction =
  | { type: "hydrate"; prefs: TrainerPrefs; initialTopicId?: string | null }
  | { type: "set_mode"; mode: TopicMode }
  | { type: "set_category"; categoryId: string }
  | { type: "patch_prefs"; patch: Partial<TrainerPrefs> }
  | { type: "spin_done"; topic: TrainerTopic }
  | { type: "capture_preference"; enabled: boolean }
  | { type: "speak_cap"; seconds: number | null }
  /** With `capture` false the round goes on without a recording. */
  | { type: "mic_checked"; capture?: boolean }
  | {
      type:
        | "spin_start"
        | "begin"
        | "skip_prep"
        | "timer_tick"
        /** Out of sight nobody prepares. The next tick goes on from here. */
        | "timer_hold"
        | "research_ready"
        | "start_speak"
        | "finish_capture"
        | "abort_request"
        | "abort_cancel"
        | "abort_confirm"
        | "again"
        | "repeat_topic"
        | "check_mic_first"
        | "capture_ready";
    };

export const SPEAK_CUES = [
  { title: "Введение", line: "Обозначьте тему и свою позицию." },
  { title: "Главная мысль и пример", line: "Раскройте тезис и приведите один пример." },
  { title: "Заключение", line: "Подведите итог одной фразой." },
] as const;

export function speakCueIndex(elapsedSec: number, totalSec: number): number {
  if (elapsedSec < totalSec / 3) return 0;
  return elapsedSec < (2 * totalSec) / 3 ? 1 : 2;
}

/** Before a round, while its topic and settings may still change. */
export const isEntryPhase = (phase: ImpromptuPhase) =>
  phase === "idle" || phase === "spinning" || phase === "drawn";

/** Before the speech, on a clock. */
const isThinkingPhase = (phase: ImpromptuPhase) => phase === "prep" || phase === "research";

export const isTimedPhase = (phase: ImpromptuPhase) => isThinkingPhase(phase) || phase === "speak";

/** From its beginning to its end; leaving then breaks the round off. */
export const isRoundPhase = (phase: ImpromptuPhase) =>
  isTimedPhase(phase) || phase === "ready_gate";

const NO_TIMER = { timerRemaining: 0, timerTotal: 0, timerEndsAt: null };
const NOTHING_SAID = { ...NO_TIMER, cueIndex: 0, speakElapsed: 0, abortConfirm: false };

export const initialSessionState = (prefs: TrainerPrefs): ImpromptuSessionState => ({
  phase: "idle",
  prefs,
  topic: null,
  recentIds: [],
  ...NOTHING_SAID,
  captureRequested: false,
  micGate: false,
  checkFirst: false,
  captureSkipped: false,
  speakCapSec: null,
});

type Reducer = (
  state: ImpromptuSessionState,
  action: ImpromptuSessionAction,
  now: number,
) => ImpromptuSessionState;

const timerOf = (seconds: number, now: number) => ({
  timerRemaining: seconds,
  timerTotal: seconds,
  timerEndsAt: now + seconds * 1000,
});

const startSpeech = (state: ImpromptuSessionState, now: number): ImpromptuSessionState => ({
  ...state,
  ...NOTHING_SAID,
  ...timerOf(state.prefs.speakSeconds, now),
  phase: "speak",
});

const startThinking = (
  state: ImpromptuSessionState,
  phase: "prep" | "research",
  now: number,
): ImpromptuSessionState => ({
  ...state,
  ...timerOf(phase === "prep" ? state.prefs.prepSeconds : state.prefs.researchSeconds, now),
  phase,
  abortConfirm: false,
});

const withoutTopic = (
  state: ImpromptuSessionState,
  prefs: Partial<TrainerPrefs>,
): ImpromptuSessionState => ({
  ...state,
  prefs: { ...state.prefs, ...prefs },
  topic: null,
  phase: "idle",
});

const impromptuRoundReducer: Reducer = (state, action, now) => {
  const { phase, prefs } = state;
  const isStill = phase === "idle" || phase === "drawn";

  switch (action.type) {
    case "hydrate":
      return hydrated(action.prefs, findTopic(action.initialTopicId));
    case "set_mode": {
      const { mode } = action;
      return isStill ? withoutTopic(state, { mode, categoryId: defaultCategoryId(mode) }) : state;
    }
    case "set_category":
      return isStill ? withoutTopic(state, { categoryId: action.categoryId }) : state;
    case "patch_prefs": {
      const patched = { ...prefs, ...action.patch };
      const prepEnabled = patched.prepEnabled && patched.mode !== "research";
      return { ...state, prefs: { ...patched, prepEnabled } };
    }
    case "spin_start":
      return isStill || phase === "done"
        ? { ...state, phase: "spinning", abortConfirm: false }
        : state;
    case "spin_done": {
      if (phase !== "spinning") return state;
      const { topic } = action;
      const others = state.recentIds.filter((id) => id !== topic.id);
      const recentIds = [...others, topic.id].slice(-RECENT_TOPICS_MAX);
      return { ...state, ...NOTHING_SAID, phase: "drawn", topic, recentIds };
    }
    case "begin":
      if (phase !== "drawn" || !state.topic) return state;
      if (prefs.mode === "research") return startThinking(state, "research", now);
      return prefs.prepEnabled ? startThinking(state, "prep", now) : startSpeech(state, now);
    case "skip_prep":
      return phase === "prep" ? startSpeech(state, now) : state;
    case "timer_tick":
      return isTimedPhase(phase) ? ticked(state, now) : state;
    case "timer_hold":
      return isThinkingPhase(phase) && state.timerEndsAt !== null
        ? { ...state, timerEndsAt: null }
        : state;
    case "research_ready":
      return phase === "research" ? { ...state, phase: "ready_gate", timerEndsAt: null } : state;
    case "start_speak":
      return phase === "ready_gate" ? startSpeech(state, now) : state;
    case "finish_capture":
      return phase === "speak"
        ? {
            ...state,
            phase: "done",
            speakElapsed: state.timerTotal - state.timerRemaining,
            timerEndsAt: null,
            abortConfirm: false,
          }
        : state;
    case "abort_request":
      return isRoundPhase(phase) ? { ...state, abortConfirm: true } : state;
    case "abort_cancel":
      return state.abortConfirm ? { ...state, abortConfirm: false } : state;
    case "abort_confirm":
    case "again":
      return { ...state, ...NOTHING_SAID, phase: "idle", topic: null };
    default:
      return state;
  }
};

function hydrated(prefs: TrainerPrefs, topic: TrainerTopic | null): ImpromptuSessionState {
  if (!topic) return initialSessionState({ ...prefs });
  const { id, mode, categoryId } = topic;
  return {
    ...initialSessionState({ ...prefs, mode, categoryId }),
    phase: "drawn",
    topic,
    recentIds: [id],
  };
}

/** Whole seconds to the end of the timer; a second that has begun still counts. */
const secondsLeft = (endsAt: number, now: number) => Math.max(0, Math.ceil((endsAt - now) / 1000));

function ticked(state: ImpromptuSessionState, now: number): ImpromptuSessionState {
  const { phase, timerTotal } = state;
  const timerEndsAt = state.timerEndsAt ?? now + state.timerRemaining * 1000;
  const timerRemaining = secondsLeft(timerEndsAt, now);

  if (timerRemaining === 0) {
    if (phase === "prep") return startSpeech(state, now);
    const over = { ...state, timerRemaining, timerEndsAt: null };
    return phase === "research"
      ? { ...over, phase: "ready_gate" }
      : { ...over, phase: "done", speakElapsed: timerTotal };
  }
  const running = { ...state, timerRemaining, timerEndsAt };
  if (phase !== "speak") return running;
  const speakElapsed = Math.min(timerTotal, timerTotal - timerRemaining);
  return { ...running, speakElapsed, cueIndex: speakCueIndex(speakElapsed, timerTotal) };
}

/** Nobody speaks against the clock before the microphone records. */
const waitForMic = (state: ImpromptuSessionState): ImpromptuSessionState => ({
  ...state,
  phase: "ready_gate",
  micGate: true,
  checkFirst: false,
  captureSkipped: false,
  timerEndsAt: null,
  timerRemaining: state.timerTotal,
});

const impromptuCaptureReducer: Reducer = (state, action, now) => {
  const { phase, topic, timerEndsAt, timerTotal } = state;

  switch (action.type) {
    case "capture_preference":
      return { ...state, captureRequested: action.enabled };

    case "capture_ready":
      return state.micGate && !state.checkFirst
        ? { ...impromptuRoundReducer(state, { type: "start_speak" }, now), micGate: false }
        : state;

    case "check_mic_first":
      if (phase !== "drawn" || !topic || !state.captureRequested) return state;
      return {
        ...waitForMic({ ...state, timerTotal: state.prefs.speakSeconds }),
        checkFirst: true,
        abortConfirm: false,
      };

    case "mic_checked": {
      if (!state.checkFirst || phase !== "ready_gate") return state;
      const begun = impromptuRoundReducer({ ...state, phase: "drawn" }, { type: "begin" }, now);
      const captureSkipped = action.capture === false;
      if (begun.phase === "speak" && state.captureRequested && !captureSkipped) {
        return waitForMic(begun);
      }
      return { ...begun, micGate: false, checkFirst: false, captureSkipped };
    }

    case "repeat_topic":
      if (!topic) return state;
      return {
        ...initialSessionState(state.prefs),
        phase: "drawn",
        topic,
        recentIds: state.recentIds,
        captureRequested: state.captureRequested,
        speakCapSec: state.speakCapSec,
      };

    case "timer_tick":
      // The recording has to be closed first; its end also ends the speech.
      if (phase === "speak" && timerEndsAt !== null && now >= timerEndsAt) {
        return { ...state, timerRemaining: 0, speakElapsed: timerTotal };
      }
      break;

    case "finish_capture": {
      if (phase !== "speak") return state;
      const left = timerEndsAt === null ? state.timerRemaining : secondsLeft(timerEndsAt, now);
      const speakElapsed = clamp(timerTotal - left, 0, timerTotal);
      return { ...impromptuRoundReducer(state, action, now), speakElapsed };
    }
  }
  return withCapture(state, impromptuRoundReducer(state, action, now));
};

function withCapture(
  before: ImpromptuSessionState,
  after: ImpromptuSessionState,
): ImpromptuSessionState {
  if (after === before) return before;
  const { captureRequested, speakCapSec } = before;
  const isStarting = after.phase === "speak" && before.phase !== "speak";
  if (isStarting && captureRequested && !before.captureSkipped) {
    return { ...waitForMic(after), captureRequested, speakCapSec };
  }
  const isWaiting = after.phase === "ready_gate";
  const isNewRound = after.phase === "drawn" || after.phase === "idle";
  return {
    ...after,
    captureRequested,
    speakCapSec,
    micGate: isWaiting && before.micGate,
    checkFirst: isWaiting && before.checkFirst,
    captureSkipped: !isNewRound && before.captureSkipped,
  };
}

/** The session's reducer. An action that doesn't apply now gives the same state back. */
export const impromptuSessionReducer: Reducer = (state, action, now) => {
  const { speakCapSec, prefs } = state;
  if (action.type === "speak_cap") {
    const cap = action.seconds && action.seconds > 0 ? action.seconds : null;
    return cap === speakCapSec ? state : { ...state, speakCapSec: cap };
  }
  if (speakCapSec === null) return impromptuCaptureReducer(state, action, now);

  // The rounds below only know one length. What the person has chosen comes back after them.
  const capped = { ...state, prefs: { ...prefs, speakSeconds: speakCapSec } };
  const next = impromptuCaptureReducer(capped, action, now);
  if (next === capped) return state;
  return { ...next, prefs: { ...next.prefs, speakSeconds: chosenSeconds(prefs, action) } };
};

function chosenSeconds({ speakSeconds }: TrainerPrefs, action: ImpromptuSessionAction): number {
  if (action.type === "hydrate") return action.prefs.speakSeconds;
  if (action.type === "patch_prefs") return action.patch.speakSeconds ?? speakSeconds;
  return speakSeconds;
}
