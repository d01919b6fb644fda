import { forMembers } from "../../shell/guest/guest-sign-in";
import type { SupportKind } from "../../support/tickets/SupportSheet";
import { openSupportRoute } from "../navigation/navigation";
import type { Root } from "../root/root";

/** `screen`: where the person was, in the team's words. */
export const openBugReport = (root: Root, screen: string): void =>
  root.sheets.set({
    bugScreen: screen,
    supportSheet: { ...root.sheets.get().supportSheet, open: false },
  });

/** The short form; where support is a screen of its own, it opens that. */
export function openSupportSheet(root: Root, kind: SupportKind = "support"): void {
  const openForm = forMembers(() => root.sheets.set({ supportSheet: { open: true, kind } }));
  if (!root.data.get().flags.support_chat) openForm();
  else if (kind === "support") openSupportRoute(root, { view: "home" });
  else openSupportRoute(root, { view: "new", kind });
}
