import { hasDataOwner } from "../core/session/data-owner";
import { loadFonts } from "../ui/load-fonts";
import { loadArrival, plugInMemberApp } from "./boot/arrival-code";
import { mayBeSignedIn } from "./boot/may-be-signed-in";
import { WebSiteSignIn } from "./entrance-screens";
import { lateScreen } from "./late-screen";

export const MemberApp = lateScreen(() => import("./MemberApp"), "MemberApp");
plugInMemberApp(MemberApp.preload);

/** While the sign-in is under way, the network has time for what most people see next. */
export function fetchFirstScreens(): void {
  if (!mayBeSignedIn()) {
    void WebSiteSignIn.preload();
    return;
  }
  loadArrival().catch(() => {});
  if (hasDataOwner()) loadFonts();
}
