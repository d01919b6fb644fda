import { type RefObject, useEffect, useLayoutEffect, useRef } from "react";
import { measureStickyAction } from "../../../core/viewport/layout";
import { type ImpromptuPhase, isEntryPhase } from "./state";

const ACTION = ".sv-sticky-action, .sv-entry__action";
/** Between the reel and the action that covers the end of the page. */
const GAP_PX = 8;

/** Keeps in sight what has just changed: the next phase, the turning reel, the button that comes after it. */
export function useScreenPlace({
  phase,
  stripRef,
  isReelShown,
  drawnByHand,
}: {
  phase: ImpromptuPhase;
  stripRef: RefObject<HTMLElement | null>;
  isReelShown: boolean;
  /** Set with a press that draws; the button that begins the round then takes the focus. */
  drawnByHand: RefObject<boolean>;
}): RefObject<HTMLElement | null> {
  const screenRef = useRef<HTMLElement>(null);
  const lastPhase = useRef(phase);

  useLayoutEffect(() => {
    const before = lastPhase.current;
    lastPhase.current = phase;
    measureStickyAction();
    if (phase !== before && phase !== "spinning" && phase !== "drawn") {
      for (const surface of surfacesAround(screenRef.current)) surface.scrollTop = 0;
    }
    if (phase === "drawn" && before === "spinning" && drawnByHand.current) {
      const button = screenRef.current?.querySelector<HTMLElement>(
        `:is(${ACTION}) button:not(:disabled)`,
      );
      button?.focus({ preventScroll: true });
    }
    if (phase !== "spinning") drawnByHand.current = false;
  }, [phase, drawnByHand]);

  // The entry's action comes and goes with what there is to do.
  const hasOwnAction = isEntryPhase(phase);
  useEffect(() => {
    const action = hasOwnAction && document.querySelector(".sv-sticky-action");
    if (!action) return undefined;
    const observer = new ResizeObserver(measureStickyAction);
    observer.observe(action);
    return () => observer.disconnect();
  }, [hasOwnAction]);

  useEffect(() => {
    // The buttons come with the topic, and would cover it.
    const topic = phase === "drawn" && screenRef.current?.querySelector(".sv-topic-machine");
    const reel = topic || (isReelShown && stripRef.current?.parentElement);
    const action = screenRef.current?.querySelector(".sv-sticky-action");
    const [surface] = surfacesAround(screenRef.current);
    if (!reel || !action || !surface) return;
    // While the reel turns there is nothing to press, and the action takes no room.
    const { top, height } = action.getBoundingClientRect();
    const tabsPx = Number.parseFloat(getComputedStyle(surface).paddingBottom);
    const end = (height > 0 ? top : surface.getBoundingClientRect().bottom - tabsPx) - GAP_PX;
    surface.scrollTop += Math.max(0, reel.getBoundingClientRect().bottom - end);
  }, [phase, isReelShown, stripRef]);

  return screenRef;
}

/** What scrolls around the screen, from the inside out. */
function surfacesAround(screen: HTMLElement | null): HTMLElement[] {
  const surfaces: HTMLElement[] = [];
  for (let element = screen?.parentElement; element; element = element.parentElement) {
    if (element.scrollHeight > element.clientHeight) surfaces.push(element);
  }
  return surfaces;
}
