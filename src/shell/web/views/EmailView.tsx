/*
 * Asks for the address a sign-in letter should go to. The text lives in the shared flow, not in
 * the view: each keystroke goes out through typeAddress and returns as address from the context.
 * Submitting calls sendLetter without an argument, so the flow works with what was typed last.
 */
import type { FormEvent } from "react";
import { Button } from "../../../ui/kit/Button";
import { WEB_SIGN_IN_COPY } from "../copy";
import { LegalLine } from "./LegalLine";
import { SignInCard } from "./SignInCard";
import { useSignIn } from "./use-sign-in";
import "../../../ui/patterns/Field.css";

export function EmailView() {
  const { flow, address, alert, isBusy } = useSignIn();

  function send(event: FormEvent) {
    // Without this the browser would submit the form itself and load a new page, losing the
    // sign-in under way.
    event.preventDefault();
    void flow.sendLetter();
  }

  // With noValidate the browser doesn't hold back a malformed address, so submitting still reaches
  // the flow. The emailInvalid alert then marks the field; otherwise undefined leaves the
  // attribute out.
  return (
    <SignInCard
      step="email"
      title={WEB_SIGN_IN_COPY.emailTitle}
      lead={<p>{WEB_SIGN_IN_COPY.emailLead}</p>}
      onBack={() => flow.returnToChoice()}
    >
      <form className="sv-web-sign-in__form" noValidate onSubmit={send}>
        <label className="sv-field">
          <span className="sv-field-label">{WEB_SIGN_IN_COPY.emailLabel}</span>
          <input
            className="sv-input"
            type="email"
            inputMode="email"
            autoComplete="email"
            autoCapitalize="none"
            spellCheck={false}
            placeholder={WEB_SIGN_IN_COPY.emailPlaceholder}
            maxLength={254}
            value={address}
            aria-invalid={alert === "emailInvalid" || undefined}
            onChange={({ target }) => flow.typeAddress(target.value)}
          />
        </label>
        <Button type="submit" size="lg" full disabled={isBusy}>
          {isBusy ? WEB_SIGN_IN_COPY.emailSending : WEB_SIGN_IN_COPY.emailSend}
        </Button>
      </form>
      <LegalLine />
    </SignInCard>
  );
}
