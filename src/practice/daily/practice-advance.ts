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
  /** Both as they were at the press. */
  state: DailyPracticeState;
  practice: TodayPractice;
  dispatch: (action: DailyPracticeAction) => void;
  changePractice: (change: Partial<TodayPractice>) => void;
  onCompleted: (ritual: ProgressRitual) => void;
}

type Answer = PracticeDraft & { stepId: string };

/**
 * One press in the day's practice: it sends the chosen answer, moves on from an answered step, or
 * completes the practice. Failures end up in the state. The caller lets one run at a time.
 */
export async function advancePractice(
  context: PracticeAdvanceContext,
  answerId?: string,
): Promise<void> {
  const { state, practice, dispatch } = context;
  const step = practice.steps[state.index];
  if (!step || state.submitting || state.completing) return;

  const stepId = step.id;
  let draft = state.drafts[stepId];
  if (answerId !== undefined && !state.feedback) {
    // The same answer always travels with the same key.
    if (draft?.answerId !== answerId) {
      draft = {
        answerId,
        idempotencyKey: practiceIdempotencyKey(practice.sessionId, stepId, answerId),
      };
    }
    dispatch({ type: "select", stepId, ...draft });
  }
  if (!draft) return;

  const isAnswered = state.feedback || state.submittedSteps[stepId] || state.completePending;
  if (!isAnswered) await answerStep(context, { stepId, ...draft });
  else if (state.completePending || state.index === practice.steps.length - 1)
    await finish(context);
  else {
    dispatch({ type: "advance", lastStep: false });
    context.changePractice({ currentStep: state.index + 1 });
  }
}

async function submit(
  { token, sameSession, dispatch }: PracticeAdvanceContext,
  sessionId: string,
  answer: Answer,
) {
  const feedback = sameSession(await submitPracticeAnswer(token, sessionId, answer));
  dispatch({ type: "submit_succeeded", stepId: answer.stepId, feedback });
}

/** To the session that has taken the place of one which the server no longer knows. */
async function submitAnew(
  context: PracticeAdvanceContext,
  { sessionId, ...answer }: Answer & { sessionId: string },
) {
  context.dispatch({ type: "select", ...answer });
  await submit(context, sessionId, answer);
}

async function answerStep(context: PracticeAdvanceContext, answer: Answer) {
  const { token, sameSession, state, practice, dispatch } = context;
  dispatch({ type: "submit_started" });
  try {
    await submit(context, practice.sessionId, answer).catch(async (error) => {
      if (!isPracticeSubmitRecoverableError(error)) throw error;
      const next = sameSession(await getTodayPractice(token));
      const carried = remapPracticeDraft({
        previousSteps: practice.steps,
        next,
        stepIndex: state.index,
        draft: answer,
      });
      if (!carried) throw error;
      context.changePractice(next);
      await submitAnew(context, carried);
    });
  } catch (error) {
    if (!sameSession.isOver(error))
      dispatch({ type: "submit_failed", message: practiceSubmitErrorMessage(error) });
  }
}

async function finish(context: PracticeAdvanceContext) {
  const { token, sameSession, dispatch } = context;
  dispatch({ type: "advance", lastStep: true });
  dispatch({ type: "complete_started" });
  try {
    const { progress, ritual } = sameSession(await complete(context));
    dispatch({ type: "complete_succeeded" });
    context.changePractice({ completedToday: true, ...(progress && { progress }) });
    invalidateProfileStats(token);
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
    if (isIncomplete) dispatch({ type: "resume", index: 0 });
    dispatch({ type: isIncomplete ? "submit_failed" : "complete_failed", message });
  }
}

async function complete(context: PracticeAdvanceContext) {
  const { token, sameSession, state, practice } = context;
  try {
    return await completePractice(token, practice.sessionId);
  } catch (error) {
    if (isPracticeAnswersIncompleteError(error) || !isPracticeSubmitRecoverableError(error))
      throw error;
  }
  const next = sameSession(await getTodayPractice(token));
  context.changePractice(next);
  for (const [stepIndex, { id }] of practice.steps.entries()) {
    const draft = state.drafts[id];
    const carried =
      draft && remapPracticeDraft({ previousSteps: practice.steps, next, stepIndex, draft });
    if (carried) await submitAnew(context, carried);
  }
  return completePractice(token, next.sessionId);
}
