/*
 * Waits for the code from a sign-in letter and lets the person ask for another letter. The typed
 * code, the tries left and the time of sending live in the shared flow; the view passes input on
 * and draws what comes back. One real input takes the typing, and the cells beside it only mirror
 * its text.
 */
import type { FormEvent } from "react";
import { Button } from "../../../ui/kit/Button";
import { formatCountdown, WEB_SIGN_IN_COPY } from "../copy";
import type { WebEmailAttempt } from "../email";
import { SignInCard } from "./SignInCard";
import { useSignIn } from "./use-sign-in";
import { useTimeLeft } from "./use-time-left";
import "../../../ui/patterns/Field.css";
import "../../../ui/patterns/CodeInput.css";

/**
 * Counted from sentAt. A letter sent at 100,000 can be asked for again from 160,000; at 130,000
 * the button still shows 30 seconds.
 */
const WEB_EMAIL_RESEND_AFTER_MS = 60_000;
/**
 * One cell for each digit. The count must agree with the length the submit button asks for below.
 */
const CELLS = [0, 1, 2, 3, 4, 5];

/** The letter is on its way. Whoever reads it on another device types its code here. */
export function SentView({ letter }: { letter: WebEmailAttempt }) {
  const { flow, code, triesLeft, isBusy, sentAt } = useSignIn();
  // Sending again moves sentAt, which changes the moment and starts the countdown anew. At zero
  // the resend button opens.
  const waitMs = useTimeLeft(sentAt + WEB_EMAIL_RESEND_AFTER_MS);

  function submit(event: FormEvent) {
    event.preventDefault();
    void flow.sendCode();
  }

  // The cell whose place equals code.length is the next to fill: after "12" that is place 2, the
  // third cell, and after six digits none is marked. A triesLeft of null means no wrong code to
  // report, so the checks compare with null and a count of 0 still shows.
  return (
    <SignInCard
      step="sent"
      title={WEB_SIGN_IN_COPY.sentTitle}
      lead={
        <>
          <p>
            {WEB_SIGN_IN_COPY.sentLead}
            <b>{letter.email}</b>
            {WEB_SIGN_IN_COPY.sentLeadEnd}
          </p>
          <p>{WEB_SIGN_IN_COPY.sentSpam}</p>
        </>
      }
      onBack={() => flow.returnToChoice()}
    >
      <form className="sv-web-sign-in__form" noValidate onSubmit={submit}>
        <label className="sv-field">
          <span className="sv-field-label">{WEB_SIGN_IN_COPY.codeLabel}</span>
          <span className="sv-code">
            <input
              inputMode="numeric"
              autoComplete="one-time-code"
              placeholder="000000"
              value={code}
              aria-invalid={triesLeft !== null || undefined}
              onChange={({ target }) => flow.typeCode(target.value)}
            />
            {CELLS.map((place) => (
              <i key={place} className={place === code.length ? "is-next" : undefined}>
                {code[place]}
              </i>
            ))}
          </span>
        </label>
        {triesLeft !== null && (
          <p className="sv-error" role="alert">
            {`${WEB_SIGN_IN_COPY.codeWrong}${triesLeft}.`}
          </p>
        )}
        <Button type="submit" full variant="secondary" disabled={isBusy || code.length < 6}>
          {isBusy ? WEB_SIGN_IN_COPY.signingIn : WEB_SIGN_IN_COPY.codeSubmit}
        </Button>
      </form>
      <Button
        full
        variant="ghost"
        disabled={isBusy || waitMs > 0}
        onClick={() => void flow.sendLetter(letter.email)}
      >
        {waitMs > 0
          ? `${WEB_SIGN_IN_COPY.resendIn}${formatCountdown(waitMs)}`
          : WEB_SIGN_IN_COPY.resend}
      </Button>
      <Button full variant="ghost" onClick={flow.changeAddress}>
        {WEB_SIGN_IN_COPY.otherEmail}
      </Button>
    </SignInCard>
  );
}
