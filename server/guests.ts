import { guestRequestListed } from "../src/core/api/guest-operations";

/**
 * Guests of the phone apps may do a few things before they sign in. Those stand under the apps' own
 * paths; another spelling of a call opens nothing more.
 */
export function isOpenToGuests(method: string, path: string): boolean {
  const ownPath = path.replace(/^\/(v\d)\/(?!native\/)/, "/$1/native/");
  return guestRequestListed("api", method, ownPath) || guestRequestListed("coach", method, path);
}
