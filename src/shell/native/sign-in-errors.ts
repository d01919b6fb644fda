import { isAndroidShell } from "../../core/host/kind";
import { errorCodeOf } from "../../core/util/error-fields";
import type { SignInKind } from "../guest/guest-sign-in";
import { GUEST_ENTRY_COPY, SIGN_IN_COPY, TELEGRAM_SIGN_IN_COPY } from "./sign-in-copy";

export type SignInStep = "native" | "bootstrap";

export interface FailedSignIn {
  code: string;
  /** None for a restored session and for a guest's start. */
  provider?: SignInKind;
  isGuestStart?: boolean;
  step: SignInStep;
}

interface Offers {
  appleOffered: boolean;
  googleOffered: boolean;
  guestFirstRun: boolean | null;
}

/** The shell's failures have a code; those of the app may have no more than a message. */
export function signInErrorCode(error: unknown): string {
  const code = errorCodeOf(error);
  if (typeof code === "string" && code) return code;
  return error instanceof Error ? error.message : String(error);
}

/** The account behind the session is out: a new sign-in has to come first. */
export const isSessionRefused = (code: unknown) =>
  code === "AUTHENTICATION_REQUIRED" || code === "SESSION_RETIRED";

/** The phone knows who was here, or has just signed in, and only the server or the line has failed. */
export const mayOpenLater = ({ code, provider, isGuestStart, step }: FailedSignIn) =>
  (!provider || step === "bootstrap") &&
  !isGuestStart &&
  !isSessionRefused(code) &&
  !["CANCELLED", "UNCONFIGURED"].includes(code);

/** What a person is told; null when they have left the sign-in themselves. */
export function signInErrorText(failed: FailedSignIn, offers: Offers): string | null {
  const { code, provider, step } = failed;
  const isOpenable = mayOpenLater(failed);
  if (isOpenable && code !== "TIMEOUT") return SIGN_IN_COPY.notOpened;
  if (provider === "telegram" && !isOpenable) return telegramErrorText(code);
  if (code === "CANCELLED") return null;
  if (failed.isGuestStart) return guestStartText(offers);
  if (code === "PROVIDER_UNAVAILABLE" && provider === "google") {
    return offers.guestFirstRun
      ? `${SIGN_IN_COPY.googleMissing} ${SIGN_IN_COPY.tryAsGuest}`
      : SIGN_IN_COPY.googleMissing;
  }
  if (code === "UNCONFIGURED") return SIGN_IN_COPY.unconfigured;
  if (code === "TIMEOUT") {
    return step === "bootstrap" ? SIGN_IN_COPY.bootstrapSlow : SIGN_IN_COPY.timedOut;
  }
  if (provider) return wayFailedText(provider);
  return restoreRefusedText(offers);
}

export const wayFailedText = (provider: SignInKind) =>
  provider === "google" ? SIGN_IN_COPY.googleFailed : SIGN_IN_COPY.failed;

function guestStartText({ appleOffered, googleOffered }: Offers): string {
  if (appleOffered) return GUEST_ENTRY_COPY.startFailed;
  return googleOffered ? GUEST_ENTRY_COPY.startFailedGoogle : GUEST_ENTRY_COPY.startFailedLater;
}

/** Names no way: another one than theirs would open an empty account. */
const restoreRefusedText = ({ appleOffered, googleOffered }: Offers) =>
  appleOffered || googleOffered ? SIGN_IN_COPY.restoreRefused : SIGN_IN_COPY.restoreLater;

function telegramErrorText(code: string): string | null {
  if (code === "CANCELLED") return null;
  if (code === "EXPIRED") return TELEGRAM_SIGN_IN_COPY.expired;
  if (code !== "ACCOUNT_CLOSED") return TELEGRAM_SIGN_IN_COPY.failed;
  return isAndroidShell() ? TELEGRAM_SIGN_IN_COPY.closedAndroid : TELEGRAM_SIGN_IN_COPY.closed;
}
