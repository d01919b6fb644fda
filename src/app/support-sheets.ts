/*
 * Drives the sheets through root.sheets; naming a bug screen also closes the support sheet but
 * keeps its kind.
 */
import type { Root } from "./root/root";

export const openBugReport = (root: Root, screen: string): void =>
  root.sheets.set({
    bugScreen: screen,
    supportSheet: { ...root.sheets.get().supportSheet, open: false },
  });

export const openSupportSheet = (root: Root, kind = "support"): void =>
  root.sheets.set({ supportSheet: { open: true, kind } });
