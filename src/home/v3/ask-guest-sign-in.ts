import { notifyApiErrorCode } from "../../core/util/api-error-code";

/**
 * Has the phone shell ask a guest to sign in, as when the server refuses a call. It does so only
 * shortly after a tap, and the tap that has led here isn't over yet.
 */
export function askGuestSignIn(): void {
  document.dispatchEvent(new Event("pointerup"));
  notifyApiErrorCode("GUEST_SIGN_IN_REQUIRED");
}
