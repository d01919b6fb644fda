/*
 * Loads one section's data when it opens, when the token or loader changes, and on retry. `load`
 * has to be the same function between renders, or each render of an open section would load again.
 */
import { useEffect, useState } from "react";
import { settleInSession } from "../../../core/session/hold-session";
import type { Answer } from "../../../core/session/use-answer";

export interface PrivacySection<Value> {
  answer: Answer<Value>;
  retry: () => void;
}

/** Loads with every opening. What was loaded before stays in sight meanwhile. */
export function usePrivacySectionLoad<Value>(
  isOpen: boolean,
  token: string,
  load: (token: string) => Promise<Value>,
): PrivacySection<Value> {
  const [answer, setAnswer] = useState<Answer<Value>>({ stage: "loading" });
  const [attempt, setAttempt] = useState(0);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt loads again
  useEffect(() => {
    if (!isOpen) return;
    let isAwaited = true;
    // Only a ready answer stays in sight; a failed one gives way to loading.
    setAnswer((shown) => (shown.stage === "ready" ? shown : { stage: "loading" }));
    void settleInSession(token, () => load(token)).then((end) => {
      if (end && isAwaited) setAnswer(end);
    });
    // After closing or a newer load, a late answer is dropped.
    return () => {
      isAwaited = false;
    };
  }, [isOpen, token, load, attempt]);

  return { answer, retry: () => setAttempt((count) => count + 1) };
}
