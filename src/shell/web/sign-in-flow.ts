/*
 * Holds the state of signing in as one record in a store, and offers the actions that move it from
 * step to step. Sessions from the messenger, Google and letters meet in finish, which either hands
 * them to the app or first asks about an armed offer; acceptMatch alone sets its session directly.
 * A refusal that carries a link offer goes to showOffer instead of becoming an alert. No waiting
 * starts by itself: the caller runs waitForTelegram and openLetterLink and calls them off with a
 * signal.
 */
import { createStore } from "../../core/store";
import { WebAuthError, type WebLinkOffer, type WebSession } from "./auth";
import type { WebSignInAlert } from "./copy";
import type { KeptLinkOffer, WebEmailAttempt, WebEmailOutcome, WebEmailService } from "./email";
import type { WebGoogleService } from "./google";
import type { WebTelegramAttempt, WebTelegramEnd, WebTelegramService } from "./telegram";

/* Everything that can happen at the door of the site, without a word of how it looks. */

type WebSignInStep =
  "choose" | "email" | "sent" | "link-ask" | "link" | "offer" | "match" | "confirm";

export interface SignInState {
  step: WebSignInStep;
  alert: WebSignInAlert | null;
  /** Signed in: the app takes over, and nothing can be pressed any more. */
  session: WebSession | null;

  /** Waiting for the bot; this covers whatever step there is. */
  attempt: WebTelegramAttempt | null;
  /**
   * While this is true, startTelegram returns at once, so two presses can't start two attempts.
   */
  isStarting: boolean;

  isGoogleBusy: boolean;
  /**
   * Goes up after each exchange, failed or not, so two failures with the same alert still leave
   * different states.
   */
  googleTries: number;

  letter: WebEmailAttempt | null;
  /**
   * In milliseconds. A new flow sets it to its own start, even when the letter was kept from
   * earlier.
   */
  sentAt: number;
  address: string;
  code: string;
  /**
   * Null until a wrong code brings a number; a new letter makes it null again.
   */
  triesLeft: number | null;
  /** A call about letters, codes or joining is under way. */
  isBusy: boolean;
  /** A letter's link may be followed without asking whose it is. */
  isLinkConfirmed: boolean;
  /** To be typed on another device. */
  shownCode: string | null;

  offer: WebLinkOffer | null;
  /** Already signed in, but asked whether to join the offer first. */
  heldSession: WebSession | null;
}

export interface SignInServices {
  telegram: WebTelegramService;
  google: WebGoogleService;
  email: WebEmailService;
}

export interface SignInWays {
  telegramSignIn: boolean;
  emailSignIn: boolean;
  emailLinkToken: string | null;
}

export type SignInFlow = ReturnType<typeof createSignInFlow>;

const ADDRESS = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;
const CODE_LENGTH = 6;

const TELEGRAM_ALERTS = {
  declined: "declined",
  expired: "expired",
  closed: "closed",
  team_only: "teamOnly",
  cancelled: null,
} as const;

/**
 * Each kind but "session" needs an entry in the table, or this no longer compiles. Null means that
 * the end is shown without an alert.
 */
const telegramOutcomeAlert = ({
  kind,
}: Exclude<WebTelegramEnd, { kind: "session" }>): WebSignInAlert | null => TELEGRAM_ALERTS[kind];

export function createSignInFlow(ways: SignInWays, services: SignInServices) {
  const { telegram, google, email } = services;
  const state = createStore(firstState(ways, services));
  // Merges into the state as it is at the time of the call, so what other actions changed during
  // an await is kept.
  const change = (changes: Partial<SignInState>) => state.set({ ...state.get(), ...changes });

  /** Every way in ends here. Who came to join another way in to their account is asked about that first. */
  function finish(session: WebSession) {
    // Asked from the email service, because the state of a newly created flow has no offer.
    const offer = email.pendingOffer();
    if (offer?.armed) {
      // The session is only held here: `session` stays null, and the app waits, until
      // decideOnLink. The attempt goes too, as it would cover the question.
      change({ attempt: null, offer, heldSession: session, alert: null, step: "confirm" });
      return;
    }
    // An offer that wasn't armed by signInToLink isn't part of this sign-in, and is dropped.
    if (offer) email.keepOffer(null);
    change({ session });
  }

  function returnToChoice(alert: WebSignInAlert | null = null) {
    // An armed offer left behind would bring up the question of joining at the next sign-in.
    email.keepOffer(null);
    change({ step: "choose", offer: null, alert });
  }

  async function startTelegram() {
    if (state.get().isStarting) return;
    change({ isStarting: true, alert: null });
    try {
      change({ attempt: await telegram.start() });
    } catch (error) {
      change({ alert: statusOf(error) === 429 ? "busy" : "failed" });
    } finally {
      change({ isStarting: false });
    }
  }

  /** Ends with the signal, and what comes later is dropped. */
  async function waitForTelegram(attempt: WebTelegramAttempt, signal: AbortSignal) {
    // A rejection becomes null and is shown as "failed"; the ends that the service returns have
    // alerts of their own.
    const outcome = await telegram.wait(attempt, signal).catch(() => null);
    if (signal.aborted) return;
    if (outcome?.kind === "session") finish(outcome.session);
    else change({ attempt: null, alert: outcome ? telegramOutcomeAlert(outcome) : "failed" });
  }

  function cancelTelegram() {
    // Without this, the next flow would take the kept attempt up again through firstState.
    telegram.forget();
    change({ attempt: null, alert: null });
  }

  async function signInWithGoogle(idToken: string, challengeId: string) {
    change({ isGoogleBusy: true, alert: null });
    try {
      finish(await google.exchange(idToken, challengeId));
    } catch (error) {
      // An error with a link isn't a dead end: the Google account can still be joined, so it leads
      // to a step and not to an alert.
      if (error instanceof WebAuthError && error.link) showOffer(error.link);
      else change({ alert: googleAlert(error) });
    }
    change({ isGoogleBusy: false, googleTries: state.get().googleTries + 1 });
  }

  /** One thing at a time; a second press does nothing. */
  async function whileBusy(act: () => Promise<void>) {
    if (state.get().isBusy) return;
    change({ isBusy: true, alert: null });
    await act();
    change({ isBusy: false });
  }

  async function sendLetter(address = state.get().address) {
    const to = address.trim();
    // Looked at before the address, so that a press during another call doesn't put up an alert.
    if (state.get().isBusy) return;
    if (!ADDRESS.test(to)) return change({ alert: "emailInvalid" });
    await whileBusy(async () => {
      try {
        const letter = await email.start(to);
        // A code typed for the previous letter, and its count of tries, mean nothing for this one.
        change({ letter, sentAt: telegram.now(), triesLeft: null, code: "", step: "sent" });
      } catch (error) {
        const alerts: Record<number, WebSignInAlert> = { 400: "emailInvalid", 429: "busy" };
        change({ alert: alerts[statusOf(error)] ?? "emailFailed" });
      }
    });
  }

  async function sendCode() {
    const { letter, code } = state.get();
    if (!letter || code.length !== CODE_LENGTH) return;
    await whileBusy(async () => {
      try {
        takeEmailOutcome(await email.submitCode(letter, code));
      } catch {
        change({ alert: "failed" });
      }
    });
  }

  async function openLetterLink(token: string, signal: AbortSignal) {
    const outcome = await email.open(token).catch(() => null);
    if (signal.aborted) return;
    if (outcome) takeEmailOutcome(outcome);
    else change({ step: "choose", alert: "failed" });
  }

  // Shared by the typed code and the opened link. "wrong" and "not_opened" leave the step and the
  // letter as they are, so the person can go on; the kinds under default end the letter.
  function takeEmailOutcome(outcome: WebEmailOutcome) {
    switch (outcome.kind) {
      case "session":
        return finish(outcome.session);
      case "code":
        return change({ shownCode: outcome.code, step: "link" });
      case "not_linked":
        change({ letter: null });
        return showOffer(outcome.link);
      case "wrong":
        return change({ triesLeft: outcome.triesLeft, code: "" });
      case "not_opened":
        return change({ alert: "codeNotOpened" });
      default:
        return change({ letter: null, step: "choose", alert: EMAIL_ALERTS[outcome.kind] });
    }
  }

  function showOffer(offer: WebLinkOffer) {
    // Only an offer without a match is kept, since it has to last through another sign-in. A match
    // is answered on the spot by acceptMatch.
    if (!offer.match) email.keepOffer(offer);
    change({ offer, alert: null, step: offer.match ? "match" : "offer" });
  }

  /** The offer comes along to the messenger and back. */
  async function signInToLink() {
    const { offer } = state.get();
    // finish looks for `armed`, so it has to be kept before the person leaves for the messenger.
    if (offer) email.keepOffer({ ...offer, armed: true } satisfies KeptLinkOffer);
    await startTelegram();
  }

  async function acceptMatch() {
    const { offer } = state.get();
    if (!offer) return;
    await whileBusy(async () => {
      try {
        change({ session: await email.acceptMatch(offer) });
      } catch (error) {
        const alert = codeOf(error) === "WEB_ACCOUNT_CLOSED" ? "googleClosed" : "linkExpired";
        const isTeamOnly = codeOf(error) === "WEB_APP_TEAM_ONLY";
        change({ offer: null, step: "choose", alert: isTeamOnly ? "teamOnly" : alert });
      }
    });
  }

  /** The last question before the app: whether to join the offer to the account. */
  async function decideOnLink(isWanted: boolean) {
    const { heldSession, offer } = state.get();
    if (!heldSession) return;
    if (!isWanted || !offer) {
      email.keepOffer(null);
      return change({ session: heldSession });
    }
    await whileBusy(async () => {
      const end = await email.link(offer, heldSession.accessToken).catch(() => "failed" as const);
      // On failure the held session and the step stay but the offer goes, so the next call signs
      // in without joining, whatever the answer.
      if (end === "linked") change({ session: heldSession });
      else change({ offer: null, alert: LINK_ALERTS[end] });
    });
  }

  return {
    state,
    returnToChoice,
    startTelegram,
    waitForTelegram,
    cancelTelegram,
    signInWithGoogle,
    openEmail: () => change({ alert: null, step: state.get().letter ? "sent" : "email" }),
    typeAddress: (address: string) => change({ address }),
    // "12 34-567" becomes "123456": first everything but digits goes, then what is beyond six.
    typeCode: (text: string) => change({ code: text.replace(/\D/g, "").slice(0, CODE_LENGTH) }),
    sendLetter,
    sendCode,
    changeAddress() {
      // The kept letter goes as well, or a reload would return to it. The address stays in the
      // state for correcting.
      email.forget();
      change({ letter: null, alert: null, step: "email" });
    },
    openLetterLink,
    confirmLink: () => change({ isLinkConfirmed: true, step: "link" }),
    signInToLink,
    acceptMatch,
    decideOnLink,
  };
}

function firstState(ways: SignInWays, { telegram, email }: SignInServices): SignInState {
  const pending = email.pending();
  const letter = ways.emailSignIn ? pending : null;
  // Taken from the kept attempt itself, so it holds even where signing in by email is off and
  // `letter` is null.
  const isLinkConfirmed = pending !== null;
  const stepWithLink = isLinkConfirmed ? "link" : "link-ask";
  return {
    step: ways.emailLinkToken ? stepWithLink : letter ? "sent" : "choose",
    alert: null,
    session: null,
    attempt: ways.telegramSignIn ? telegram.pending() : null,
    isStarting: false,
    isGoogleBusy: false,
    googleTries: 0,
    letter,
    sentAt: telegram.now(),
    address: letter?.email ?? "",
    code: "",
    triesLeft: null,
    isBusy: false,
    isLinkConfirmed,
    shownCode: null,
    offer: null,
    heldSession: null,
  };
}

const EMAIL_ALERTS = {
  closed: "emailClosed",
  team_only: "teamOnly",
  invalid: "linkInvalid",
} as const;

const LINK_ALERTS = { taken: "linkTaken", expired: "linkExpired", failed: "linkFailed" } as const;

/**
 * Other errors count as 0, which matches no status asked about here, so they get the general
 * alert.
 */
const statusOf = (error: unknown) => (error instanceof WebAuthError ? error.status : 0);
const codeOf = (error: unknown) => (error instanceof WebAuthError ? error.code : undefined);

/**
 * Codes come before statuses: a 409 with WEB_ACCOUNT_CLOSED is "googleClosed", and other 409s are
 * "googleNotLinked".
 */
function googleAlert(error: unknown): WebSignInAlert {
  if (codeOf(error) === "WEB_ACCOUNT_CLOSED") return "googleClosed";
  if (codeOf(error) === "WEB_APP_TEAM_ONLY") return "teamOnly";
  if (statusOf(error) === 409) return "googleNotLinked";
  return statusOf(error) === 429 ? "busy" : "googleFailed";
}
