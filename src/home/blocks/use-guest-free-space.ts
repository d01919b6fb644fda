/*
 * Measures the room from an element's top to the bottom of the first screen and writes it in
 * pixels to a CSS variable on that element. It measures before the browser paints and again when
 * the surface or the window changes size; cleanup stops this and removes the variable.
 */
import { type RefObject, useLayoutEffect } from "react";

const PROPERTY = "--home-guest-free";

/** Tells the styles how much of the first screen is left for this element, from its top on. */
export function useGuestFreeSpace(element: RefObject<HTMLElement | null>, active: boolean): void {
  useLayoutEffect(() => {
    const block = element.current;
    const surface = block?.closest<HTMLElement>(".app-surface");
    if (!active || !block || !surface) return;

    const measure = () => {
      const end = surface.getBoundingClientRect().bottom - bottomPaddingOf(surface);
      // Adding scrollTop undoes the scrolling, so the result doesn't depend on how far the surface
      // is scrolled.
      const start = block.getBoundingClientRect().top + surface.scrollTop;
      // With the surface's bottom at 800 and its padding 20, end is 780; a parent padding of 16
      // and a start of 300 leave 464.
      const free = Math.floor(end - bottomPaddingOf(block.parentElement) - start);
      if (free > 0) block.style.setProperty(PROPERTY, `${free}px`);
      else block.style.removeProperty(PROPERTY);
    };
    measure();
    const observer = typeof ResizeObserver === "function" ? new ResizeObserver(measure) : undefined;
    observer?.observe(surface);
    window.addEventListener("resize", measure);
    return () => {
      observer?.disconnect();
      window.removeEventListener("resize", measure);
      block.style.removeProperty(PROPERTY);
    };
  }, [element, active]);
}

/**
 * parseFloat drops the "px"; a missing element or an unreadable value counts as 0.
 */
const bottomPaddingOf = (element: Element | null) =>
  (element && Number.parseFloat(getComputedStyle(element).paddingBottom)) || 0;
