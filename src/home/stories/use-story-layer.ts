import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useState } from "react";
import { enterModal } from "../../ui/sheet/modal-focus";
import { lockBodyScroll, unlockBodyScroll } from "../../ui/sheet/scroll-lock";
import { guardSecondPress } from "../../ui/sheet/second-press";
import { usePullDown } from "../../ui/sheet/use-pull-down";

export interface StoryLayerActions {
  keys: Record<"Escape" | "ArrowLeft" | "ArrowRight", () => void>;
  /** A finger has pulled the panel off the screen. */
  onPulledAway: () => void;
}

interface StoryLayer extends StoryLayerActions {
  /** Its parent lies right in the body. */
  panel: RefObject<HTMLElement | null>;
}

/** While stories are open, the page under them stands still and can't be reached. */
export function useStoryLayer({ panel, keys, onPulledAway }: StoryLayer) {
  // One section after the other: the page between them must not flash up.
  const [isNext] = useState(() => document.querySelector(".sv-story-layer:not(.sv-exit)") !== null);

  useLayoutEffect(() => {
    guardSecondPress();
    return guardSecondPress;
  }, []);

  const closeByKey = useEffectEvent(() => keys.Escape());
  useEffect(() => {
    if (!panel.current) return;
    lockBodyScroll();
    const leave = enterModal(panel.current, () => closeByKey());
    // Not its first button: stories open by themselves too, and a ring around it would puzzle newcomers.
    panel.current.focus({ preventScroll: true });
    const freePage = holdPageStill(panel.current);
    return () => {
      // Nothing inert could take the focus back.
      freePage();
      leave();
      unlockBodyScroll();
    };
  }, [panel]);

  const answerKey = useEffectEvent((event: KeyboardEvent) => {
    // A sheet over the stories has its own keys.
    const modal = document.activeElement?.closest('[aria-modal="true"]');
    if ((modal && modal !== panel.current) || !Object.hasOwn(keys, event.key)) return;
    event.preventDefault();
    // The panel's place among the others decides about Escape.
    if (event.key !== "Escape") keys[event.key as keyof typeof keys]();
  });
  useEffect(() => {
    const listener = (event: KeyboardEvent) => answerKey(event);
    window.addEventListener("keydown", listener);
    return () => window.removeEventListener("keydown", listener);
  }, []);

  usePullDown(panel, onPulledAway);

  return { isNext };
}

/** Nothing else can be reached until the returned function is called. */
function holdPageStill(panel: HTMLElement): () => void {
  const others = [...document.body.children].filter(
    (element): element is HTMLElement =>
      element instanceof HTMLElement && !element.contains(panel) && !element.inert,
  );
  for (const element of others) element.inert = true;
  return () => {
    for (const element of others) element.inert = false;
  };
}
