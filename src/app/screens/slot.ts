import { useCallback, useEffect, useRef } from "react";
import type { RootSession } from "../root/boot-state";
import { useRoot } from "../root/root";
import type { BackHandler, BackSlot } from "../root/screen-state";

/** What the table hands to the place of every screen; the rest each reads from the root. */
export interface SlotProps {
  session: RootSession;
}

/**
 * Keeps the screen's own step back for the root, until the screen is gone. Screens that share a slot
 * follow each other, and the old one leaves only after the new one has come.
 */
export function useBackSlot(slot: BackSlot): (handler: BackHandler | null) => void {
  const { backHandlers } = useRoot();
  const own = useRef<BackHandler | null>(null);

  const register = useCallback(
    (handler: BackHandler | null) => {
      if (handler) backHandlers.set(slot, handler);
      else if (backHandlers.get(slot) === own.current) backHandlers.delete(slot);
      own.current = handler;
    },
    [backHandlers, slot],
  );
  useEffect(() => () => register(null), [register]);
  return register;
}
