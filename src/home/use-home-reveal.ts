import { useEffect, useState } from "react";

/** Nobody waits longer for the final look. */
const HOME_REVEAL_MAX_MS = 1500;

/** True from the moment it is ready, or has kept people waiting for too long; then for good. */
export function useHomeReveal(isReady: boolean): boolean {
  const [isRevealed, setRevealed] = useState(isReady);
  if (isReady && !isRevealed) setRevealed(true);
  useEffect(() => {
    if (isRevealed) return undefined;
    const timer = setTimeout(() => setRevealed(true), HOME_REVEAL_MAX_MS);
    return () => clearTimeout(timer);
  }, [isRevealed]);
  return isRevealed || isReady;
}
