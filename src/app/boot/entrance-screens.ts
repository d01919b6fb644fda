import { lateScreen } from "../../ui/lazy/late-screen";

/*
 * The late code that the start itself asks for. It stands apart from `lazy-screens`, so that whoever is not
 * signed in is spared the long list of all the others.
 */

export const NativeEntry = lateScreen(
  () => import("../../shell/native/NativeEntry"),
  "NativeEntry",
);
export const WebSiteSignIn = lateScreen(
  () => import("../../shell/web/WebSiteSignIn"),
  "WebSiteSignIn",
);
export const AccountDeletedScreen = lateScreen(
  () => import("../../support/account/AccountDeletedScreen"),
  "AccountDeletedScreen",
);
