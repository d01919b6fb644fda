import { createListeners } from "../util/listeners";
import {
  type Account,
  dropOnlyCopies,
  keepDataOfOneOwner,
  SIGN_IN_EXPIRED_REASONS,
  scopedKey,
} from "./data-owner";

/**
 * Who is signed in on this page. That can change during any `await`, so work for an account takes
 * its session first and checks it after every wait; `holdSession` next door makes that one word.
 */
export interface SessionRecord extends Account {
  accessToken: string;
  /** Seconds, as the sign-in answer gave them. */
  expiresIn: number;
  guest?: true;
  /** The same for all tokens of one account, until it leaves. */
  epoch: number;
}

/** Ends work whose account is no longer signed in. Nobody is shown it, and nothing retries it. */
export class StaleSessionError extends Error {
  override name = "StaleSessionError";

  constructor(readonly site = "other") {
    super("SESSION_RETIRED");
  }
}

export const staleSessionSite = (error: unknown) =>
  error instanceof StaleSessionError ? error.site : null;

let current: SessionRecord | null = null;
let generation = 0;
let firstGeneration: number | undefined;
let retired = false;
let clearReason = "other";

/** Every token of this page. Work begun with an old one still finds out whose it was. */
const sessionsByToken = new Map<string, SessionRecord>();
const listeners = createListeners();

export const currentSession = () => current;
export const isGuestSession = (session = current) => session?.guest === true;

/** Moves whenever the account behind the page changes or leaves; a renewed token leaves it alone. */
export const sessionGeneration = () => generation;

/** For sign-ins themselves, which have no session yet: an older one must not overwrite a newer. */
export function assertSessionGeneration(earlier: number): void {
  if (generation !== earlier) throw new StaleSessionError("generation");
}

/** Called after every change of the session, a renewed token included; what sends takes `onSignInBack`. */
export const onSessionChange = (listener: () => void) => listeners.add(listener);

/** Called when the account behind the page changes, also from nobody to the first one. */
export function onGenerationChange(listener: () => void): () => void {
  let seen = generation;
  return onSessionChange(() => {
    if (generation === seen) return;
    seen = generation;
    listener();
  });
}

/** True as long as nobody who signed in on this page has left it. */
export const isFirstAccountOfPage = () =>
  firstGeneration === undefined || firstGeneration === generation;

export function setCurrentSession(
  signIn: Account & { accessToken: string; expiresIn: number; guest?: boolean },
): SessionRecord {
  const { provider, accountId, accessToken, expiresIn, guest } = signIn;
  const isSameAccount = current?.provider === provider && current.accountId === accountId;
  if (!isSameAccount) generation += 1;

  const session: SessionRecord = {
    provider,
    accountId,
    accessToken,
    expiresIn,
    ...(guest && { guest }),
    epoch: generation,
  };
  retired = false;
  firstGeneration ??= generation;
  sessionsByToken.set(accessToken, session);
  current = session;

  if (!isSameAccount) keepDataOfOneOwner(session);
  listeners.tell();
  return session;
}

/** The person has left by their own press, and was asked about what would go. */
export const SIGNED_OUT_REASON = "signout";

/**
 * `isRetired` marks a sign-in that was called off in the phone shell. The reason ends up in the
 * errors of work that was still under way, and decides whether the person's data stays.
 */
export function clearCurrentSession(isRetired = false, reason = "other"): void {
  retired = isRetired;
  clearReason = reason;
  const leaver = reason === SIGNED_OUT_REASON ? current : null;
  current = null;
  generation += 1;

  const hasOnlyExpired = (SIGN_IN_EXPIRED_REASONS as readonly string[]).includes(reason);
  if (!isRetired && !hasOnlyExpired) keepDataOfOneOwner(null);
  if (leaver) dropOnlyCopies(leaver);
  listeners.tell();
}

export const isSessionRetired = () => retired;

/** Why the last session ended. */
export const sessionEndReason = () => clearReason;

/** The session that a token belongs to. Throws when that session is over. */
export function resolveSession(token?: string | null): SessionRecord | null {
  if (!token) return current;
  const session = sessionsByToken.get(token);
  if (!session && current) throw new StaleSessionError("token");
  assertSessionScope(session);
  return session ?? null;
}

export function assertSessionScope(session: SessionRecord | null | undefined): void {
  if (!session) return;
  if (!current) throw new StaleSessionError(`scope.cleared.${clearReason}`);
  if (session.epoch !== current.epoch) throw new StaleSessionError("scope.epoch");
  if (session.accountId !== current.accountId || session.provider !== current.provider) {
    throw new StaleSessionError("scope.account");
  }
}

export const isOutdatedToken = (token: string | null | undefined) =>
  Boolean(token && current && current.accessToken !== token);

/** The newest token of the session that the given one belongs to. */
export const currentTokenFor = (token?: string | null) =>
  resolveSession(token) ? (current?.accessToken ?? null) : (token ?? null);

/** Where something of one account is stored. */
export const accountScopedKey = (key: string, account: Account | null = current) =>
  account ? scopedKey(key, account) : key;
