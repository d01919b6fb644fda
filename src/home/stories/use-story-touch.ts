import { type RefObject, useEffect, useEffectEvent } from "react";

interface StoryTouch {
  onHold: (isHeld: boolean, time: number) => void;
  onTap?: (side: "back" | "on") => void;
  onScroll?: () => void;
}

/** A longer press is a hold. */
export const TAP_MS = 320;
const TAP_PX = 10;
/** The part of the width that leads back. */
const BACK_SHARE = 0.3;
const CONTROLS = "button, a, select, input";

/** A finger held down keeps the story; a tap goes on, and back from the left edge. */
export function useStoryTouch(
  area: RefObject<HTMLElement | null>,
  { onHold, onTap, onScroll }: StoryTouch,
): void {
  const hold = useEffectEvent((isHeld: boolean, { timeStamp }: Event) => onHold(isHeld, timeStamp));
  const tap = useEffectEvent((side: "back" | "on") => onTap?.(side));
  const scroll = useEffectEvent(() => onScroll?.());

  useEffect(() => {
    const element = area.current;
    if (!element) return;
    let press: PointerEvent | null = null;

    function onDown(event: PointerEvent) {
      if (!event.isPrimary || event.button !== 0) return;
      press = event;
      hold(true, event);
    }
    const onRelease = (event: Event) => hold(false, event);
    // Not the release itself: a click is also what the guard against second presses can stop.
    function onClick(event: MouseEvent) {
      const isTap =
        press &&
        event.timeStamp - press.timeStamp <= TAP_MS &&
        Math.abs(event.clientX - press.clientX) <= TAP_PX &&
        Math.abs(event.clientY - press.clientY) <= TAP_PX;
      press = null;
      if (!isTap || !element || (event.target as Element).closest(CONTROLS)) return;
      const { left, width } = element.getBoundingClientRect();
      tap(event.clientX - left < width * BACK_SHARE ? "back" : "on");
    }
    const onScrolled = () => {
      // The next story begins at its top, which is no one's scroll.
      if (element.scrollTop > 0) scroll();
    };

    const listening = new AbortController();
    const { signal } = listening;
    element.addEventListener("pointerdown", onDown, { signal });
    for (const end of ["pointerup", "pointercancel", "pointerleave"] as const) {
      element.addEventListener(end, onRelease, { signal });
    }
    element.addEventListener("click", onClick, { signal });
    element.addEventListener("scroll", onScrolled, { signal });
    return () => listening.abort();
  }, [area]);
}
