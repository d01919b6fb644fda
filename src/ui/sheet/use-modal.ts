import { useEffect, useEffectEvent, useRef } from "react";
import { enterModal } from "./modal-focus";
import { lockBodyScroll, unlockBodyScroll } from "./scroll-lock";

/**
 * For a panel that covers the whole page and is no sheet: it has the keys, and the page stands still.
 * The focus goes to the element that `focusSelector` finds in it, or to the panel itself.
 */
export function useModal(onClose: () => void, focusSelector?: string) {
  const panel = useRef<HTMLElement>(null);
  const close = useEffectEvent(onClose);
  useEffect(() => {
    const element = panel.current;
    if (!element) return undefined;
    const leaveModal = enterModal(element, () => close());
    const start = focusSelector ? element.querySelector<HTMLElement>(focusSelector) : element;
    start?.focus({ preventScroll: true });
    lockBodyScroll();
    return () => {
      unlockBodyScroll();
      leaveModal();
    };
  }, [focusSelector]);
  return panel;
}
