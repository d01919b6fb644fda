import { motionReduced } from "../../core/device/motion";

const SETTLE_MS = 300;

/** For what goes where the finger sent it. */
export const COMMIT_EASING = "cubic-bezier(0.32, 0.72, 0, 1)";
/** For what returns to its place. */
export const SPRING_EASING = "cubic-bezier(0.34, 1.56, 0.64, 1)";

/** An element, and where it goes. */
export type Move = [HTMLElement, { transform: string } | { opacity: string }];

/** Lets each element go to its end state, where it stays, and then calls once. */
export function settle(moves: Move[], easing: string, onDone: () => void) {
  try {
    const animations = moves.map(([element, end]) => {
      const { transform, opacity } = getComputedStyle(element);
      Object.assign(element.style, end);
      const start = "transform" in end ? { transform } : { opacity };
      const duration = motionReduced() ? 0 : SETTLE_MS;
      return element.animate([start, end], { duration, easing });
    });
    Promise.all(animations.map(({ finished }) => finished)).then(onDone, onDone);
  } catch {
    // An old web view can't animate: everything is simply there.
    onDone();
  }
}

/** Two frames on, the screen has taken over what a gesture asked for. */
export const afterTwoFrames = (action: () => void) =>
  requestAnimationFrame(() => requestAnimationFrame(action));
