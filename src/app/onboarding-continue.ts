import type { QuizAnswers } from "../api/onboarding";
import { openScreen } from "./open-screen";
import type { Root } from "./root/root";

/* The ground floor: onboarding ends at home. */

export function advanceQuiz(root: Root): void {
  openScreen(root, "trajectory");
}

export function continueFromTrajectory(root: Root): void {
  finishOnboardingLocally(root);
  openScreen(root, "home");
}

/** False when there was nothing to finish, or a first run is still at it. */
export function finishOnboardingLocally(root: Root): boolean {
  const { isOnboarded, isInFirstRun } = root.person.get();
  if (isOnboarded || isInFirstRun) return false;
  root.person.set({ isOnboarded: true });
  return true;
}

export const continueAfterOnboarding = (root: Root): void => openScreen(root, "home");

export function finishNativeFirstRun(root: Root, _microphone?: string): void {
  root.person.set({ isInFirstRun: false, isOnboarded: true });
  openScreen(root, "home");
}

export function finishFirstRunV9(root: Root, answers?: QuizAnswers): void {
  root.person.set({
    isInFirstRun: false,
    isOnboarded: true,
    firstRunV9: null,
    ...(answers && { answers }),
  });
  openScreen(root, "home");
}
