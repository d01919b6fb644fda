import { runsInNativeShell } from "../../core/host/kind";
import { hasDataOwner } from "../../core/session/data-owner";
import { lateScreen } from "../../ui/lazy/late-screen";
import { loadFonts } from "../../ui/load-fonts";
import { loadArrival, plugInMemberApp } from "./arrival-code";
import { NativeEntry, WebSiteSignIn } from "./entrance-screens";
import { mayBeSignedIn } from "./may-be-signed-in";

export const MemberApp = lateScreen(() => import("../MemberApp"), "MemberApp");

const FIRST_SCREENS = {
  home: () => import("../../home/HomePremium"),
  welcome: () => import("../../onboarding/host/FirstRunV9Host"),
};
plugInMemberApp((first) => Promise.all([MemberApp.preload(), first && FIRST_SCREENS[first]()]));

/** While the sign-in is under way, the network has time for what most people see next. */
export function fetchFirstScreens(): void {
  if (runsInNativeShell()) void NativeEntry.preload();
  if (!mayBeSignedIn()) {
    void WebSiteSignIn.preload();
    return;
  }
  // On a device that nobody has used, only the sign-in tells whether home is next or the welcome.
  loadArrival(hasDataOwner() ? "home" : undefined).catch(() => {});
  if (hasDataOwner()) loadFonts();
}
