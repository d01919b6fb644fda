/*
 * Starts the rotation guard whenever the window or screen reports a turn, or when a resize swaps
 * portrait for landscape. The returned function takes all the listeners off at once, through one
 * abort signal.
 */
import { startRotationGuard } from "../../ui/state/rotation-guard";

/** A turned phone moves the buttons under the thumb; for a moment, nobody means to go back. */
export function watchRotation(): () => void {
  if (typeof window === "undefined") return () => {};
  const watching = new AbortController();
  const listen = (target: EventTarget | null | undefined, event: string, react: () => void) =>
    target?.addEventListener(event, react, { signal: watching.signal });

  // Remembered between resizes, so that one that keeps the orientation, such as 700x800 shrinking
  // to 700x750, starts no guard.
  let wasPortrait = isPortrait();
  const guardIfTurned = () => {
    if (isPortrait() === wasPortrait) return;
    wasPortrait = !wasPortrait;
    startRotationGuard();
  };
  listen(window, "orientationchange", () => startRotationGuard());
  listen(window.screen?.orientation, "change", () => startRotationGuard());
  listen(window, "resize", guardIfTurned);
  listen(window.visualViewport, "resize", guardIfTurned);
  return () => watching.abort();
}

const isPortrait = () => window.innerHeight >= window.innerWidth;
