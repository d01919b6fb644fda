import { useEffect, useEffectEvent } from "react";
import { isSignInLapsed, onSignInBack } from "../session/sign-in-lapse";

/** Acts as soon as the line is back, or a sign-in that had lapsed, while something waits for it. */
export function useWhenOnline(isWaiting: boolean, act: () => void): void {
  const serve = useEffectEvent(act);
  useEffect(() => {
    if (!isWaiting) return undefined;
    const back = () => serve();
    const wasLapsed = isSignInLapsed();
    const forgetSignIn = wasLapsed ? onSignInBack(back) : undefined;
    window.addEventListener("online", back);
    return () => {
      forgetSignIn?.();
      window.removeEventListener("online", back);
    };
  }, [isWaiting]);
}
