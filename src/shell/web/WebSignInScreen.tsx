/*
 * Shows the site's sign-in and reports the session once there is one. The state lives in a flow
 * made at the first render; the screen reads it from a store, picks the view that fits, and gives
 * state, flow and the available ways to the views through a context. Views act on the flow, and a
 * change of its state starts the next task here: waiting for Telegram, opening the letter's link
 * or handing over the session. While the view of a sent letter is shown, it also listens for a
 * sign-in in another tab.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { useStore } from "../../core/store";
import { resolveArtFallback } from "../../ui/art-fallback";
import type { WebSession } from "./auth";
import { WEB_SIGN_IN_COPY } from "./copy";
import { EMAIL_SIGNED_IN_KEY, emailService, type WebEmailService } from "./email";
import { googleService, type WebGoogleService } from "./google";
import { createSignInFlow, type SignInState } from "./sign-in-flow";
import { telegramService, type WebTelegramService } from "./telegram";
import { ChooseView } from "./views/ChooseView";
import { EmailView } from "./views/EmailView";
import { LinkAskView, LinkView } from "./views/LinkViews";
import { ConfirmView, MatchView, OfferView } from "./views/OfferViews";
import { SentView } from "./views/SentView";
import { SignInContext } from "./views/use-sign-in";
import { WaitView } from "./views/WaitView";
import { Wordmark } from "./views/Wordmark";
import "./WebSignInScreen.css";

/** All ways into the site. What it is given at first holds for as long as it stands there. */
export function WebSignInScreen({
  open = (url) => window.location.assign(url),
  telegramSignIn = false,
  googleClientId = null,
  emailSignIn = false,
  emailLinkToken = null,
  onSignedIn,
  onSignedInElsewhere = () => window.location.reload(),
  dependencies: { google = googleService, email = emailService, ...telegram } = telegramService,
}: WebSignInScreenProps) {
  // The initializer runs for the first render only, so later changes of these options or of the
  // services don't reach the flow.
  const [flow] = useState(() =>
    createSignInFlow({ telegramSignIn, emailSignIn, emailLinkToken }, { telegram, google, email }),
  );
  const state = useStore(flow.state);
  const { attempt, session, step, isLinkConfirmed } = state;

  // A new attempt aborts the signal of the former wait, and so does cancelling, when the attempt
  // becomes null.
  useTask(attempt, flow.waitForTelegram);
  // The token is held back until the link is confirmed, so merely showing the page doesn't use it.
  useTask(isLinkConfirmed ? emailLinkToken : null, flow.openLetterLink);
  useTask(session, (signedIn) => onSignedIn?.(signedIn));
  useSignInElsewhere(step === "sent", onSignedInElsewhere);

  const ways = { telegramSignIn, emailSignIn, googleClientId, google };
  return (
    <SignInContext value={{ ...state, ...ways, flow, open, now: telegram.now }}>
      <div className="sv-web-sign-in">
        <SidePanel isWaiting={attempt !== null} />
        <CurrentView {...state} />
      </div>
    </SignInContext>
  );
}

export interface WebSignInScreenProps {
  /** Opens a link in place of the page. */
  open?: (url: string) => void;
  telegramSignIn?: boolean;
  googleClientId?: string | null;
  emailSignIn?: boolean;
  /** From the link of a sign-in letter. */
  emailLinkToken?: string | null;
  onSignedIn?: (session: WebSession) => void;
  /** Another tab has signed in by the letter. */
  onSignedInElsewhere?: () => void;
  /**
   * A set without `google` or `email` falls back to the real services for these; all other members
   * are passed on as the Telegram service.
   */
  dependencies?: WebTelegramService & { google?: WebGoogleService; email?: WebEmailService };
}

/**
 * Does something once for each subject, and tells it when the subject is gone. In development React
 * mounts twice at once, which a code that works once would not survive.
 */
function useTask<Subject>(
  subject: Subject | null,
  run: (subject: Subject, signal: AbortSignal) => unknown,
) {
  // Runs the newest `run`, while only a change of subject starts a new task. Inline functions may
  // therefore be passed in each render.
  const start = useEffectEvent(run);
  useEffect(() => {
    if (subject === null) return;
    const task = new AbortController();
    // The start waits for a microtask. In the double mount, the first cleanup has aborted its
    // signal by then, so only the second mount runs the task.
    queueMicrotask(() => {
      if (!task.signal.aborted) start(subject, task.signal);
    });
    return () => task.abort();
  }, [subject]);
}

function useSignInElsewhere(isAwaited: boolean, onSignedIn: () => void) {
  const goOn = useEffectEvent(onSignedIn);
  useEffect(() => {
    if (!isAwaited) return;
    const follow = ({ key, newValue }: StorageEvent) => {
      // The storage event reaches only tabs other than the one that wrote. Removing the key gives
      // a null newValue and is ignored.
      if (key === EMAIL_SIGNED_IN_KEY && newValue !== null) goOn();
    };
    window.addEventListener("storage", follow);
    return () => window.removeEventListener("storage", follow);
  }, [isAwaited]);
}

/**
 * The order decides when several conditions hold. A held session to confirm comes before a running
 * attempt, and an attempt before every other step. A step whose data is missing, such as "sent"
 * without a letter, ends at the first choice.
 */
function CurrentView({ step, heldSession, attempt, offer, letter }: SignInState) {
  if (step === "confirm" && heldSession) return <ConfirmView offer={offer} />;
  if (attempt) return <WaitView attempt={attempt} />;
  if (step === "link-ask") return <LinkAskView />;
  if (step === "link") return <LinkView />;
  if (step === "offer" && offer) return <OfferView offer={offer} />;
  if (step === "match" && offer) return <MatchView offer={offer} />;
  if (step === "email") return <EmailView />;
  if (step === "sent" && letter) return <SentView letter={letter} />;
  return <ChooseView />;
}

/** What there is to look forward to, beside the card on wide screens. */
function SidePanel({ isWaiting }: { isWaiting: boolean }) {
  const { waitSideTitle, waitSideText, sideTitle, sideText } = WEB_SIGN_IN_COPY;
  const [title, text] = isWaiting ? [waitSideTitle, waitSideText] : [sideTitle, sideText];
  // Splits off the last two words for emphasis: "Speak up in a minute" gives "Speak up in" and "a
  // minute". A title needs at least three words, as a shorter one doesn't match and both parts
  // stay empty.
  const [, beginning, lastWords] = /^(.*) (\S+ \S+)$/.exec(title) ?? [];
  return (
    <aside className="sv-web-sign-in__side">
      <Wordmark />
      <h2>
        {beginning} <em>{lastWords}</em>
      </h2>
      <p>{text}</p>
      <div className="sv-web-sign-in__picture">
        <img
          loading="lazy"
          src={resolveArtFallback("/web-sign-in/impromptu-minute.webp")}
          alt="Экспромт за минуту"
        />
      </div>
    </aside>
  );
}
