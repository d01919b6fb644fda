import { type RefObject, useEffect, useEffectEvent } from "react";
import { loadGestures } from "./motion-v3";

/** A finger can pull the panel off the screen. Where the gestures don't come, it closes in its other ways. */
export function usePullDown(
  panel: RefObject<HTMLElement | null>,
  onPulledDown: () => void,
  isEnabled = true,
) {
  const pulledDown = useEffectEvent(onPulledDown);
  useEffect(() => {
    if (!isEnabled) return;
    let detach = () => {};
    let isOpen = true;
    loadGestures().then(
      ({ attachSheetDrag }) => {
        if (isOpen && panel.current) detach = attachSheetDrag(panel.current, () => pulledDown());
      },
      () => {},
    );
    return () => {
      isOpen = false;
      detach();
    };
  }, [panel, isEnabled]);
}
