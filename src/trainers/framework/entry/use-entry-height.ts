import { type RefObject, useLayoutEffect, useState } from "react";
import { subscribeChromeHide } from "../../../ui/state/chrome-hide";
import { scrollSurfaceOf, watchRoom } from "./scroll-surface";

/** Less than this is no screen: a keyboard is open, or the page is being laid out. */
const LEAST_PX = 280;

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

    const stopWatching = watchRoom([surface], measure);
    // The root takes its header away with its next render.
    const unsubscribe = subscribeChromeHide(() => requestAnimationFrame(measure));
    return () => {
      stopWatching();
      unsubscribe();
    };
  }, [section, view]);

  return height;
}

function freeHeightOf(section: HTMLElement, surface: HTMLElement | null): number {
  const { top } = section.getBoundingClientRect();
  if (!surface) return window.innerHeight - (top + window.scrollY);
  const contentTop = surface.getBoundingClientRect().top + surface.clientTop - surface.scrollTop;
  return surface.clientHeight - bottomPaddingOf(surface) - (top - contentTop);
}

export const bottomPaddingOf = (element: HTMLElement): number =>
  Number.parseFloat(getComputedStyle(element).paddingBottom) || 0;
