/*
 * Offers a guest the sign-in sheet and runs the attempt behind it. GuestSaveSheet supplies the
 * words, GuestSignInSheet works out which ways to offer, and useSignInAttempt turns the outcome of
 * onSignIn into onSaved, an error or another try. A ref shared by signIn and retryApple holds the
 * attempt under way, so that there is one at a time.
 */
import { useEffect, useRef, useState } from "react";
import { isAndroidShell } from "../../core/host/kind";
import { loadNativeShellInfo, nativeGoogleSignInAvailable } from "../../core/host/shell-info";
import { appleStoreRulesApply } from "../../core/outside-links";
import { isFirstRunPolish } from "../../ui/switches/switches";
import { GUEST_SAVE_COPY } from "./guest-save-copy";
import {
  cancelNativeSignIn,
  type GuestSignInOutcome,
  type SignInKind,
  type SignInRequest,
} from "./guest-sign-in";
import { SignInSheet } from "./SignInSheet";

export interface GuestSaveSheetProps {
  open: boolean;
  onSignIn: (request: SignInRequest) => Promise<GuestSignInOutcome>;
  onSaved?: () => void;
  onLater: () => void;
}

/** Asks a guest to sign in, so that the first day is kept. */
export function GuestSaveSheet(props: GuestSaveSheetProps) {
  // Read once at mount, so the toggle doesn't move while the sheet is in use.
  const [isPolished] = useState(isFirstRunPolish);
  return (
    <GuestSignInSheet
      {...props}
      title={GUEST_SAVE_COPY.title}
      lead={appleStoreRulesApply() ? GUEST_SAVE_COPY.leadIphone : GUEST_SAVE_COPY.lead}
      note={GUEST_SAVE_COPY.laterNote}
      reviewToggle={isPolished ? "footer" : "body"}
    />
  );
}

interface GuestSignInSheetProps extends GuestSaveSheetProps {
  title: string;
  lead: string;
  note?: string;
  reviewToggle: "footer" | "body";
}

/** The same under other words. It looks after the attempt itself. */
export function GuestSignInSheet({
  open,
  onSignIn,
  onSaved,
  onLater,
  ...words
}: GuestSignInSheetProps) {
  const { running, error, signIn, retryApple } = useSignInAttempt({ onSignIn, onSaved });
  return (
    <SignInSheet
      {...words}
      open={open}
      ways={{ apple: !isAndroidShell(), google: useGoogleOffer() }}
      running={running}
      error={error && (error === "timeout" ? GUEST_SAVE_COPY.timedOut : GUEST_SAVE_COPY.failed)}
      onSignIn={signIn}
      onAppleRetry={retryApple}
      onLater={onLater}
    />
  );
}

function useSignInAttempt({
  onSignIn,
  onSaved,
}: Pick<GuestSaveSheetProps, "onSignIn" | "onSaved">) {
  const [running, setRunning] = useState<SignInKind | null>(null);
  const [error, setError] = useState<"failed" | "timeout" | null>(null);
  // A ref and not state, because a second press before the next render would still see running as
  // null and start another attempt.
  const attempt = useRef<{ isRetried: boolean }>(null);

  async function signIn(request: SignInRequest): Promise<void> {
    if (attempt.current) return;
    const own = { isRetried: false };
    attempt.current = own;
    setRunning(request.kind);
    setError(null);
    // A rejected promise counts as failed, so the lines below still run and the buttons are
    // released.
    const outcome = await onSignIn(request).catch(() => "failed" as const);
    // Cleared before the outcome is handled, or the signIn call at the end would return at its
    // first line.
    attempt.current = null;
    setRunning(null);

    // A cancelled attempt shows no error. If it was marked by retryApple, the same request starts
    // over; if it ends as saved or failed in spite of the mark, that outcome stands and nothing is
    // repeated.
    if (outcome === "saved") onSaved?.();
    else if (outcome !== "cancelled") setError(outcome);
    else if (own.isRetried) await signIn(request);
  }

  function retryApple() {
    // The mark goes on the attempt itself, so it ends with that attempt and can't restart a later
    // one.
    if (attempt.current) attempt.current.isRetried = true;
    void cancelNativeSignIn();
  }
  return { running, error, signIn, retryApple };
}

function useGoogleOffer(): boolean {
  // Google isn't offered until the shell info has arrived, nor when loading it fails.
  const [isOffered, setOffered] = useState(false);
  useEffect(() => {
    loadNativeShellInfo().then(
      (info) => setOffered(nativeGoogleSignInAvailable(info)),
      () => {},
    );
  }, []);
  return isOffered;
}
