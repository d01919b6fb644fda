import { useEffect, useEffectEvent } from "react";
import { type Settled, settleInSession } from "./hold-session";

/**
 * Loads when the screen appears and whenever the reason changes; without a reason, nothing. An end that
 * was overtaken, or whose account has left, is nobody's business.
 *
 * For a screen that keeps its answer elsewhere, or shows the former one until the next is there. Where
 * "loading, then this" is all there is to show, `useAnswer` keeps the answer itself.
 */
export function useLoad<T>(
  token: string,
  reason: string | null,
  load: (isAwaited: () => boolean) => Promise<T>,
  onEnd: (end: Settled<T>) => void,
): void {
  const loadNow = useEffectEvent((isAwaited: () => boolean) =>
    settleInSession(token, () => load(isAwaited)),
  );
  const tell = useEffectEvent(onEnd);
  useEffect(() => {
    if (reason === null) return undefined;
    let isAwaited = true;
    void loadNow(() => isAwaited).then((end) => {
      if (end && isAwaited) tell(end);
    });
    return () => {
      isAwaited = false;
    };
  }, [reason]);
}
