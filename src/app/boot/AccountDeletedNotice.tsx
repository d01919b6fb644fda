/*
 * Shows the notice and, when it is closed, takes one way out: the registered sign-out handler if
 * there is one, else the site's sign-out, else closing the host.
 */
import { getSignOutHandler } from "../../core/bridge/sign-out";
import { getHost } from "../../core/host/host";
import { hasWebSessionProvider } from "../../core/host/web-session";
import { clearAccountJustDeleted } from "../../core/session/account-deleted";
import { signOutOnSite } from "../../shell/web/web-session";
import { AccountDeletedScreen } from "./entrance-screens";

/** The last thing that somebody sees who has deleted their account. */
export function AccountDeletedNotice() {
  async function close() {
    // Comes before the choice, so the mark is gone whichever way is taken.
    clearAccountJustDeleted();
    const signOut = getSignOutHandler();
    if (signOut) signOut();
    else if (hasWebSessionProvider()) await leaveSite();
    else getHost().close();
  }
  return <AccountDeletedScreen onClose={() => void close()} />;
}

async function leaveSite() {
  try {
    await signOutOnSite(true, () => {});
  } catch {
    // When signing out fails, the person still leaves the notice, for the start page.
    window.location.assign("/");
  }
}
