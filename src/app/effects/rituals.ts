import type { Root } from "../root/root";

/** The celebration on the screen was seen. */
export const dismissProgressRitual = (root: Root): void => root.sheets.set({ ritual: null });
