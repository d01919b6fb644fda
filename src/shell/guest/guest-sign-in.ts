import { nativeSessionBridge } from "../../core/session/native-bridge";
import { isGuestSession } from "../../core/session/scope";

export type SignInRequest =
  { kind: "apple" | "google" | "telegram" } | { kind: "review"; login: string; password: string };
export type SignInKind = SignInRequest["kind"];

export type GuestSignInOutcome = "saved" | "failed" | "timeout" | "cancelled";

export interface GuestSignInController {
  /** "saved" once the signed-in account has taken over from the guest. */
  signIn(request: SignInRequest): Promise<GuestSignInOutcome>;
  /** Opens the sheet that asks a guest to sign in. */
  askSignIn(): void;
}

let controller: GuestSignInController | null = null;

/** For the phone shell's entrance, which alone can exchange a guest for an account. */
export function registerGuestSignIn(next: GuestSignInController): () => void {
  controller = next;
  return () => {
    if (controller === next) controller = null;
  };
}

export const currentGuestSignIn = () => controller;

/** For a press on what only accounts have: a guest is asked to sign in instead. */
export function forMembers<Arguments extends unknown[]>(act: (...args: Arguments) => void) {
  return (...args: Arguments): void => {
    if (isGuestSession()) controller?.askSignIn();
    else act(...args);
  };
}

export async function cancelNativeSignIn(): Promise<void> {
  try {
    await nativeSessionBridge().cancelSignIn();
  } catch {
    // The sign-in then ends by its own time-out.
  }
}
