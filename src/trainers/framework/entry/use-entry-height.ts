import { type RefObject, useLayoutEffect, useState } from "react";
import { subscribeChromeHide } from "../../../ui/state/chrome-hide";

/** Less than this is no screen: a keyboard is open, or the page is being laid out. */
const LEAST_PX = 280;

export const scrollSurfaceOf = (element: Element | null): HTMLElement | null =>
  element?.closest<HTMLElement>(".app-surface") ?? null;

/** How much of the screen is left for the section, without scrolling; undefined while unknown. */
export function useEntryHeight(
  section: RefObject<HTMLElement | null>,
  view: string,
): number | undefined {
  const [height, setHeight] = useState<number>();

  // biome-ignore lint/correctness/useExhaustiveDependencies: another view begins at another height
  useLayoutEffect(() => {
    const surface = scrollSurfaceOf(section.current);
    function measure() {
      if (!section.current) return;
      const free = Math.floor(freeHeightOf(section.current, surface));
      setHeight(free > LEAST_PX ? free : undefined);
    }
    measure();

    const observer = typeof ResizeObserver === "undefined" ? null : new ResizeObserver(measure);
    if (surface) observer?.observe(surface);
    const unsubscribe = subscribeChromeHide(() => requestAnimationFrame(measure));
    window.addEventListener("resize", measure);
    window.visualViewport?.addEventListener("resize", measure);
    return () => {
      observer?.disconnect();
      unsubscribe();
      window.removeEventListener("resize", measure);
      window.visualViewport?.removeEventListener("resize", measure);
    };
  }, [section, view]);

  return height;
}

function freeHeightOf(section: HTMLElement, surface: HTMLElement | null): number {
  const { top } = section.getBoundingClientRect();
  if (!surface) return window.innerHeight - (top + window.scrollY);
  const contentTop = surface.getBoundingClientRect().top + surface.clientTop - surface.scrollTop;
  const bottomPadding = Number.parseFloat(getComputedStyle(surface).paddingBottom) || 0;
  return surface.clientHeight - bottomPadding - (top - contentTop);
}
