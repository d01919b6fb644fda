import { useEffect, useEffectEvent } from "react";

/** Acts as soon as the line is back, while something waits for it. */
export function useWhenOnline(isWaiting: boolean, act: () => void): void {
  const serve = useEffectEvent(act);
  useEffect(() => {
    if (!isWaiting) return undefined;
    const back = () => serve();
    window.addEventListener("online", back);
    return () => window.removeEventListener("online", back);
  }, [isWaiting]);
}
