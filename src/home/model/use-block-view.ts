/*
 * Provides a ref callback that watches one element and sends a single telemetry event at its first
 * half-visible sighting, then stops watching.
 */
import { type RefCallback, useCallback } from "react";
import { track } from "../../core/telemetry/queue";
import type { HomeBlock } from "../home-model";

const HALF = 0.5;

/** Counts a block as seen once half of it has been in view. */
export function useBlockView(block: HomeBlock, isWatched: boolean): RefCallback<HTMLElement> {
  // React detaches and reattaches a ref whose function has changed, and a new observer could count
  // the block again. The memo limits that to a change of block or isWatched.
  return useCallback(
    (element) => {
      if (!element || !isWatched || typeof IntersectionObserver === "undefined") return undefined;
      const observer = new IntersectionObserver(
        (entries) => {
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
