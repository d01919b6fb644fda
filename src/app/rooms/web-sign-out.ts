import { leaveWebSession } from "../../core/session/sign-in";

/** Until the web's own sign-out comes, which also tells the server. */
export async function signOutOnSite(
  _evenOffline: boolean,
  _onFailure: (message: string) => void,
): Promise<void> {
  leaveWebSession();
  window.location.assign("/");
}
