import { useEffect, useEffectEvent, useRef } from "react";
import { keepVerdictDue, markChallengeAttemptSent } from "../../../ui/state/levels/challenge";

/**
 * Ends an attempt whose last take is with the server: once its speaker has read what was measured, or
 * at once where the sheet is closed by then.
 */
export function useLastTake(attemptId: string) {
  const state = useRef({ hasArrived: false, isRead: false });

  function settle() {
    const { hasArrived, isRead } = state.current;
    if (hasArrived && isRead) markChallengeAttemptSent(attemptId);
  }
  function close() {
    state.current.isRead = true;
    settle();
  }
  const leave = useEffectEvent(close);
  useEffect(() => {
    state.current.isRead = false;
    return () => leave();
  }, []);

  return {
    arrive() {
      state.current.hasArrived = true;
      keepVerdictDue(attemptId);
      settle();
    },
    close,
  };
}
