import { nativeSessionBridge } from "../../core/session/native-bridge";

export type SignInRequest =
  { kind: "apple" } | { kind: "google" } | { kind: "review"; login: string; password: string };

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

const promptHolds = new Set<object>();

/** The first run asks by itself, in its own time: until the release nobody else prompts the guest. */
export function holdGuestSignInPrompt(): () => void {
  const hold = {};
  promptHolds.add(hold);
  return () => void promptHolds.delete(hold);
}

export const isGuestPromptHeld = () => promptHolds.size > 0;

export async function cancelNativeSignIn(): Promise<void> {
  try {
    await nativeSessionBridge().cancelSignIn();
  } catch {
    // The sign-in then ends by its own time-out.
  }
}
