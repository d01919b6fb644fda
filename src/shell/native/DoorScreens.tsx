/*
 * Draws the entrance of the phone's app: a welcome that starts a guest, and the list of ways into
 * an account. Both render from GateState and pass presses to the Gate, so the only state kept here
 * is whether the review form is open. Between them busy and signOutPending decide what is blocked,
 * and QuietButton picks its one action by them.
 */
import { useId, useState } from "react";
import { hapticImpact } from "../../core/bridge/haptics";
import { LegalLine } from "../../onboarding/shared/WelcomeStage";
import { Button } from "../../ui/kit/Button";
import { ErrorLine } from "../../ui/kit/ErrorLine";
import type { SignInRequest } from "../guest/guest-sign-in";
import { ReviewForm, ReviewToggle } from "../guest/ReviewForm";
import {
  AppleSignInButton,
  AppleSlowHint,
  GoogleSignInButton,
  TelegramSignInButton,
  useSlowFlag,
} from "../guest/SignInButtons";
import "../guest/SignInSheet.css";
import type { Gate } from "./gate";
import { type GateState, hasTelegramWay, mayBeginAsGuest } from "./gate-state";
import { SignInLegalWords } from "./SignInLegalWords";
import { SignInStage } from "./SignInStage";
import { GUEST_ENTRY_COPY, SIGN_IN_COPY } from "./sign-in-copy";

interface DoorProps {
  gate: Gate;
  state: GateState;
}

/** A new phone begins without an account: speak first, sign in later. */
export function GuestWelcome({ gate, state }: DoorProps) {
  const { busy, signOutPending, error } = state;
  // Gives the tap's haptic itself, which is why the button below is told to give none.
  function speak() {
    hapticImpact("medium");
    void gate.startGuest();
  }
  return (
    <SignInStage
      guestWelcome
      title={GUEST_ENTRY_COPY.welcomeTitle}
      gold={GUEST_ENTRY_COPY.welcomeGold}
      lead={GUEST_ENTRY_COPY.welcomeLead}
    >
      <ErrorLine text={error} />
      <Button
        full
        size="lg"
        icon="mic"
        haptic={false}
        loading={busy}
        disabled={signOutPending}
        onClick={speak}
      >
        {GUEST_ENTRY_COPY.speak}
      </Button>
      <button
        type="button"
        className="sv-link"
        disabled={busy || signOutPending}
        onClick={gate.showWays}
      >
        {GUEST_ENTRY_COPY.signIn}
      </button>
      <LegalLine newsConsentSeparate />
    </SignInStage>
  );
}

/** Everything that leads into an account on this phone. */
export function SignInWays({ gate, state }: DoorProps) {
  const { busy, busyProvider, signOutPending, error } = state;
  const [isReviewOpen, setReviewOpen] = useState(false);
  // A pending sign-out stops the clock even if busyProvider still says apple, so the hint isn't
  // shown then.
  const isAppleSlow = useSlowFlag(busyProvider === "apple" && !signOutPending);
  const formId = useId();
  // Blocks the ways in during an attempt and also until a pending sign-out is through.
  const isClosed = busy || signOutPending;

  // The promise is dropped on purpose: what the screen shows of the attempt comes back through
  // state, as busy, busyProvider and error.
  const signIn = (request: SignInRequest) => void gate.signIn(request);
  // With busy true and busyProvider at google, all three are disabled and Google's alone shows its
  // busy words. With a sign-out pending all three are disabled and none looks busy.
  const buttonOf = (kind: "apple" | "google" | "telegram") => ({
    disabled: isClosed,
    busy: busyProvider === kind && !signOutPending,
    onClick() {
      hapticImpact("medium");
      signIn({ kind });
    },
  });
  // Folds the review form as well, so it isn't left open if this component stays mounted.
  function goBack() {
    setReviewOpen(false);
    gate.showWelcome();
  }

  return (
    <SignInStage review={isReviewOpen}>
      {state.openFailure && (
        <>
          <ErrorLine text={state.openFailure} />
          <Button full size="lg" disabled={isClosed} onClick={gate.retryRestore}>
            {SIGN_IN_COPY.openAgain}
          </Button>
        </>
      )}
      <ErrorLine text={error} />
      {state.appleOffered && <AppleSignInButton {...buttonOf("apple")} />}
      {isAppleSlow && <AppleSlowHint tone="stage" onRetry={() => void gate.retryApple()} />}
      {state.googleOffered && <GoogleSignInButton {...buttonOf("google")} />}
      {hasTelegramWay(state) && <TelegramSignInButton {...buttonOf("telegram")} />}
      <div className="native-entry__links">
        <QuietButton gate={gate} state={state} />
        {mayBeginAsGuest(state) && (
          <button type="button" className="sv-link" onClick={goBack}>
            {GUEST_ENTRY_COPY.back}
          </button>
        )}
      </div>
      <p className="sv-legal-line">
        <SignInLegalWords />
      </p>
      <ReviewToggle
        isOpen={isReviewOpen}
        formId={formId}
        disabled={isClosed}
        onToggle={setReviewOpen}
      />
      {isReviewOpen && (
        <ReviewForm
          id={formId}
          takesFocus
          disabled={isClosed}
          busy={busyProvider === "review"}
          onSignIn={signIn}
        />
      )}
    </SignInStage>
  );
}

/**
 * Offers one action at a time, by the state of the gate: finishing a sign-out, calling off an
 * attempt or restoring.
 */
function QuietButton({ gate, state: { busy, signOutPending, openFailure } }: DoorProps) {
  // After a failed opening SignInWays already shows a button for trying again, so no restore is
  // offered beside it. A running attempt or a pending sign-out still needs this button.
  if (openFailure && !busy && !signOutPending) return null;
  // The sign-out is looked at first. With signOutPending and busy both true the label is
  // signOutAgain and the button is disabled until busy ends; with busy alone it cancels, and with
  // neither it restores.
  const [label, act] = signOutPending
    ? [SIGN_IN_COPY.signOutAgain, gate.signOut]
    : busy
      ? [SIGN_IN_COPY.cancel, gate.cancelSignIn]
      : [SIGN_IN_COPY.restore, gate.restore];
  return (
    <button
      type="button"
      className="sv-link"
      disabled={signOutPending && busy}
      onClick={() => void act()}
    >
      {label}
    </button>
  );
}
