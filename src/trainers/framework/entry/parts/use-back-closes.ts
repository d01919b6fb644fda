import { useEffect, useEffectEvent } from "react";
import { pushOverlayCloser } from "../../../../ui/state/overlay-stack";

/** Back closes what is open before it leaves the screen, however often the owner declines. */
export function useBackCloses(onClose: () => void): void {
  const close = useEffectEvent(onClose);

  useEffect(() => {
    let forget = () => {};
    function push() {
      forget = pushOverlayCloser(() => {
        push();
        close();
      });
    }
    push();
    return () => forget();
  }, []);
}
