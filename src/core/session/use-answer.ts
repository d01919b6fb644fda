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
 *
 * With `useNews()` it also asks again by itself. The former answer stays until the next, and for good
 * when that one fails.
 */
export function useAnswer<T>(
  token: string,
  subject: string,
  ask: (sameSession: HeldSession) => Promise<T>,
  news = 0,
) {
  const [attempt, setAttempt] = useState(0);
  const question = `${epochOf(token)} ${attempt} ${subject}`;
  const [heard, setHeard] = useState<{ question: string; answer: Settled<T> }>();

  const askNow = useEffectEvent(() => settleInSession(token, ask));

  // biome-ignore lint/correctness/useExhaustiveDependencies: news are a reason to ask again
  useEffect(() => {
    let isAwaited = true;
    void askNow().then((answer) => {
      if (!answer || !isAwaited) return;
      setHeard((known) => {
        const isKnown = known?.question === question && known.answer.stage === "ready";
        return isKnown && answer.stage === "failed" ? known : { question, answer };
      });
    });
    return () => {
      isAwaited = false;
    };
  }, [question, news]);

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
