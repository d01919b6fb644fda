/*
 * Tracks which overlay is open over home and hands the caller a function that closes the topmost
 * one. Home's own three share one state, so opening one replaces another. Leaving the tab closes
 * every entry.
 */
import { useEffect, useEffectEvent, useState } from "react";
import type { HomeOverlayEntry } from "../home-model";

type OwnOverlay = "story" | "month" | "social";

interface Overlays {
  tabActive: boolean;
  /** The overlays of the home layout. */
  others: readonly HomeOverlayEntry[];
  pin: HomeOverlayEntry;
  onChange: (close: (() => void) | null) => void;
}

/** What lies over home, for "back"; nothing of it stays when the tab is left. */
export function useOverlays({ tabActive, others, pin, onChange }: Overlays) {
  const [own, setOwn] = useState<OwnOverlay | null>(null);
  // Closing clears only its own key. If month has already replaced story, a late
  // setStoryOpen(false) leaves month open.
  const setOpen = (key: OwnOverlay) => (open: boolean) =>
    setOwn((current) => (open ? key : current === key ? null : current));

  const entries: HomeOverlayEntry[] = [
    { key: own ?? "", open: own !== null, close: () => setOwn(null) },
    ...others,
    pin,
  ];
  // The order of the list is the priority: home's own overlay, then the others, then the pin.
  const top = entries.find(({ open }) => open);
  const topKey = top?.key;

  const closeTop = useEffectEvent(() => top?.close());
  const tell = useEffectEvent(onChange);
  // It depends on the key because the entries are new objects on each render. When the key
  // changes, null is told first and then the new closer.
  useEffect(() => {
    if (topKey === undefined) return undefined;
    tell(() => closeTop());
    return () => tell(null);
  }, [topKey]);

  const closeAll = useEffectEvent(() => {
    for (const { close } of entries) close();
  });
  useEffect(() => {
    if (!tabActive) closeAll();
  }, [tabActive]);

  return {
    storyOpen: own === "story",
    setStoryOpen: setOpen("story"),
    monthOpen: own === "month",
    setMonthOpen: setOpen("month"),
    socialOpen: own === "social",
    setSocialOpen: setOpen("social"),
  };
}
