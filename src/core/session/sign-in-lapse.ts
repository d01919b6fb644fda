import { createListeners } from "../util/listeners";
import { currentSession, onGenerationChange } from "./scope";

/*
 * A server in trouble refuses a token, and the one that it has only just renewed as well. A new token is
 * therefore no sign that the sign-in is back: a call that succeeds is. Until then whoever has something to
 * send may try now and then, ever more rarely.
 */

const PAUSES_MS = [15_000, 60_000, 180_000];
/** Whoever may try does so at once. A refusal that comes later than this is a new trouble. */
const CALM_MS = 120_000;
/** No token expires sooner. */
const YOUNG_MS = 60_000;

let isLapsed = false;
/** When a token was refused last that had just been renewed; null once the pause is over. */
let renewedInVainAt: number | null = null;
let refusals = 0;
let triedAt = 0;
/** One part of the servers may take the sign-in that another refuses: their word counts once. */
let hasSeemedBack = false;
let pausing: ReturnType<typeof setTimeout> | undefined;

const listeners = createListeners();

function endPause(): void {
  clearTimeout(pausing);
  pausing = undefined;
  renewedInVainAt = null;
}

function letTry(): void {
  endPause();
  triedAt = Date.now();
  listeners.tell();
}

function beginAnew(): void {
  refusals = 0;
  hasSeemedBack = false;
}

onGenerationChange(() => {
  endPause();
  beginAnew();
  isLapsed = false;
  if (currentSession()) listeners.tell();
});

/** The server takes the session's token no longer; `inVain`: nor the one that it has just renewed. */
export function noteSignInLapsed(inVain = false): void {
  if (!currentSession()) return;
  isLapsed = true;
  if (inVain) renewedInVainAt = Date.now();
  if (pausing !== undefined) return;
  if (Date.now() - triedAt > CALM_MS) beginAnew();
  pausing = setTimeout(letTry, PAUSES_MS[refusals] ?? PAUSES_MS.at(-1));
  refusals += 1;
}

/** A call with the session's token has succeeded. */
export function noteSignInWorks(): void {
  if (!isLapsed) return;
  isLapsed = false;
  if (hasSeemedBack) return;
  hasSeemedBack = true;
  letTry();
}

/** Until a call succeeds again. */
export const isSignInLapsed = () => isLapsed;

/** False: the session's token is new, and the next one would be refused as it was. */
export const mayRenewSignIn = () =>
  renewedInVainAt === null || Math.abs(Date.now() - renewedInVainAt) > YOUNG_MS;

/**
 * Called when somebody has signed in, and when a sign-in that had lapsed is back or may be tried again.
 * What has to be sent listens here: `onSessionChange` also tells of every renewed token.
 */
export const onSignInBack = listeners.add;
