import { currentSession, onSessionChange } from "../../core/session/scope";
import { createStore, type Store } from "../../core/store";
import { createRoot, type Root } from "../root/root";
import { runRoot } from "./run-root";

export interface PageRoots {
  /** `turn` counts the roots that came before. */
  current: Store<{ root: Root; turn: number }>;
  stop(): void;
}

/**
 * In the messenger and in a browser, a root signs its first person in by itself and keeps them through every
 * renewed token. When they leave, or somebody else comes, nothing of theirs may stay: a new root begins.
 *
 * None of this waits to be drawn, so the server is asked while the code that draws is still on its way.
 */
export function runPageRoots(): PageRoots {
  const current = createStore({ root: createRoot(), turn: 0 });
  let stopRoot = runRoot(current.get().root);
  let epoch = currentSession()?.epoch;

  const unsubscribe = onSessionChange(() => {
    const former = epoch;
    epoch = currentSession()?.epoch;
    if (former === undefined || former === epoch) return;
    stopRoot();
    current.set({ root: createRoot(), turn: current.get().turn + 1 });
    stopRoot = runRoot(current.get().root);
  });

  return {
    current,
    stop() {
      unsubscribe();
      stopRoot();
    },
  };
}
