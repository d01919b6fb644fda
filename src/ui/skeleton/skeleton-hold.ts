import { type AnimationEvent, useCallback, useEffect, useReducer, useRef } from "react";
import { isSkeletonFade } from "./skeleton-fade-sync";

const MIN_VISIBLE_MS = 400;
const REVEAL_MS = 400;

export interface SkeletonHold {
  loading: boolean;
  /** When the skeleton became visible, if it has. */
  shownAt: number | null;
  /** 0 when nothing is held. */
  holdUntil: number;
}

export const newSkeletonHold = (): SkeletonHold => ({
  loading: false,
  shownAt: null,
  holdUntil: 0,
});

/** What shows now, and for how long. It notes the change in `state`; asking twice changes nothing. */
export function stepSkeletonHold(state: SkeletonHold, loading: boolean, now: number) {
  if (loading) {
    state.loading = true;
    state.holdUntil = 0;
    return { show: true, reveal: false, remainingMs: 0 };
  }
  if (state.loading) {
    state.loading = false;
    state.holdUntil = state.shownAt === null ? 0 : Math.max(now, state.shownAt + MIN_VISIBLE_MS);
    state.shownAt = null;
  }
  if (state.holdUntil === 0) return { show: false, reveal: false, remainingMs: 0 };
  if (now < state.holdUntil) {
    return { show: true, reveal: false, remainingMs: state.holdUntil - now };
  }
  const left = state.holdUntil + REVEAL_MS - now;
  return { show: false, reveal: left > 0, remainingMs: Math.max(0, left) };
}

/**
 * Keeps a skeleton from flashing: once visible it stays for a moment, then hands over to the content.
 * `const [showsSkeleton, onSkeletonStart, contentClass] = useSkeletonHold(isLoading);`
 */
export function useSkeletonHold(loading: boolean) {
  const state = useRef<SkeletonHold>(null);
  state.current ??= newSkeletonHold();
  const hold = state.current;
  const [, lookAgain] = useReducer((count: number) => count + 1, 0);
  const { show, reveal, remainingMs } = stepSkeletonHold(hold, loading, Date.now());

  // After every render: the hold and the reveal may last equally long, and each needs its timer.
  useEffect(() => {
    if (remainingMs <= 0) return;
    const timer = setTimeout(lookAgain, remainingMs);
    return () => clearTimeout(timer);
  });

  const onAnimationStart = useCallback(
    (event: AnimationEvent) => {
      if (isSkeletonFade(event) && hold.loading) hold.shownAt = Date.now();
    },
    [hold],
  );

  return [show, onAnimationStart, reveal ? "sv-crossfade-in" : ""] as const;
}
