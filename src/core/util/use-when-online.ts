import { useEffect, useEffectEvent } from "react";
import { currentSession, isSignInLapsed, onSessionChange } from "../session/scope";

/** Acts as soon as the line is back, or a sign-in that had lapsed, while something waits for it. */
export function useWhenOnline(isWaiting: boolean, act: () => void): void {
  const serve = useEffectEvent(act);
  useEffect(() => {
    if (!isWaiting) return undefined;
    const back = () => serve();
    const wasLapsed = isSignInLapsed();
    const forgetSession = onSessionChange(() => {
      if (wasLapsed && currentSession() && !isSignInLapsed()) serve();
    });
    window.addEventListener("online", back);
    return () => {
      forgetSession();
      window.removeEventListener("online", back);
    };
  }, [isWaiting]);
}
