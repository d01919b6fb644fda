import { useHasModal } from "../../ui/sheet/modal-focus";
import { useFields } from "../root/fields";
import type { Root } from "../root/root";
import { hasOpenSheet } from "../root/sheet-state";

/** Nothing lies over the screen: what the app would like to ask may be asked now. */
export function useIsUncovered(root: Root): boolean {
  const hasSheet = hasOpenSheet(useFields(root.sheets));
  return !useHasModal() && !hasSheet;
}
