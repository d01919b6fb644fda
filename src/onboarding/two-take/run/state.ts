/*
 * Defines the state of a run and the pure rules by which actions change it. The questions are
 * walked in a fixed order, then take 1 goes through its own screens to "result", where the nested
 * "after" state says which stage is shown. From there the answers can be edited, which walks a
 * shorter order and returns to "result". The state is written out as JSON, so it holds only plain
 * values. Changes are made on copies, and an unchanged object tells the caller that nothing
 * happened.
 */
import type {
  T10GuessKey,
  T10SituationKey,
  T10VariantId,
  T10WeekDayValue,
} from "../../../api/onboarding/first-run-vocabulary";
import type { ImproveKey, RoleKey } from "../../shared/answers";

/**
 * walk moves to the neighbour in this list, so its order is the order of the questions.
 */
const T10_QUESTION_ORDER = [
  "welcome",
  "name",
  "role",
  "problems",
  "goal",
  "howto",
  "situation",
] as const;
/**
 * A saved run whose screen isn't among these is dropped on reading.
 */
export const T10_SCREEN_KEYS = [
  ...T10_QUESTION_ORDER,
  "intro",
  "record",
  "text",
  "analysis",
  "result",
] as const;
export type T10ScreenKey = (typeof T10_SCREEN_KEYS)[number];

/** The questions that can be answered anew from the week's plan. */
const T10_EDIT_ORDER: readonly T10ScreenKey[] = ["role", "problems", "goal"];

/** Nothing leads to "messages", but a saved run may hold it. */
export const T10_AFTER_STAGES = [
  "result",
  "variants",
  "take",
  "compare",
  "outcome",
  "reward",
  "week",
  "messages",
] as const;
export type T10AfterStage = (typeof T10_AFTER_STAGES)[number];

export type T10Input = "voice" | "text";
export type T10LaterAttempt = 2 | 3;

/** Take 2 or 3 was sent, and its analysis is awaited. */
export interface T10PendingTake {
  attempt: T10LaterAttempt;
  clientSessionId: string;
  /**
   * When the take was sent. A saved value has to be finite and above zero, or the pending take is
   * dropped.
   */
  at: number;
  mode: T10Input;
}

/** Where the run stands once take 1 has its analysis. */
export interface T10AfterState {
  /**
   * Counts only while the screen is "result".
   */
  stage: T10AfterStage;
  /** The take that is being made or compared. */
  attempt: T10LaterAttempt | null;
  /** Session ids of the analyses. */
  take2: string | null;
  take3: string | null;
  variant: T10VariantId | null;
  guess: T10GuessKey | null;
  /** The answers were edited from the week's plan. */
  updated: boolean;
  sent: T10PendingTake | null;
}

/**
 * Shared by all new runs, so it must not be changed in place; the reducer spreads it into a copy.
 */
export const T10_INITIAL_AFTER: T10AfterState = {
  stage: "result",
  attempt: null,
  take2: null,
  take3: null,
  variant: null,
  guess: null,
  updated: false,
  sent: null,
};

export interface T10State {
  /**
   * The reader accepts only 1, so changing this number discards the runs saved before.
   */
  v: 1;
  screen: T10ScreenKey;
  startedAt: number;
  /** As it was typed. */
  name: string | null;
  role: RoleKey | null;
  /** In the order of picking; the first is the main one. */
  problems: ImproveKey[];
  situation: T10SituationKey | null;
  weekDays: T10WeekDayValue | null;
  /** Whether take 1 is spoken or written. */
  input: T10Input;
  /** No recording has started since the browser refused one. */
  micRefused: boolean;
  /** The id of take 1's analysis. */
  sessionId: string | null;
  /**
   * Kept while the answers are edited, so that the run can return to the stage it left.
   */
  after: T10AfterState;
  /**
   * Set by "edit" and cleared when walk leaves the edited questions at either end.
   */
  editing: boolean;
}

export type T10Action =
  | { type: "start" | "next" | "back" | "edit" }
  | { type: "intro" | "record" | "cancel_take" | "text" | "sent" | "retake" }
  | { type: "mic_refused" | "mic_ok" }
  | { type: "name"; name: string }
  | { type: "role"; role: RoleKey }
  | { type: "problem"; key: ImproveKey }
  | { type: "situation"; situation: T10SituationKey }
  | { type: "week_days"; weekDays: T10WeekDayValue }
  | { type: "analysis_ready"; sessionId: string }
  | { type: "after"; patch: Partial<T10AfterState> };

export const createT10State = (startedAt: number, micRefused = false): T10State => ({
  v: 1,
  screen: "welcome",
  startedAt,
  name: null,
  role: null,
  problems: [],
  situation: null,
  weekDays: null,
  input: "voice",
  micRefused,
  sessionId: null,
  after: T10_INITIAL_AFTER,
  editing: false,
});

/** An action that doesn't apply gives the very same object back. */
export function reduceT10(state: T10State, action: T10Action): T10State {
  // Applies the change only on the listed screens. A late press, say "sent" when the take was
  // already cancelled, gives the same state back.
  const on = (screens: T10ScreenKey[], change: Partial<T10State>) =>
    screens.includes(state.screen) ? { ...state, ...change } : state;

  switch (action.type) {
    case "start":
      return on(["welcome"], { screen: "name" });
    case "name":
      return { ...state, name: action.name };
    case "role":
      return { ...state, role: action.role };
    case "problem":
      return { ...state, problems: toggleT10Problem(state.problems, action.key) };
    case "situation":
      return { ...state, situation: action.situation };
    case "week_days":
      return { ...state, weekDays: action.weekDays };
    case "next":
      return walk(state, 1);
    case "back":
      // "text" isn't in the question order, so walk couldn't leave it. The input turns back to
      // "voice", as the situation's card starts a spoken take.
      if (state.screen === "text") return { ...state, screen: "situation", input: "voice" };
      return walk(state, -1);
    case "intro":
      return on(["situation"], { screen: "intro", input: "voice" });
    case "record":
      return on(["intro"], { screen: "record" });
    case "cancel_take":
      return on(["intro", "record"], { screen: "situation" });
    case "text":
      return { ...state, screen: "text", input: "text" };
    case "mic_refused":
      return { ...state, micRefused: true };
    case "mic_ok":
      // Comes after each successful start of the microphone. Returning the same object when
      // nothing was refused spares a save.
      return state.micRefused ? { ...state, micRefused: false } : state;
    case "sent":
      return on(["record", "text"], { screen: "analysis" });
    case "analysis_ready":
      // Not tied to a screen, because a result found after a reload may open from "situation" or
      // "text". The session id marks take 1 as done.
      return { ...state, screen: "result", sessionId: action.sessionId };
    case "retake":
      return on(["analysis"], { screen: screenBeforeTake(state) });
    case "after":
      // A shallow patch: fields not named in it keep their values.
      return on(["result"], { after: { ...state.after, ...action.patch } });
    case "edit":
      return state.sessionId ? on(["result"], { screen: "role", editing: true }) : state;
  }
}

function walk(state: T10State, by: 1 | -1): T10State {
  const isEditing = isEditingAnswers(state);
  const order: readonly T10ScreenKey[] = isEditing ? T10_EDIT_ORDER : T10_QUESTION_ORDER;
  // The includes check matters: for a screen outside the order indexOf gives -1, and a step
  // forward would land on index 0, "welcome". Past either end the lookup is undefined, so
  // "welcome" has nothing before it.
  const screen = order.includes(state.screen) && order[order.indexOf(state.screen) + by];
  if (screen) return { ...state, screen };
  if (!isEditing) return state;

  // Beyond the ends of the edit the run returns to "result". A step forward from "goal" opens the
  // week with updated set, and a step back from "role" leaves the former stage as it was.
  const edited: T10AfterState = { ...state.after, stage: "week", updated: true };
  return { ...state, screen: "result", editing: false, after: by === 1 ? edited : state.after };
}

/**
 * The flag alone isn't enough: the screen has to be one of the editable questions as well.
 */
export const isEditingAnswers = ({ editing, screen }: T10State) =>
  editing && T10_EDIT_ORDER.includes(screen);

export const screenBeforeTake = ({ input }: T10State): T10ScreenKey =>
  input === "text" ? "text" : "situation";

/**
 * A new pick goes to the end. Removing the first one makes the second the main problem.
 */
const toggleT10Problem = (list: readonly ImproveKey[], key: ImproveKey) =>
  list.includes(key) ? list.filter((picked) => picked !== key) : [...list, key];

/**
 * Judged by the latest take that has a session id, so take3 alone already gives 3.
 */
export function t10TakeCount({ take2, take3 }: T10AfterState): 1 | 2 | 3 {
  if (take3) return 3;
  return take2 ? 2 : 1;
}

export const t10TakeSession = (after: T10AfterState, attempt: T10LaterAttempt) =>
  attempt === 3 ? after.take3 : after.take2;
