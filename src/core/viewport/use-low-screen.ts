import { useSyncExternalStore } from "react";

const LOW_SCREEN_PX = 720;

function onResize(call: () => void) {
  window.addEventListener("resize", call);
  return () => window.removeEventListener("resize", call);
}

/** Too low for a card of text and a large dial at once. Where styles can tell the two apart, they do. */
export const useIsLowScreen = () =>
  useSyncExternalStore(onResize, () => window.innerHeight < LOW_SCREEN_PX);
