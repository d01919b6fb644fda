/*
 * Continuing or leaving practice opens the home screen; advancing it resolves at once and touches
 * neither of its arguments.
 */
import { openScreen } from "./open-screen";
import type { Root } from "./root/root";

/* The ground floor: home. */

export async function advanceDailyPractice(_root: Root, _answerId?: string): Promise<void> {}

export async function continueLearning(root: Root): Promise<void> {
  openScreen(root, "home");
}

export const leavePractice = (root: Root): void => openScreen(root, "home");
