import { type AnimationEvent, useCallback, useEffect, useRef } from "react";

/** How long a load may take before its skeleton shows; the style sheet waits as long. */
const APPEAR_DELAY_MS = 300;

export function isSkeletonFade({
  animationName,
  target,
}: Pick<AnimationEvent, "animationName" | "target">) {
  const classes = (target as Partial<Element>).classList;
  return animationName === "sv-fade" && (!classes || classes.contains("sv-skel"));
}

/**
 * A skeleton that takes the place of a visible one shows at once, where it would otherwise leave the
 * screen blank for its own delay. The handler goes on the skeleton's outer element.
 */
export function useSkeletonFadeSync() {
  const hasShown = useRef(false);

  useEffect(
    () => () => {
      // The successor is in the page by the time the microtask runs.
      if (hasShown.current) queueMicrotask(skipAppearDelays);
    },
    [],
  );

  return useCallback((event: AnimationEvent) => {
    if (isSkeletonFade(event)) hasShown.current = true;
  }, []);
}

function skipAppearDelays() {
  for (const skeleton of document.querySelectorAll(".sv-skel")) {
    for (const animation of skeleton.getAnimations?.() ?? []) {
      const isWaiting =
        "animationName" in animation &&
        animation.animationName === "sv-fade" &&
        Number(animation.currentTime) < APPEAR_DELAY_MS;
      if (isWaiting) animation.currentTime = APPEAR_DELAY_MS;
    }
  }
}
