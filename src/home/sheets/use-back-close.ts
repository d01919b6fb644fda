import { useEffect, useEffectEvent } from "react";
import { pushBackHandler } from "../../core/bridge/back-handlers";

/** Going back only puts a sheet away; its own ways to close it mean more. */
export function useBackClose(isOpen: boolean, close: () => void): void {
  const closeNow = useEffectEvent(() => close());
  // After the sheet's own handler, so that this one is asked first.
  useEffect(() => (isOpen ? pushBackHandler(() => closeNow()) : undefined), [isOpen]);
}
