import { type RefObject, useLayoutEffect, useState } from "react";
import { scrollSurfaceOf, watchRoom } from "../scroll-surface";
import { bottomPaddingOf } from "../use-entry-height";

const SHORT_SCREEN = "(max-height: 600px) and (orientation: portrait)";

/**
 * On short screens the diction deck scrolls its choices inside the entry, so that the action stays in
 * sight. Gives the height that the entry then has; undefined for the normal layout.
 */
export function useShortLayout(
  section: RefObject<HTMLElement | null>,
  isWanted: boolean,
): number | undefined {
  const [height, setHeight] = useState<number>();

  useLayoutEffect(() => {
    if (!isWanted || typeof matchMedia === "undefined") {
      setHeight(undefined);
      return undefined;
    }
    const surface = scrollSurfaceOf(section.current);
    const query = matchMedia(SHORT_SCREEN);
    function measure() {
      const free =
        query.matches && section.current && surface ? freeHeightOf(section.current, surface) : 0;
      setHeight(free > 0 ? free : undefined);
    }
    measure();

    const stopWatching = watchRoom([surface, section.current?.parentElement], measure);
    query.addEventListener("change", measure);
    return () => {
      stopWatching();
      query.removeEventListener("change", measure);
    };
  }, [section, isWanted]);

  return height;
}

function freeHeightOf(section: HTMLElement, surface: HTMLElement): number {
  const bottom = surface.getBoundingClientRect().bottom - bottomPaddingOf(surface);
  return Math.floor(bottom - (section.getBoundingClientRect().top + surface.scrollTop));
}
