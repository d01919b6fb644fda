import { openScreen } from "./open-screen";
import type { Root } from "./root/root";

/* The ground floor: home. */

export const handleBack = (root: Root): void => openScreen(root, "home");

/** Neither the host nor the header has a way back, so the screen shows its own. */
export const useShowsInlineBack = (): boolean => false;
