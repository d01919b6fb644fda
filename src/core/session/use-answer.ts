import { useCallback, useEffect, useEffectEvent, useState } from "react";
import { type HeldSession, type Settled, settleInSession } from "./hold-session";
import { resolveSession } from "./scope";

export type Answer<T> = { stage: "loading" } | Settled<T>;

/**
 * Asks when the component appears, and anew for another `subject` or account; a renewed token asks
 * nothing. What comes back too late, for an account that has left or a subject no longer shown,
 * is dropped, failures included.
 *
 *     const [stories, askAgain] = useAnswer(token, "stories", () => getStories(token));
 */
export function useAnswer<T>(
  token: string,
  subject: string,
  ask: (sameSession: HeldSession) => Promise<T>,
) {
  const [attempt, setAttempt] = useState(0);
  const question = `${epochOf(token)} ${attempt} ${subject}`;
  const [heard, setHeard] = useState<{ question: string; answer: Settled<T> }>();

  const askNow = useEffectEvent(() => settleInSession(token, ask));

  useEffect(() => {
    let isAwaited = true;
    void askNow().then((answer) => {
      if (answer && isAwaited) setHeard({ question, answer });
    });
    return () => {
      isAwaited = false;
    };
  }, [question]);

  const askAgain = useCallback(() => setAttempt((count) => count + 1), []);
  // Compared here and not reset in the effect: that would show one frame of the former answer.
  const answer: Answer<T> = heard?.question === question ? heard.answer : { stage: "loading" };
  return [answer, askAgain] as const;
}

function epochOf(token: string) {
  try {
    return resolveSession(token)?.epoch;
  } catch {
    return "over";
  }
}
