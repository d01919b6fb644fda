/*
 * Turns one press in the daily practice into server calls and reducer actions. `advancePractice`
 * picks one of three ways: send the answer, step forward, or finish; sending and finishing can
 * each load today's practice again and carry the drafts over when the server no longer accepts the
 * old step or session. Server replies pass through `sameSession` before they touch the state, and
 * an error that `isOver` recognises is dropped silently. Everything else that fails is dispatched
 * as a message.
 */
import { invalidateProfileStats } from "../../api/account/profile";
import {
  completePractice,
  practiceCompleteErrorMessage,
  practiceSubmitErrorMessage,
  submitPracticeAnswer,
} from "../../api/practice/completion";
import {
  type DailyPracticeAction,
  type DailyPracticeState,
  getTodayPractice,
  isPracticeAnswersIncompleteError,
  isPracticeSubmitRecoverableError,
  type PracticeDraft,
  practiceIdempotencyKey,
  remapPracticeDraft,
} from "../../api/practice/daily-practice";
import type { TodayPractice } from "../../api/practice/practice";
import type { HeldSession } from "../../core/session/hold-session";
import type { ProgressRitual } from "../../ui/state/practice/rewards";

export interface PracticeAdvanceContext {
  token: string;
  sameSession: HeldSession;
  /** `practice` and `activePractice` are those at the moment of the press. */
  practice: DailyPracticeState;
  /**
   * A snapshot: it does not change during the run, even after `setTodayPractice` has put a newer
   * practice in place. The recovery code needs the old steps to match them with the new ones.
   */
  activePractice: TodayPractice;
  dispatchPractice: (action: DailyPracticeAction) => void;
  setTodayPractice: (change: Partial<TodayPractice>) => void;
  onCompleted: (ritual: ProgressRitual) => void;
}

/**
 * The step id travels with the draft, since a reloaded practice may give the step another id.
 */
type Answer = PracticeDraft & { stepId: string };

/**
 * One press in the day's practice: it sends the chosen answer, moves on from an answered step, or
 * completes the practice. Failures end up in the state. The caller lets one run at a time.
 */
export async function advancePractice(
  context: PracticeAdvanceContext,
  answerId?: string,
): Promise<void> {
  const { practice, activePractice, dispatchPractice } = context;
  const step = activePractice.steps[practice.index];
  // Judged by the snapshot, so two presses made from the same render would both pass; the caller
  // has to keep them apart.
  if (!step || practice.submitting || practice.completing) return;

  const stepId = step.id;
  // Kept in a variable because `practice` will not show the "select" dispatched below.
  let draft = practice.drafts[stepId];
  if (answerId !== undefined && !practice.feedback) {
    // The same answer always travels with the same key.
    if (draft?.answerId !== answerId) {
      draft = {
        answerId,
        idempotencyKey: practiceIdempotencyKey(activePractice.sessionId, stepId, answerId),
      };
    }
    // Goes out for an unchanged answer as well. Once feedback is there this block is skipped, and
    // a press with an answer id counts as one on the main button.
    dispatchPractice({ type: "select", stepId, ...draft });
  }
  // The main button does nothing on a step that has no draft.
  if (!draft) return;

  // Any one of these means the answer need not be sent again.
  const isAnswered =
    practice.feedback || practice.submittedSteps[stepId] || practice.completePending;
  if (!isAnswered) await answerStep(context, { stepId, ...draft });
  else if (practice.completePending || practice.index === activePractice.steps.length - 1)
    await finish(context);
  else {
    // Reached only before the last step, so `index + 1` is always a step that exists: from index 0
    // of 3 it stores 1.
    dispatchPractice({ type: "advance", lastStep: false });
    context.setTodayPractice({ currentStep: practice.index + 1 });
  }
}

/**
 * Leaves failures to the caller, which knows whether a second attempt makes sense.
 */
async function submit(
  { token, sameSession, dispatchPractice }: PracticeAdvanceContext,
  sessionId: string,
  answer: Answer,
) {
  const feedback = sameSession(await submitPracticeAnswer(token, sessionId, answer));
  dispatchPractice({ type: "submit_succeeded", stepId: answer.stepId, feedback });
}

/** To the session that has taken the place of one which the server no longer knows. */
async function submitAnew(
  context: PracticeAdvanceContext,
  { sessionId, ...answer }: Answer & { sessionId: string },
) {
  // The draft is selected again first, so that the state holds it under the step id and key of the
  // new session before the result for that step arrives.
  context.dispatchPractice({ type: "select", ...answer });
  await submit(context, sessionId, answer);
}

/**
 * Gives a recoverable failure one second attempt against a freshly loaded practice.
 */
async function answerStep(context: PracticeAdvanceContext, answer: Answer) {
  const { token, sameSession, practice, activePractice, dispatchPractice } = context;
  dispatchPractice({ type: "submit_started" });
  try {
    // The recovery sits inside the outer `try`, so whatever fails in it also ends as
    // "submit_failed". It is not repeated: a second refusal is reported.
    await submit(context, activePractice.sessionId, answer).catch(async (error) => {
      if (!isPracticeSubmitRecoverableError(error)) throw error;
      const next = sameSession(await getTodayPractice(token));
      const carried = remapPracticeDraft({
        previousSteps: activePractice.steps,
        next,
        stepIndex: practice.index,
        draft: answer,
      });
      // With no matching step the first error is the one reported, and the old practice stays on
      // screen, as `setTodayPractice` comes only after this check.
      if (!carried) throw error;
      context.setTodayPractice(next);
      await submitAnew(context, carried);
    });
  } catch (error) {
    if (!sameSession.isOver(error))
      dispatchPractice({ type: "submit_failed", message: practiceSubmitErrorMessage(error) });
  }
}

/**
 * Also the way back in after a failed completion, when `completePending` brings the next press
 * here.
 */
async function finish(context: PracticeAdvanceContext) {
  const { token, sameSession, dispatchPractice } = context;
  dispatchPractice({ type: "advance", lastStep: true });
  dispatchPractice({ type: "complete_started" });
  try {
    const { progress, ritual } = sameSession(await complete(context));
    dispatchPractice({ type: "complete_succeeded" });
    // `progress` is spread in only when the server sent it, so a reply without it does not wipe
    // the known value.
    context.setTodayPractice({ completedToday: true, ...(progress && { progress }) });
    invalidateProfileStats(token);
    // The order matters: the zeros and ranks are defaults that `ritual` overrides, while the
    // headline comes last and wins over one from `ritual`. Two unlocked achievements give "Новое
    // достижение"; none, or no ritual, gives "Практика завершена".
    context.onCompleted({
      xpGained: 0,
      totalXp: 0,
      rankKey: "novice",
      previousRankKey: "novice",
      achievementsUnlocked: [],
      ...ritual,
      headline: ritual?.achievementsUnlocked.length ? "Новое достижение" : "Практика завершена",
    });
  } catch (error) {
    if (sameSession.isOver(error)) return;
    const message = practiceCompleteErrorMessage(error);
    const isIncomplete = isPracticeAnswersIncompleteError(error);
    // The drafts stay, so every answer goes out again under its own key.
    if (isIncomplete) dispatchPractice({ type: "resume", index: 0 });
    // Missing answers are reported as a failed submit, after the return to the first step, so the
    // button offers to repeat the answer and not the saving.
    dispatchPractice({ type: isIncomplete ? "submit_failed" : "complete_failed", message });
  }
}

/**
 * Tries the known session first, and on a recoverable error rebuilds the answers in a new one.
 */
async function complete(context: PracticeAdvanceContext) {
  const { token, sameSession, practice, activePractice } = context;
  try {
    return await completePractice(token, activePractice.sessionId);
  } catch (error) {
    // Missing answers are passed on before any reload, because `finish` has its own way to deal
    // with them.
    if (isPracticeAnswersIncompleteError(error) || !isPracticeSubmitRecoverableError(error))
      throw error;
  }
  const next = sameSession(await getTodayPractice(token));
  context.setTodayPractice(next);
  // Sent one after another in step order. Steps without a draft, or without a match in the new
  // practice, are skipped.
  for (const [stepIndex, { id }] of activePractice.steps.entries()) {
    const draft = practice.drafts[id];
    const carried =
      draft && remapPracticeDraft({ previousSteps: activePractice.steps, next, stepIndex, draft });
    if (carried) await submitAnew(context, carried);
  }
  // Not caught here: a second failure goes to `finish`.
  return completePractice(token, next.sessionId);
}
