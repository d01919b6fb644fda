/*
 * Puts a practice from the server into root.data, unless the present one is in use, and on request
 * resumes the running state at the server's step.
 */
import { clampStepIndex, dailyPracticeReducer } from "../../api/practice/daily-practice";
import type { TodayPractice } from "../../api/practice/practice";
import type { Root } from "../root/root";

/** Somebody is in the middle of it: an answer from the server must not change it under their hands. */
export function isPracticeBusy({ data, screen }: Root): boolean {
  const { dailyPractice, isPracticeLocked, isPracticeAdvancing } = data.get();
  const { submitting, completing, feedback } = dailyPractice;
  const isCelebrated = screen.get().screen === "complete";
  return (
    isPracticeLocked ||
    isPracticeAdvancing ||
    isCelebrated ||
    submitting ||
    completing ||
    Boolean(feedback)
  );
}

export function applyTodayPractice(
  root: Root,
  todayPractice: TodayPractice,
  { resume = false } = {},
): void {
  // An answer that comes at a busy moment is dropped, not kept for later, and the caller isn't
  // told.
  if (isPracticeBusy(root)) return;
  const { dailyPractice } = root.data.get();
  const index = clampStepIndex(todayPractice.currentStep, todayPractice.steps.length);
  // Without resume, false is spread, which adds nothing: dailyPractice stays as it was.
  root.data.set({
    todayPractice,
    ...(resume && {
      dailyPractice: dailyPracticeReducer(dailyPractice, { type: "resume", index }),
    }),
  });
}
