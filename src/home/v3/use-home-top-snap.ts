/*
 * Watches the scrolling of the nearest surface around home and, once a scroll by hand has come to
 * rest, moves it so that the greeting isn't cut. Touch and wheel events mark the scroll as manual,
 * scroll events restart a timer, and the timer asks snapDistance how far to go.
 */
import { type RefObject, useEffect } from "react";
import { motionReduced } from "../../core/device/motion";

/**
 * Every manual scroll event starts this wait over, so momentum scrolling has to end first.
 */
const SETTLE_MS = 160;
const ABOVE_PX = 6;
const GAP_PX = 8;

/**
 * The greeting stands wholly in sight or not at all: where a scroll leaves a part of it, the page
 * moves on by itself. Only scrolls by hand count.
 */
export function useHomeTopSnap(home: RefObject<HTMLElement | null>, active: boolean): void {
  useEffect(() => {
    const root = home.current;
    const surface = root?.closest<HTMLElement>(".app-surface");
    if (!active || !root || !surface) return undefined;

    let timer: ReturnType<typeof setTimeout> | undefined;
    let isTouched = false;
    let isByHand = false;
    let isPending = false;

    const settle = () => {
      clearTimeout(timer);
      timer = setTimeout(() => {
        // A finger may rest on the page without moving. isPending is left set then, and onTouchEnd
        // starts the wait again.
        if (isTouched || !isPending) return;
        // Cleared before scrollBy, so that the scroll events it causes aren't taken for manual
        // ones and don't start another snap.
        isByHand = false;
        isPending = false;
        const top = snapDistance(root, surface);
        if (Math.abs(top) < 1) return;
        surface.scrollBy({ top, behavior: motionReduced() ? "instant" : "smooth" });
      }, SETTLE_MS);
    };
    const onTouchStart = () => {
      isTouched = true;
      isByHand = true;
      clearTimeout(timer);
    };
    const onTouchEnd = () => {
      isTouched = false;
      // After a scroll isByHand stays set, so momentum keeps restarting the timer. A mere tap
      // clears it, and later scrolls by code are ignored.
      if (isPending) settle();
      else isByHand = false;
    };
    const onWheel = () => {
      isByHand = true;
    };
    const onScroll = () => {
      if (!isByHand) return;
      isPending = true;
      settle();
    };

    const leaving = new AbortController();
    const options = { passive: true, signal: leaving.signal };
    surface.addEventListener("touchstart", onTouchStart, options);
    surface.addEventListener("touchend", onTouchEnd, options);
    surface.addEventListener("touchcancel", onTouchEnd, options);
    surface.addEventListener("wheel", onWheel, options);
    surface.addEventListener("scroll", onScroll, options);
    return () => {
      leaving.abort();
      clearTimeout(timer);
    };
  }, [home, active]);
}

/** How far to scroll on; 0 where the greeting is whole, or gone. */
function snapDistance(root: HTMLElement, surface: HTMLElement): number {
  const row = root.querySelector(".home-v3-top")?.getBoundingClientRect();
  if (!row) return 0;
  const header = surface.querySelector(".app-header")?.getBoundingClientRect().bottom ?? 0;
  const padding = Number.parseFloat(getComputedStyle(surface).paddingTop) || 0;
  // The line below which content is in sight: the lower edge of the header, or the surface's
  // padded top where that is lower.
  const line = Math.max(header, surface.getBoundingClientRect().top + padding);
  if (row.top >= line || row.bottom <= line) return 0;

  // For a row of 100 px, 30 hidden gives -36, back past its top; 50 or more goes on to the day's
  // block, or to the row's end if there is no such block.
  const hidden = line - row.top;
  if (hidden < row.height / 2) return -(hidden + ABOVE_PX);
  const today = root.querySelector('[data-home-block="today"]')?.getBoundingClientRect();
  return today ? today.top - GAP_PX - line : row.bottom - line;
}
