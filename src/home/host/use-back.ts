/*
 * Folds the layers over home into one covered flag, and keeps a single back handler registered for
 * as long as it is set.
 */
import { useEffect, useEffectEvent } from "react";

interface BackOptions {
  tabActive: boolean;
  /** The uppermost first. */
  layers: readonly { isOpen: boolean; close: () => void }[];
  onRegisterBackHandler: (handler: (() => boolean) | null) => void;
  onOverlayActiveChange: (isActive: boolean) => void;
}

/** Tells the root that something lies over home, and lets "back" close it. */
export function useBack({ tabActive, layers, ...root }: BackOptions): void {
  const isCovered = tabActive && layers.some(({ isOpen }) => isOpen);
  // Looks at the layers at the moment of the call, so one that opened over another is closed first
  // without a new registration. True means that a layer was open.
  const closeTop = useEffectEvent(() => {
    const top = layers.find(({ isOpen }) => isOpen);
    top?.close();
    return top !== undefined;
  });
  const tell = useEffectEvent((covered: boolean) => {
    root.onOverlayActiveChange(covered);
    root.onRegisterBackHandler(covered ? () => closeTop() : null);
  });
  useEffect(() => {
    if (!isCovered) return undefined;
    tell(true);
    return () => tell(false);
  }, [isCovered]);
}
