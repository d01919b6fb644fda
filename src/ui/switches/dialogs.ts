import type { ScreenKey } from "../../core/screen-key";
import { useStore } from "../../core/store";
import { createSwitches } from "../../core/switch-store";

const availability = createSwitches("dialogs", "hybrid");

export const setDialogsAvailability = (flags: { dialogs: unknown; hybrid?: unknown }) =>
  availability.set({ hybrid: false, ...flags });
export const readDialogsAvailability = availability.get;
export const useDialogsAvailability = () => useStore(availability);

const openers = new Set<(returnTo: ScreenKey) => void>();

/** For the root, which alone can open a screen. */
export function onDialogsLaunchRequest(open: (returnTo: ScreenKey) => void): () => void {
  openers.add(open);
  return () => void openers.delete(open);
}

/** Opens the talks; closing them leads back to the given screen. False when nothing opens. */
export function openDialogs(returnTo: ScreenKey): boolean {
  if (!availability.get().dialogs || openers.size === 0) return false;
  for (const open of [...openers]) open(returnTo);
  return true;
}

let preload = async () => false;

/** The app says how the talks' code is fetched: the `preload` of their screen's loader. */
export function plugInDialogs(loader: { preload(): Promise<boolean> }): void {
  preload = loader.preload;
}

/** Fetches the code ahead of the screen. False when it didn't come; the next call tries again. */
export const loadDialogsApp = () => preload();
