/*
 * Lets a library take the entry's place and brings the user back to the old position afterwards.
 * `open` notes the scroll positions in a ref and flips the state; the layout effect then scrolls
 * to the top on opening and restores the noted place on closing. `pick` closes too, but with a
 * result it marks the visit, so that the return shows what was picked.
 */
import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from "react";
import { hapticNotify } from "../../../../core/bridge/haptics";
import { setOverlayFallbackCloser } from "../../../../ui/state/overlay-stack";
import type { EntryLibrary, EntryLibraryGroup, EntryLibraryItem, EntryPickResult } from "../props";
import { scrollSurfaceOf } from "../scroll-surface";
import { LIT_ROW, scrollableAncestorOf } from "./reveal-lit-row";

interface Place {
  surface: Element | null;
  top: number;
  /** In the choices that scroll by themselves on short screens. */
  innerTop: number;
}

/** Opens the library in place of the entry, and comes back to where the entry was left. */
export function useLibraryVisit(
  section: RefObject<HTMLElement | null>,
  library: EntryLibrary | undefined,
  onResult: (result: EntryPickResult) => void,
) {
  const [isOpen, setOpen] = useState(false);
  const left = useRef<Place>(undefined);
  const hasPicked = useRef(false);
  const button = useRef<HTMLButtonElement>(null);

  useEffect(() => {
    if (!isOpen) return undefined;
    setOverlayFallbackCloser(() => setOpen(false));
    return () => setOverlayFallbackCloser(null);
  }, [isOpen]);

  useLayoutEffect(() => {
    const place = left.current;
    // No place is noted on the first render, so mounting neither scrolls nor takes the focus.
    if (!place) return;
    if (isOpen) {
      place.surface?.scrollTo({ top: 0, behavior: "instant" });
      return;
    }
    // Dropped before the return, so that another run of the effect without a new visit does
    // nothing.
    left.current = undefined;
    if (section.current) comeBack(section.current, place, hasPicked.current);
    button.current?.focus({ preventScroll: true });
  }, [isOpen, section]);

  return {
    isOpen,
    /** The button that opens it; it has the focus again afterwards. */
    button,
    open() {
      const { current } = section;
      const surface = current && (scrollSurfaceOf(current) ?? scrollableAncestorOf(current));
      hasPicked.current = false;
      // Read before `setOpen`, while the entry still stands there to be measured.
      left.current = {
        surface,
        top: surface?.scrollTop ?? 0,
        innerTop: scrollerOf(current)?.scrollTop ?? 0,
      };
      setOpen(true);
    },
    close: () => setOpen(false),
    pick(group: EntryLibraryGroup, item: EntryLibraryItem) {
      const result = library?.onPick(group, item);
      setOpen(false);
      // Without a result the visit ends like a plain close: the old place comes back and
      // `onResult` isn't called.
      if (!result) return;
      hasPicked.current = true;
      onResult(result);
      hapticNotify("success");
    },
  };
}

const scrollerOf = (section: Element | null) => section?.querySelector(`[${LIT_ROW.scroller}]`);

function comeBack(section: HTMLElement, { surface, top, innerTop }: Place, hasPicked: boolean) {
  const scroller = scrollerOf(section);
  const picked = section.querySelector(".sv-classic-reels, .sv-lock-note");
  // After a pick without an inner scroller the old offset is skipped, since the centring below
  // decides the place. With a scroller the surface goes back to it even then.
  if (scroller || !hasPicked) surface?.scrollTo({ top, behavior: "instant" });
  scroller?.scrollTo({ top: innerTop, behavior: "instant" });
  if (hasPicked) picked?.scrollIntoView({ block: "center", behavior: "instant" });
}
