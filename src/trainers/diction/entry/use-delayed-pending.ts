import { useEffect, useState } from "react";

const SHOW_DELAY_MS = 300;
const LEAST_SHOWN_MS = 400;

/** Whether to show that something is loading: not for a short load, and never for a mere flash. */
export function useDelayedPending(isActive: boolean): boolean {
  const [shownAt, setShownAt] = useState<number | null>(null);

  useEffect(() => {
    if (isActive === (shownAt !== null)) return undefined;
    const timer =
      shownAt === null
        ? setTimeout(() => setShownAt(performance.now()), SHOW_DELAY_MS)
        : setTimeout(() => setShownAt(null), shownAt + LEAST_SHOWN_MS - performance.now());
    return () => clearTimeout(timer);
  }, [isActive, shownAt]);

  return shownAt !== null;
}
