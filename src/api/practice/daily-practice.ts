/*
 * Loads today's or an extra practice, holds the rules for moving through its steps, and carries an
 * answer over when the session is gone. The reducer makes no calls itself: the start, success or
 * failure of sending is reported to it as actions. Drafts keep the idempotency key beside the
 * answer, so a retry can send the same one. After a recoverable error and a new load,
 * remapPracticeDraft gives the ids for the next try, or null when the answer has no counterpart.
 */
import { ApiRequestError, isApiError } from "../../core/api/errors";
import { randomUuid } from "../../core/util/random-uuid";
import { ask, isNativeSession } from "../endpoint";
import { getBootstrap } from "../start/bootstrap";
import { INITIAL_DAILY_PRACTICE } from "./initial-daily-practice";
import {
  normalizeTodayPractice,
  type PracticeAnswerFeedback,
  type PracticeStep,
  type TodayPractice,
} from "./practice";

export async function getTodayPractice(token: string): Promise<TodayPractice> {
  // A native session finds today's practice in the bootstrap data; the others ask the endpoint for
  // it.
  if (!isNativeSession(token)) {
    return normalizeTodayPractice(await ask(token, "GET /v1/practice/today"));
  }
  const { todayPractice } = await getBootstrap(token);
  if (todayPractice) return todayPractice;
  // Same error type as a refused call; with this status and code, isPracticeSessionGoneError
  // returns true.
  throw new ApiRequestError(404, "No practice today", "NO_PRACTICE_TODAY");
}

/** One more session, for those who have done today's. */
export const startExtraPractice = async (token: string): Promise<TodayPractice> =>
  normalizeTodayPractice(await ask(token, "POST /v1/practice/extra", {}));

/** An answer that was chosen, and the key under which the server counts it once. */
export interface PracticeDraft {
  answerId: string;
  idempotencyKey: string;
}

export interface DailyPracticeState {
  index: number;
  drafts: Record<string, PracticeDraft>;
  submittedSteps: Record<string, true>;
  feedback?: PracticeAnswerFeedback;
  submitting: boolean;
  completing: boolean;
  /** All steps are answered, and the server doesn't know yet that this was it. */
  completePending: boolean;
  completed: boolean;
  error?: string;
}

export type DailyPracticeAction =
  | { type: "resume" | "set_index"; index: number }
  | ({ type: "select"; stepId: string } & PracticeDraft)
  | { type: "submit_succeeded"; stepId: string; feedback: PracticeAnswerFeedback }
  | { type: "submit_failed" | "complete_failed"; message: string }
  | { type: "advance"; lastStep: boolean }
  | {
      type: "go_back" | "submit_started" | "complete_started" | "complete_succeeded" | "reset";
    };

export function dailyPracticeReducer(
  state: DailyPracticeState,
  action: DailyPracticeAction,
): DailyPracticeState {
  const quiet = { ...state, feedback: undefined, error: undefined };
  // Shows a step that is to be answered again: nothing counts as submitted, while the drafts
  // remain. Only the lower bound is kept here, as the state doesn't know the number of steps.
  const showStep = (index: number) => ({ ...quiet, index: Math.max(0, index), submittedSteps: {} });

  switch (action.type) {
    // Unlike set_index, this also clears the flags of whatever was under way.
    case "resume":
      return {
        ...showStep(action.index),
        submitting: false,
        completing: false,
        completePending: false,
        completed: false,
      };
    case "set_index":
      return showStep(action.index);
    case "go_back":
      return showStep(state.index - 1);
    case "select": {
      const { stepId, answerId, idempotencyKey } = action;
      return { ...quiet, drafts: { ...state.drafts, [stepId]: { answerId, idempotencyKey } } };
    }
    case "submit_started":
      return { ...state, submitting: true, error: undefined };
    case "submit_succeeded":
      return {
        ...state,
        submitting: false,
        feedback: action.feedback,
        submittedSteps: { ...state.submittedSteps, [action.stepId]: true },
        error: undefined,
      };
    case "submit_failed":
      return { ...state, submitting: false, error: action.message };
    case "advance":
      // After the last step the index stays, so that step remains the current one while the
      // completion is due.
      return action.lastStep
        ? { ...quiet, completePending: true }
        : { ...quiet, index: state.index + 1, completePending: false };
    case "complete_started":
      return { ...state, completing: true, error: undefined };
    case "complete_succeeded":
      // Built from the initial state, so the drafts go too.
      return { ...INITIAL_DAILY_PRACTICE, completed: true };
    case "complete_failed":
      // completePending is true so that the completion can be tried again without another advance.
      return { ...state, completing: false, completePending: true, error: action.message };
    case "reset":
      return INITIAL_DAILY_PRACTICE;
  }
}

/**
 * Each call draws a new nonce by default, so the same choice gets another key each time; for a
 * retry, reuse the stored key.
 */
export const practiceIdempotencyKey = (
  sessionId: string,
  stepId: string,
  answerId: string,
  nonce = randomUuid(),
) => `practice:${sessionId}:${stepId}:${answerId}:${nonce}`;

/** Carries a chosen answer over to the session that has taken the place of a lost one. */
export function remapPracticeDraft({
  previousSteps,
  next,
  stepIndex,
  draft,
}: {
  previousSteps: PracticeStep[];
  next: TodayPractice;
  stepIndex: number;
  draft: PracticeDraft;
}) {
  const previousStep = previousSteps[stepIndex];
  // Steps are matched by index, not by id; a new practice too short for it gives null.
  const step = next.steps[stepIndex];
  if (!previousStep || !step) return null;

  const isChosen = ({ id }: { id: string }) => id === draft.answerId;
  // With a, b before and x, y now, b becomes y. An unknown answer gives index -1, which reads as
  // undefined.
  const samePlace = step.options[previousStep.options.findIndex(isChosen)];
  const answerId = (step.options.find(isChosen) ?? samePlace)?.id;
  if (answerId === undefined) return null;
  const { sessionId } = next;
  const idempotencyKey = practiceIdempotencyKey(sessionId, step.id, answerId);
  return { sessionId, stepId: step.id, answerId, idempotencyKey };
}

/**
 * With 5 steps, 5 becomes 4 and -1 becomes 0. With none the result is 0, which points at no step.
 */
export const clampStepIndex = (index: number, count: number) =>
  Math.max(0, Math.min(index, count - 1));

const hasCode = (error: unknown, code: string) => isApiError(error, { code });

export const isPracticeStepNotFoundError = (error: unknown) => hasCode(error, "STEP_NOT_FOUND");

/**
 * STEP_NOT_FOUND is left out of the 404s, since there the step is missing and not the session.
 */
export const isPracticeSessionGoneError = (error: unknown) =>
  hasCode(error, "PRACTICE_SESSION_NOT_FOUND") ||
  (error instanceof ApiRequestError &&
    (error.status === 410 || (error.status === 404 && error.code !== "STEP_NOT_FOUND")));

/** Today's practice can be loaded anew and the answer sent once more. */
export const isPracticeSubmitRecoverableError = (error: unknown) =>
  isPracticeStepNotFoundError(error) || isPracticeSessionGoneError(error);

export const isPracticeAnswersIncompleteError = (error: unknown) =>
  hasCode(error, "PRACTICE_ANSWERS_INCOMPLETE");
