import { useEffect, useLayoutEffect, useRef } from "react";
import { appSurface } from "../../../ui/sheet/scroll-lock";

const NEAR_BOTTOM_PX = 120;

/**
 * What is new scrolls into view only for a reader who is at the end already. `contents` changes
 * whenever the thread grows. The returned function takes the reader there with the next change.
 */
export function useThreadScroll(contents: string | null): () => void {
  const followsEnd = useRef(true);

  useEffect(() => {
    const surface = appSurface();
    if (!surface) return undefined;
    const note = () => {
      const distance = surface.scrollHeight - surface.scrollTop - surface.clientHeight;
      followsEnd.current = distance <= NEAR_BOTTOM_PX;
    };
    surface.addEventListener("scroll", note, { passive: true });
    return () => surface.removeEventListener("scroll", note);
  }, []);

  useLayoutEffect(() => {
    const surface = appSurface();
    if (contents && followsEnd.current) surface?.scrollTo(0, surface.scrollHeight);
  }, [contents]);

  return () => {
    followsEnd.current = true;
  };
}
