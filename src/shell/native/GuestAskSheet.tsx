/*
 * Shows the shared sign-in sheet to a guest, with the Gate in charge of the attempt. What is
 * offered, what is running and the error come from GateState, and requests go to the Gate. The
 * sheet is open for as long as it is mounted, so the parent decides when it appears.
 */
import { appleStoreRulesApply } from "../../core/outside-links";
import { cancelNativeSignIn } from "../guest/guest-sign-in";
import { SignInSheet } from "../guest/SignInSheet";
import type { Gate } from "./gate";
import { type GateState, hasTelegramWay } from "./gate-state";
import { SignInLegalWords } from "./SignInLegalWords";
import { GUEST_ASK_COPY } from "./sign-in-copy";

/** A guest has pressed something that needs an account. */
export function GuestAskSheet({ gate, state }: { gate: Gate; state: GateState }) {
  // busyProvider is passed on only while busy is true, because a running way blocks the buttons
  // and keeps the sheet from closing.
  const { busy, busyProvider, appleOffered, googleOffered } = state;
  return (
    <SignInSheet
      open
      title={GUEST_ASK_COPY.title}
      lead={appleStoreRulesApply() ? GUEST_ASK_COPY.leadIphone : GUEST_ASK_COPY.lead}
      note={<SignInLegalWords />}
      reviewToggle="footer"
      ways={{ apple: appleOffered, google: googleOffered, telegram: hasTelegramWay(state) }}
      running={busy ? busyProvider : null}
      error={state.error}
      onSignIn={gate.askSheetSignIn}
      onAppleRetry={() => {
        // Comes before the cancel, so the wish for another try is already known when the attempt
        // ends.
        gate.requestAppleRetry();
        void cancelNativeSignIn();
      }}
      onCancel={() => void cancelNativeSignIn()}
      onLater={gate.closeAsk}
    />
  );
}
