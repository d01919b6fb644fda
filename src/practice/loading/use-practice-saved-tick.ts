import { useEffect, useReducer } from "react";
import { invalidateCache, onPracticeSaved } from "../../core/api/cache";

/**
 * Grows with every practice that was saved. What was loaded of the progress before is dropped by then,
 * and so is what lies under the other key.
 */
export function usePracticeSavedTick(otherCacheKey?: string): number {
  const [tick, count] = useReducer((saved: number) => saved + 1, 0);
  useEffect(
    () =>
      onPracticeSaved(() => {
        invalidateCache("progress:");
        if (otherCacheKey) invalidateCache(otherCacheKey);
        count();
      }),
    [otherCacheKey],
  );
  return tick;
}
