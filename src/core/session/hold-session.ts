import { assertSessionScope, resolveSession, StaleSessionError } from "./scope";

export interface HeldSession {
  /** Lets an answer through while its account is signed in; throws `StaleSessionError` after that. */
  <T>(answer: T): T;
  (): void;
  /** For a `catch`: true when the failure belongs to an account that has left. Show nothing then. */
  isOver(error?: unknown): boolean;
}

/**
 * The phone can change hands during any `await`. Whoever waits for something of an account takes
 * hold of its session first, and passes every answer through it before touching anything:
 *
 *     const sameSession = holdSession(token);
 *     const note = sameSession(await saveNote(token, text));
 *     const tags = sameSession(await findTags(token, note));
 *
 * The error ends functions all the way up, and components without a word. These leave it to
 * `useAnswer` (what a screen shows) and `useAction` (what a button does), or write it out:
 *
 *     } catch (error) {
 *       if (sameSession.isOver(error)) return;
 *       setStage("failed");
 *     }
 */
export function holdSession(token?: string | null): HeldSession {
  const session = resolveSession(token);

  function sameSession<T>(answer?: T) {
    assertSessionScope(session);
    return answer as T;
  }

  sameSession.isOver = (error?: unknown) => {
    if (error instanceof StaleSessionError) return true;
    try {
      assertSessionScope(session);
      return false;
    } catch {
      return true;
    }
  };
  return sameSession;
}

export type Settled<T> = { stage: "ready"; data: T } | { stage: "failed"; error: unknown };

/** How the work ended, or null when another account is signed in by then. */
export async function settleInSession<T>(
  token: string,
  work: (sameSession: HeldSession) => Promise<T>,
): Promise<Settled<T> | null> {
  let sameSession: HeldSession | undefined;
  try {
    sameSession = holdSession(token);
    return { stage: "ready", data: sameSession(await work(sameSession)) };
  } catch (error) {
    return !sameSession || sameSession.isOver(error) ? null : { stage: "failed", error };
  }
}
