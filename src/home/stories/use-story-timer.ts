/*
 * Turns animation frames into progress: each frame adds its part of the duration to a share held
 * in a ref, writes it to the bar, and reports the end once the share is 1. Stopping cancels the
 * frames but leaves the ref, so the next run goes on from there. Beside it, the page's hidden
 * state is offered as a store that components can subscribe to.
 */
import { type RefObject, useEffect, useEffectEvent, useRef, useSyncExternalStore } from "react";

interface StoryTimer {
  runs: boolean;
  durationMs: number;
  /** Another one starts from the beginning. */
  turn: number;
  /** Its `--v` grows with the time. */
  bar: RefObject<HTMLElement | null>;
  onEnd: () => void;
}

/** While it doesn't run, it keeps its place. */
export function useStoryTimer({ runs, durationMs, turn, bar, onEnd }: StoryTimer): void {
  const spent = useRef({ turn, share: 0 });
  const end = useEffectEvent(onEnd);

  useEffect(() => {
    if (spent.current.turn !== turn) spent.current = { turn, share: 0 };
    if (!runs) return;
    let before: number | undefined;
    let request = requestAnimationFrame(function draw(now) {
      const { share } = spent.current;
      // The first frame of a run adds 0, as `before` is still unset, so a pause is never counted.
      // Of 5000 ms, a 16 ms frame adds 0.0032; the cap makes the test for exactly 1 below
      // reliable.
      spent.current.share = Math.min(1, share + (now - (before ?? now)) / durationMs);
      before = now;
      bar.current?.style.setProperty("--v", `${spent.current.share * 100}%`);
      if (spent.current.share === 1) end();
      else request = requestAnimationFrame(draw);
    });
    return () => cancelAnimationFrame(request);
  }, [runs, durationMs, turn, bar]);
}

function onVisibility(listener: () => void) {
  document.addEventListener("visibilitychange", listener);
  return () => document.removeEventListener("visibilitychange", listener);
}

export const usePageHidden = () => useSyncExternalStore(onVisibility, () => document.hidden);
