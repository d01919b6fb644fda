import { peekPracticeProgress } from "../../../api/practice/practice";
import type { PracticeProgress } from "../../../api/schemas/progress";
import { createListeners } from "../../../core/util/listeners";

/** Under the end of the token, so that no whole ones lie about. */
const snapshots = new Map<string, PracticeProgress>();
const listeners = createListeners<[token: string, progress: PracticeProgress]>();

const tailOf = (token: string) => token.slice(-24);

/** The week's progress as last heard, for a screen that can't wait for the server. */
export const readProgressSnapshot = (token: string): PracticeProgress | undefined =>
  peekPracticeProgress(token) ?? snapshots.get(tailOf(token));

export function publishProgressSnapshot(token: string, progress: PracticeProgress): void {
  snapshots.set(tailOf(token), progress);
  listeners.tell(token, progress);
}

export const subscribeProgressSnapshot = listeners.add;
