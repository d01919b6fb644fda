/*
 * Brings in the profile's home shortcut row through a dynamic import.
 */
import { lateScreen } from "../../ui/lazy/late-screen";

export const HomeShortcutSlot = lateScreen(
  () => import("../shortcut/HomeShortcutProfileRow"),
  "HomeShortcutProfileRow",
);
