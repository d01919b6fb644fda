import type { ScreenKey, TabKey } from "../../core/screen-key";
import { screenMotionKind } from "../../ui/motion/screen-motion";
import { isRootTab } from "../../ui/resume/resume-place";
import type { ScrollMemory } from "../root/root";

/** A tab that comes back may still be growing, and is kept at its place for this long. */
const HOLD_MS = 1500;
const TOUCHES = ["touchstart", "wheel", "keydown", "pointerdown"];

/** All screens share one scrolling surface. Each tab finds its place again; the rest begins at the top. */
export function createScrollMemory(surface: HTMLElement): ScrollMemory {
  const places = new Map<TabKey, number>();
  let screen: ScreenKey | null = null;
  let account: string | null = null;
  let isRestoring = false;
  let wasRestoring = false;
  let frame = 0;
  let hold: AbortController | null = null;

  function stop() {
    cancelAnimationFrame(frame);
    hold?.abort();
    isRestoring = false;
  }

  /** Until somebody touches the screen: from then on it stands where they want it. */
  function scrollTo(top: number, options: { withPage: boolean }) {
    hold = new AbortController();
    const { signal } = hold;
    for (const touch of TOUCHES) surface.addEventListener(touch, stop, { passive: true, signal });
    scrollAgain(top, options, 3);
  }

  /** Three times, since the new screen finds its height only within the next two frames. */
  function scrollAgain(top: number, { withPage }: { withPage: boolean }, times: number) {
    surface.scrollTop = top;
    if (withPage) scrollPageToTop();
    isRestoring = times > 1;
    if (isRestoring) {
      frame = requestAnimationFrame(() => scrollAgain(top, { withPage }, times - 1));
    } else if (top > 0 && !withPage) {
      holdAt(top);
    }
  }

  function holdAt(top: number) {
    const end = performance.now() + HOLD_MS;
    const look = () => {
      if (performance.now() > end) return stop();
      const lowest = surface.scrollHeight - surface.clientHeight;
      if (Math.abs(surface.scrollTop - top) > 1 && lowest >= top - 1) surface.scrollTop = top;
      frame = requestAnimationFrame(look);
    };
    frame = requestAnimationFrame(look);
  }

  return {
    beforeNavigation() {
      wasRestoring = isRestoring;
      stop();
      if (isRootTab(screen)) places.set(screen, Math.max(0, surface.scrollTop));
    },

    commit(next, nextAccount) {
      const previous = screen;
      const isNewAccount = nextAccount !== account;
      if (next === previous && !isNewAccount) return;
      stop();
      if (isNewAccount) places.clear();
      screen = next;
      account = nextAccount;

      // A new surface is at its top. Saying so would have the browser lay out the first screen twice.
      if (!previous && isRootTab(next)) return;
      if (isRootTab(next)) {
        scrollTo(places.get(next) ?? 0, { withPage: false });
      } else if (
        next === "complete" ||
        isNewAccount ||
        !previous ||
        screenMotionKind(previous, next) !== "pop"
      ) {
        scrollTo(0, { withPage: true });
      }
    },

    restoreWasPending: () => wasRestoring,

    retap() {
      stop();
      if (isRootTab(screen)) places.set(screen, 0);
      scrollTo(0, { withPage: true });
    },

    placeOf: (key) => places.get(key as TabKey) ?? 0,

    dispose: stop,
  };
}

/** Keyboards and focus can push the page itself, though it never scrolls by hand. */
function scrollPageToTop() {
  window.scrollTo(0, 0);
  document.documentElement.scrollTop = 0;
  document.body.scrollTop = 0;
}
