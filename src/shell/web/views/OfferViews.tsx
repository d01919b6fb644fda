/*
 * Draws the steps that deal with joining an email address or a Google account to an account. The
 * offer comes in as a prop and supplies the wording, while the flow from the context carries out
 * the answer. Declining an offer or a match returns to the choice of ways, but declining at the
 * confirm step goes through decideOnLink, since the person is signed in by then.
 */
import { Button } from "../../../ui/kit/Button";
import type { WebLinkOffer } from "../auth";
import { linkOfferTarget, WEB_SIGN_IN_COPY } from "../copy";
import { SignInCard } from "./SignInCard";
import { TelegramButton } from "./TelegramButton";
import { useSignIn } from "./use-sign-in";

/** Nobody is known by this address or Google yet: first to the account, then join the two. */
export function OfferView({ offer }: { offer: WebLinkOffer }) {
  // Without Telegram sign-in only the way back is left, since signInToLink is reached through that
  // button alone.
  const { flow, telegramSignIn } = useSignIn();
  const { notLinkedEmailTitle, notLinkedGoogleTitle, notLinkedLead, notLinkedLeadEnd } =
    WEB_SIGN_IN_COPY;
  return (
    <SignInCard
      step="offer"
      title={offer.provider === "email" ? notLinkedEmailTitle : notLinkedGoogleTitle}
      lead={<p>{notLinkedLead + linkOfferTarget(offer) + notLinkedLeadEnd}</p>}
    >
      {telegramSignIn && <TelegramButton onClick={() => void flow.signInToLink()} />}
      <Button full variant="ghost" onClick={() => flow.returnToChoice()}>
        {WEB_SIGN_IN_COPY.notNow}
      </Button>
    </SignInCard>
  );
}

/** There is an account that fits. */
export function MatchView({ offer }: { offer: WebLinkOffer }) {
  const { flow, isBusy, session } = useSignIn();
  // A session may arrive before the view is replaced. Resting on it as well keeps the button from
  // being pressed again once isBusy has ended. The way back stays enabled.
  const isResting = isBusy || session !== null;
  return (
    <SignInCard
      step="match"
      title={WEB_SIGN_IN_COPY.matchTitle}
      lead={
        <p>{WEB_SIGN_IN_COPY.matchLead + (offer.hint ?? "") + WEB_SIGN_IN_COPY.matchLeadEnd}</p>
      }
    >
      <Button size="lg" full disabled={isResting} onClick={() => void flow.acceptMatch()}>
        {isResting ? WEB_SIGN_IN_COPY.signingIn : WEB_SIGN_IN_COPY.matchAccept}
      </Button>
      <Button full variant="ghost" onClick={() => flow.returnToChoice()}>
        {WEB_SIGN_IN_COPY.matchDecline}
      </Button>
    </SignInCard>
  );
}

/** Signed in by now. Without the offer, which could not be joined, the app is one press away. */
export function ConfirmView({ offer }: { offer: WebLinkOffer | null }) {
  const { flow, isBusy, session } = useSignIn();
  // Holds both answers still while one is being worked on, and after the session is there, so that
  // a yes can't be followed by a no.
  const isResting = isBusy || session !== null;
  const { confirmTitle, confirmLead, confirmButton, signingIn, notNow } = WEB_SIGN_IN_COPY;
  const goOn = WEB_SIGN_IN_COPY.continue;
  // With an offer, the main button calls decideOnLink(true) and the second one
  // decideOnLink(false). With null there is no lead and no second button, and the main button
  // itself passes false: it goes on without joining anything.
  return (
    <SignInCard
      step="confirm"
      title={offer ? `${confirmTitle}${linkOfferTarget(offer)}?` : goOn}
      lead={offer && <p>{confirmLead}</p>}
    >
      <Button
        size="lg"
        full
        disabled={isResting}
        onClick={() => void flow.decideOnLink(offer !== null)}
      >
        {isResting ? signingIn : offer ? confirmButton : goOn}
      </Button>
      {offer && (
        <Button
          full
          variant="ghost"
          disabled={isResting}
          onClick={() => void flow.decideOnLink(false)}
        >
          {notNow}
        </Button>
      )}
    </SignInCard>
  );
}
