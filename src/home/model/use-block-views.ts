/*
 * Gives every block of home its own ref, which reports the block to telemetry once it is half
 * visible. All of them wait for the tab to be active, and the day's card also for loading to end.
 * The hooks are called in a fixed order, so useBlockViews must itself be called as a hook, never
 * conditionally.
 */
import { type RefCallback, useCallback } from "react";
import { track } from "../../core/telemetry/queue";
import type { HomeBlock, HomeModel } from "../home-model";

const HALF = 0.5;

/** Counts a block as seen once half of it has been in view. */
function useBlockView(block: HomeBlock, isWatched: boolean): RefCallback<HTMLElement> {
  return useCallback(
    (element) => {
      if (!element || !isWatched || typeof IntersectionObserver === "undefined") return undefined;
      const observer = new IntersectionObserver(
        (entries) => {
          // An observer also reports right after it starts, whatever the ratio. At 0.3 it goes on
          // watching; at 0.5 the block counts.
          if (!entries.some((entry) => entry.intersectionRatio >= HALF)) return;
          track("home_block_view", { block });
          observer.disconnect();
        },
        { threshold: HALF },
      );
      observer.observe(element);
      return () => observer.disconnect();
    },
    [block, isWatched],
  );
}

/** The day's card counts once it says something. */
export const useBlockViews = (tabActive: boolean, loading: boolean): HomeModel["refs"] => ({
  today: useBlockView("today", tabActive && !loading),
  trainers: useBlockView("trainers", tabActive),
  stories: useBlockView("stories", tabActive),
  word: useBlockView("word", tabActive),
  offer: useBlockView("offer", tabActive),
  calendar: useBlockView("calendar", tabActive),
  footer: useBlockView("footer", tabActive),
});
