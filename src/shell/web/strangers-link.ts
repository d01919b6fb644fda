import { launchUserId } from "../../core/host/kind";
import { BRIDGE_PARAMS_KEY, isEmbedded } from "../../core/host/plain-browser";
import { hasDataOwner } from "../../core/session/data-owner";
import { sessionStorageOrNull, writeStoredText } from "../../core/storage";
import { refreshWebSession } from "./web-session";

/**
 * Anybody can put their own launch data into a link. Signing in with it would move whoever is signed in on the
 * site into that account, and wipe their texts. So the page starts anew without the link, and without the
 * bridge that has read it. True when it does; fails when the site can't say who is signed in.
 */
export async function leaveStrangersLink(initData: string): Promise<boolean> {
  const { location } = window;
  const isLink = location.search !== "" || location.hash !== "";
  if (!isLink || isEmbedded()) return false;

  const session = await refreshWebSession().catch((error: unknown) => {
    if (hasDataOwner()) throw error;
    // No account has left data on this device.
    return null;
  });
  if (!session || session.user.id === launchUserId(initData)) return false;

  writeStoredText(BRIDGE_PARAMS_KEY, null, sessionStorageOrNull());
  location.replace("/");
  return true;
}
