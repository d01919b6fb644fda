/*
 * Moves the day's practice on by a press, or starts a further one after it. Both functions return
 * at once without a token or while an earlier call of their own is running, and both tie their
 * awaited work to the session they began in. Results go into root.data, and openScreen follows
 * when the practice is completed or a new one begins.
 */
import { dailyPracticeReducer, startExtraPractice } from "../../api/practice/daily-practice";
import { INITIAL_DAILY_PRACTICE } from "../../api/practice/initial-daily-practice";
import type { TodayPractice } from "../../api/practice/practice";
import { isApiError } from "../../core/api/errors";
import { holdSession, settleInSession } from "../../core/session/hold-session";
import { type Root, tokenOf } from "../root/root";
import { openScreen } from "./open-screen";

/** A press in the day's practice. Its code comes with the first one. */
export async function advanceDailyPractice(root: Root, answerId?: string): Promise<void> {
  const token = tokenOf(root);
  const { dailyPractice: state, todayPractice: practice, isPracticeAdvancing } = root.data.get();
  if (!token || !practice || isPracticeAdvancing) return;

  // Set before the first await, so that a second press finds the flag and returns instead of
  // advancing twice.
  root.data.set({ isPracticeAdvancing: true });
  await settleInSession(token, async (sameSession) => {
    const { advancePractice } = sameSession(await import("../../practice/daily/practice-advance"));
    await advancePractice(
      {
        token,
        sameSession,
        practice: state,
        activePractice: practice,
        // Reads the state anew for each action. The one taken at the press is a snapshot, and
        // reducing that would lose the actions in between.
        dispatchPractice: (action) =>
          root.data.set({
            dailyPractice: dailyPracticeReducer(root.data.get().dailyPractice, action),
          }),
        // The change is partial and laid over the present practice; the one from the press serves
        // only if there is none.
        setTodayPractice: (change) =>
          root.data.set({
            todayPractice: { ...(root.data.get().todayPractice ?? practice), ...change },
          }),
        onCompleted(ritual) {
          root.upkeep.celebrate(ritual);
          root.sheets.set({ xpGain: null });
          root.data.set({ isPracticeLocked: false });
          openScreen(root, "complete");
        },
      },
      answerId,
    );
  });
  root.data.set({ isPracticeAdvancing: false });
}

/** One more practice for those who have done today's. */
export async function continueLearning(root: Root): Promise<void> {
  const token = tokenOf(root);
  if (!token || root.data.get().isNextPracticeLoading) return;
  const sameSession = holdSession(token);
  // Locked: an older answer must not take the new practice's place.
  root.data.set({ isPracticeLocked: true, isNextPracticeLoading: true });
  try {
    beginPractice(root, sameSession(await startExtraPractice(token)));
    openScreen(root, "practice");
  } catch (error) {
    // The finally block runs on this return too, so both flags are cleared even though nothing is
    // shown.
    if (sameSession.isOver(error)) return;
    if (isTodayUnfinished(error)) openScreen(root, "practice_hub");
    else {
      root.sheets.set({
        actionToast: "Не удалось начать ещё одну практику. Попробуйте снова.",
      });
    }
  } finally {
    root.data.set({ isPracticeLocked: false, isNextPracticeLoading: false });
  }
}

function beginPractice(root: Root, todayPractice: TodayPractice) {
  const { currentStep: index } = todayPractice;
  // Starts from the initial state, so nothing of the finished practice is carried over.
  // applyTodayPractice can't be used here: it refuses while the practice is locked.
  const dailyPractice = dailyPracticeReducer(INITIAL_DAILY_PRACTICE, { type: "resume", index });
  root.data.set({ todayPractice, dailyPractice });
}

/**
 * Either sign is enough: status 409 with any code, or this code with any status.
 */
const isTodayUnfinished = (error: unknown) =>
  isApiError(error, { status: 409 }) || isApiError(error, { code: "DAILY_PRACTICE_INCOMPLETE" });
