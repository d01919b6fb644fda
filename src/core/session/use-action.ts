import { useRef, useState } from "react";
import { type HeldSession, type Settled, settleInSession } from "./hold-session";

export type ActionState<T> = { stage: "idle" } | { stage: "running" } | Settled<T>;

/**
 * What a button does, and how far it has come. A second press meanwhile does nothing; when the
 * account leaves meanwhile, nothing more is shown.
 *
 *     const [saving, save] = useAction(token, async (sameSession, text: string) => {
 *       onSaved(sameSession(await saveNote(token, text)));
 *     });
 */
export function useAction<T, Args extends unknown[]>(
  token: string,
  act: (sameSession: HeldSession, ...args: Args) => Promise<T>,
) {
  const [state, setState] = useState<ActionState<T>>({ stage: "idle" });
  const isRunning = useRef(false);

  async function run(...args: Args): Promise<void> {
    if (isRunning.current) return;
    isRunning.current = true;
    setState({ stage: "running" });
    const end = await settleInSession(token, (sameSession) => act(sameSession, ...args));
    isRunning.current = false;
    setState(end ?? { stage: "idle" });
  }

  return [state, run] as const;
}
