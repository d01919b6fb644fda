import { useEffect, useState } from "react";
import { useSignIn } from "./use-sign-in";

/** Milliseconds until a moment, counted down second by second; none once it has come. */
export function useTimeLeft(moment: number): number {
  const { now } = useSignIn();
  const [time, setTime] = useState(now);
  const [awaited, setAwaited] = useState(moment);
  // A new moment is counted from now, not from the last tick: no minute shows as "1:01".
  if (moment !== awaited) {
    setAwaited(moment);
    setTime(now());
  }
  useEffect(() => {
    const timer = setInterval(() => setTime(now()), 1000);
    return () => clearInterval(timer);
  }, [now]);
  return Math.max(0, moment - time);
}
