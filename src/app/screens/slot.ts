import { useEffect, useMemo } from "react";
import type { RootSession } from "../root/boot-state";
import { useRoot } from "../root/root";
import type { BackHandler, BackSlot } from "../root/screen-state";

/** What the table hands to the place of every screen; the rest each reads from the root. */
export interface SlotProps {
  session: RootSession;
}

/** Keeps the screen's own step back for the root, until the screen is gone. */
export function useBackSlot(slot: BackSlot): (handler: BackHandler | null) => void {
  const { backHandlers } = useRoot();
  useEffect(() => () => void backHandlers.delete(slot), [backHandlers, slot]);
  return useMemo(
    () => (handler) => {
      if (handler) backHandlers.set(slot, handler);
      else backHandlers.delete(slot);
    },
    [backHandlers, slot],
  );
}
