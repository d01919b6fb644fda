import { useEffect, useEffectEvent } from "react";
import { pushOverlayCloser } from "./overlay-stack";

/**
 * Back closes this panel before it leaves the screen, in every host and however often the owner
 * declines. A `Sheet` or a dialog answers back by itself.
 */
export function useBackCloses(onClose: () => void, isOpen = true): void {
  const close = useEffectEvent(onClose);

  useEffect(() => {
    if (!isOpen) return;
    let forget = () => {};
    function push() {
      forget = pushOverlayCloser(() => {
        push();
        close();
      });
    }
    push();
    return () => forget();
  }, [isOpen]);
}
