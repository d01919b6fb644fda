/*
 * Holds the first run as a plain object and moves it from stage to stage. An action first has to
 * fit the current stage by the FITS table, and the switch then returns a new object, or the same
 * one where nothing changes. The state is stored as JSON for each account, and readState rebuilds
 * it field by field. Loading does not apply resumeV9FirstRunState, so a caller that opens a saved
 * run in a new page has to do so itself.
 */
import { asRecord, oneOf, stringValue } from "../../api/readers";
import type { WeekGoal } from "../../api/trainers/trainer-constants";
import { localStorageOrNull, readStoredJson, writeStoredJson } from "../../core/storage";
import {
  findFirstRunRole,
  findImproveOption,
  findWeekDaysOption,
  type ImproveKey,
  type QuizAnswer,
  type QuizStep,
  type RoleKey,
} from "./answers";

/**
 * Also the list of stages accepted from storage: a saved run whose stage is renamed or removed
 * here is no longer read at all.
 */
const STAGES = [
  "hello",
  "speak",
  "analyzing",
  "reward",
  "result",
  "push_ask",
  "role",
  "path",
  "messages",
  "reminders",
  "done",
] as const;
export type V9FirstRunStage = (typeof STAGES)[number];

/** Stored as it stands. The phone shell reads it too, so its names are fixed. */
export interface V9FirstRunState {
  stage: V9FirstRunStage;
  /** The id of the analysed phrase. */
  sessionId: string | null;
  /**
   * Null both before the question is answered and after it is skipped.
   */
  role: RoleKey | null;
  startedAt: number;
  resultAt: number | null;
  finishedAt: number | null;
  /**
   * True or absent, never false. A finished recording removes it.
   */
  micRefused?: true;
  /** Absent at the first question. */
  quizStep?: 2 | 3;
  improve?: ImproveKey;
  weekDays?: WeekGoal;
}

/**
 * Times come with the actions, so the reducer reads no clock and gives the same result for the
 * same input.
 */
export type V9FirstRunAction =
  | { type: "speak" | "recorded" | "mic_refused" | "retake" | "skip_phrase" | "back" }
  | { type: "reward_done" | "result_continue" | "push_ask" | "push_ask_done" }
  | { type: "quiz_next" | "quiz_skip" | "quiz_skip_all" | "quiz_edit" }
  | { type: "analysis_ready"; sessionId: string; at: number; reward?: boolean }
  | { type: "role"; role: RoleKey | null }
  | { type: "quiz_pick"; answer: QuizAnswer }
  | { type: "path_continue"; askMessages: boolean; askReminders?: boolean; at: number }
  | { type: "messages_done" | "reminders_done" | "later"; at: number };

export const createV9FirstRunState = (now: number): V9FirstRunState => ({
  stage: "hello",
  sessionId: null,
  role: null,
  startedAt: now,
  resultAt: null,
  finishedAt: null,
});

export const v9QuizStep = (state: V9FirstRunState): QuizStep => state.quizStep ?? 1;

/**
 * An analysis or a refusal may arrive in either of these stages, so both are accepted there.
 */
const SPEAKING: readonly V9FirstRunStage[] = ["speak", "analyzing"];
const UNFINISHED = STAGES.filter((stage) => stage !== "done");

/** Anywhere else an action is late, and changes nothing. */
const FITS: Record<V9FirstRunAction["type"], readonly V9FirstRunStage[]> = {
  speak: ["hello"],
  recorded: ["speak"],
  mic_refused: SPEAKING,
  retake: ["analyzing"],
  analysis_ready: SPEAKING,
  reward_done: ["reward"],
  skip_phrase: ["hello", ...SPEAKING],
  result_continue: ["result"],
  push_ask: ["result"],
  push_ask_done: ["push_ask"],
  role: ["role"],
  quiz_pick: ["role"],
  quiz_next: ["role"],
  quiz_skip: ["role"],
  quiz_skip_all: ["role"],
  quiz_edit: ["path"],
  path_continue: ["path"],
  messages_done: ["messages"],
  reminders_done: ["reminders"],
  later: UNFINISHED,
  back: ["speak", "push_ask", "role", "path"],
};

export function reduceV9FirstRun(
  state: V9FirstRunState,
  action: V9FirstRunAction,
): V9FirstRunState {
  // Also protects a finished run: no row of the table lists "done", so a second "later" can't
  // overwrite finishedAt.
  if (!FITS[action.type].includes(state.stage)) return state;
  switch (action.type) {
    case "speak":
    case "retake":
      return { ...state, stage: "speak" };
    case "recorded":
      // The refusal has to go here, or a reload during the analysis would lead to the questions
      // and not back to speaking.
      return { ...without(state, "micRefused"), stage: "analyzing" };
    case "mic_refused":
      // The stage stays as it is; the screen learns of the refusal from the flag alone.
      return state.micRefused ? state : { ...state, micRefused: true };
    case "analysis_ready": {
      const { sessionId, at: resultAt, reward } = action;
      return { ...state, stage: reward ? "reward" : "result", sessionId, resultAt };
    }
    case "reward_done":
      return { ...state, stage: "result" };
    case "push_ask":
      return { ...state, stage: "push_ask" };
    case "skip_phrase":
    case "result_continue":
    case "push_ask_done":
      return { ...state, stage: "role" };
    case "role":
      // Goes straight to the path, whichever question was open.
      return { ...state, stage: "path", role: action.role };
    case "quiz_pick": {
      const { step, ...answer } = action.answer;
      // `step` says which question was answered and is not stored. A pick for another question
      // than the open one, such as a late tap, changes nothing.
      return step === v9QuizStep(state) ? { ...state, ...answer } : state;
    }
    case "quiz_next":
      return advance(state);
    case "quiz_skip":
      return advance(clearAnswer(state));
    case "quiz_skip_all":
      // Keeps the answers and the open question, so "back" from the path returns to that question.
      return { ...state, stage: "path" };
    case "quiz_edit":
      // Starts again from the first question with the answers kept, whereas "back" from the path
      // reopens the last one.
      return { ...without(state, "quizStep"), stage: "role" };
    case "path_continue":
      // Messages win when both are asked for, and the run ends after them.
      if (action.askMessages) return { ...state, stage: "messages" };
      return action.askReminders ? { ...state, stage: "reminders" } : finish(state, action.at);
    case "messages_done":
    case "reminders_done":
    case "later":
      return finish(state, action.at);
    case "back":
      return goBack(state);
  }
}

/**
 * Takes the key out instead of setting it to undefined, since absence has a meaning here: no
 * quizStep is the first question.
 */
function without(
  state: V9FirstRunState,
  field: "micRefused" | "quizStep" | "improve" | "weekDays",
): V9FirstRunState {
  const { [field]: _gone, ...rest } = state;
  return rest;
}

const finish = (state: V9FirstRunState, finishedAt: number): V9FirstRunState => ({
  ...state,
  stage: "done",
  finishedAt,
});

/**
 * Steps run absent, 2, 3, then the path. The 3 stays in the state, which is how "back" finds the
 * third question again.
 */
function advance(state: V9FirstRunState): V9FirstRunState {
  if (state.quizStep === 3) return { ...state, stage: "path" };
  return { ...state, quizStep: state.quizStep ? 3 : 2 };
}

/**
 * Has to run before advance, because the open step decides which answer goes. The role is a
 * required field, so it becomes null and is not removed.
 */
function clearAnswer(state: V9FirstRunState): V9FirstRunState {
  if (!state.quizStep) return { ...state, role: null };
  return without(state, state.quizStep === 2 ? "improve" : "weekDays");
}

/**
 * The table lets in four stages, so past the first three checks the stage is "role". At the first
 * question there is a way back only if a phrase was analysed; otherwise the same object returns.
 */
function goBack(state: V9FirstRunState): V9FirstRunState {
  if (state.stage === "speak") return { ...state, stage: "hello" };
  if (state.stage === "push_ask") return { ...state, stage: "result" };
  if (state.stage === "path") return { ...state, stage: "role" };
  if (state.quizStep === 3) return { ...state, quizStep: 2 };
  if (state.quizStep === 2) return without(state, "quizStep");
  return state.sessionId ? { ...state, stage: "result" } : state;
}

/** A new page has neither the recording nor the award. */
export function resumeV9FirstRunState(state: V9FirstRunState): V9FirstRunState {
  // Comes before the next check: a refused run in "analyzing" would otherwise be sent to speak
  // again.
  if (state.micRefused && SPEAKING.includes(state.stage)) return { ...state, stage: "role" };
  if (state.stage === "analyzing") return { ...state, stage: "speak" };
  return state.stage === "reward" ? { ...state, stage: "result" } : state;
}

const v9FirstRunStateKey = (accountId: string) => `sanvel.first-run-v9.v1:${accountId}`;

export const loadV9FirstRunState = (accountId: string, storage = localStorageOrNull()) =>
  readStoredJson(v9FirstRunStateKey(accountId), readState, storage);

export function saveV9FirstRunState(
  accountId: string,
  state: V9FirstRunState,
  storage = localStorageOrNull(),
): void {
  writeStoredJson(v9FirstRunStateKey(accountId), state, storage);
}

/**
 * Does not convert, so "1" gives null. Zero is a valid time, hence the comparison with null in
 * readState.
 */
const timeValue = (value: unknown) => (Number.isFinite(value) ? (value as number) : null);

/**
 * Only a bad stage or start refuses the record. Other wrong values fall back to null or are left
 * out, so one odd field does not cost the person the whole run.
 */
function readState(stored: unknown): V9FirstRunState | null {
  const record = asRecord(stored);
  const stage = oneOf(record.stage, STAGES);
  const startedAt = timeValue(record.startedAt);
  if (!stage || startedAt === null) return null;

  const { quizStep } = record;
  // Takes the key from the option found, not from storage, so a choice that is no longer offered
  // disappears.
  const improve = findImproveOption(record.improve)?.key;
  const weekDays = findWeekDaysOption(record.weekDays)?.days;
  return {
    stage,
    sessionId: stringValue(record.sessionId) ?? null,
    role: findFirstRunRole(record.role)?.key ?? null,
    startedAt,
    resultAt: timeValue(record.resultAt),
    finishedAt: timeValue(record.finishedAt),
    ...(record.micRefused === true && { micRefused: true }),
    ...((quizStep === 2 || quizStep === 3) && { quizStep }),
    ...(improve && { improve }),
    ...(weekDays && { weekDays }),
  };
}
