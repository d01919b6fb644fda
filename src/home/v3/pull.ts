import { useLayoutEffect, useRef, useState } from "react";
import type { PullState } from "../home-props";

/* What home shows of itself while it is pulled down to load anew. */

/** From here on, letting go refreshes. The gesture itself is the root's. */
export const PULL_RELEASE_PX = 56;
/** "Обновили" can be read for so long. */
const REFRESHED_HOLD_MS = 1400;

export type PullIndicatorState = "idle" | "pull" | "release" | "refreshing" | "done";

export function pullIndicatorState(
  { distance, refreshing }: PullState,
  isRefreshed: boolean,
): PullIndicatorState {
  if (refreshing) return "refreshing";
  if (distance >= PULL_RELEASE_PX) return "release";
  if (distance > 0) return "pull";
  return isRefreshed ? "done" : "idle";
}

/** How far the page moves down, in whole pixels. */
export function pullContentOffset(
  { distance }: PullState,
  isStill: boolean,
  isRefreshed: boolean,
): number {
  if (isStill) return 0;
  if (isRefreshed && distance <= 0) return PULL_RELEASE_PX;
  return Math.max(0, Math.round(distance));
}

/** True for a moment after a refresh, from the very frame in which it ends. */
export function useRefreshedFlash(refreshing: boolean): boolean {
  const [isRefreshed, setRefreshed] = useState(false);
  const hasBegun = useRef(false);
  useLayoutEffect(() => {
    if (refreshing) {
      hasBegun.current = true;
      setRefreshed(false);
      return undefined;
    }
    if (!hasBegun.current) return undefined;
    hasBegun.current = false;
    setRefreshed(true);
    const timer = setTimeout(() => setRefreshed(false), REFRESHED_HOLD_MS);
    return () => clearTimeout(timer);
  }, [refreshing]);
  return isRefreshed;
}
