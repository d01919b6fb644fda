import { asRecord } from "../../api/readers";
import { localStorageOrNull, sessionStorageOrNull, writeStoredJson } from "../../core/storage";
import {
  createWebVerifier,
  errorCode,
  invalidResponse,
  readWebSession,
  WebAuthError,
  type WebLinkOffer,
  type WebSession,
  webAuthErrorOf,
  webAuthPost,
  webVerifierChallenge,
} from "./auth";
import { createKeptRecord } from "./kept-record";

/*
 * Signing in by a letter. Its link signs in the browser that asked for it; opened anywhere else, it shows
 * a code to be typed there. Also here: joining a new way of signing in to somebody's account.
 */

export interface WebEmailAttempt {
  attemptId: string;
  verifier: string;
  email: string;
  expiresAt: number;
}

export type WebEmailOutcome =
  | { kind: "session"; session: WebSession }
  /** To be typed on the page that asked for the letter. */
  | { kind: "code"; code: string }
  | { kind: "not_linked"; link: WebLinkOffer }
  | { kind: "wrong"; triesLeft: number }
  /** "not_opened": a code came before the letter's link was opened. */
  | { kind: "not_opened" | "closed" | "team_only" | "invalid" };

/** Armed: the person went to sign in another way, in order to join this one to their account. */
export type KeptLinkOffer = WebLinkOffer & { armed?: true };

/** Other tabs watch it change. */
export const EMAIL_SIGNED_IN_KEY = "sanvel.web.emailSignedIn";

const attempts = createKeptRecord<WebEmailAttempt>("sanvel.web.emailSignIn", localStorageOrNull, [
  "attemptId",
  "verifier",
  "email",
]);
const offers = createKeptRecord<KeptLinkOffer>("sanvel.web.pendingLink", sessionStorageOrNull, [
  "ticketId",
]);

export const pendingWebEmailSignIn = attempts.read;
const forgetWebEmailSignIn = () => attempts.write(null);
export const pendingWebLinkOffer = offers.read;
export const keepWebLinkOffer = offers.write;

export async function startWebEmailSignIn(email: string): Promise<WebEmailAttempt> {
  const now = Date.now();
  const verifier = createWebVerifier();
  const codeChallenge = await webVerifierChallenge(verifier);
  const answer = await webAuthPost("/v1/web/auth/email/start", { email, codeChallenge });
  if (!answer.ok) throw await webAuthErrorOf(answer);

  const { attemptId, expiresIn } = asRecord(await answer.json());
  if (typeof attemptId !== "string" || typeof expiresIn !== "number") throw invalidResponse();
  const expiresAt = now + expiresIn * 1000;
  const attempt = { attemptId, verifier, email: email.trim(), expiresAt };
  attempts.write(attempt);
  return attempt;
}

/** `token` is what the letter's link carries. */
export async function openWebEmailLink(token: string): Promise<WebEmailOutcome> {
  const verifier = pendingWebEmailSignIn()?.verifier;
  return readWebEmailOutcome(
    await webAuthPost("/v1/web/auth/email/open", { token, ...(verifier && { verifier }) }),
  );
}

export async function submitWebEmailCode(
  { attemptId, verifier }: WebEmailAttempt,
  code: string,
): Promise<WebEmailOutcome> {
  const answer = await webAuthPost("/v1/web/auth/email/code", { attemptId, verifier, code });
  if (answer.status === 400) {
    const { error, triesLeft } = asRecord(
      await answer
        .clone()
        .json()
        .catch(() => null),
    );
    if (error === "EMAIL_CODE_WRONG") {
      return { kind: "wrong", triesLeft: typeof triesLeft === "number" ? triesLeft : 0 };
    }
  }
  const outcome = await readWebEmailOutcome(answer);
  if (outcome.kind === "invalid") forgetWebEmailSignIn();
  return outcome;
}

async function readWebEmailOutcome(answer: Response): Promise<WebEmailOutcome> {
  if (answer.ok) {
    const { status, code } = asRecord(await answer.clone().json());
    if (status === "code" && typeof code === "string" && /^\d{6}$/.test(code)) {
      return { kind: "code", code };
    }
    forgetWebEmailSignIn();
    const session = await readWebSession(answer);
    writeStoredJson(EMAIL_SIGNED_IN_KEY, Date.now());
    return { kind: "session", session };
  }

  const error = await webAuthErrorOf(answer);
  if (error.link) {
    forgetWebEmailSignIn();
    return { kind: "not_linked", link: error.link };
  }
  if (error.code === "WEB_ACCOUNT_CLOSED") return { kind: "closed" };
  if (error.status === 403 && error.code === "WEB_APP_TEAM_ONLY") return { kind: "team_only" };
  if (error.code === "EMAIL_LINK_NOT_OPENED") return { kind: "not_opened" };
  if (error.status === 410) return { kind: "invalid" };
  throw error;
}

/** Joins the offered identity to the account that has just signed in. */
export async function linkWebIdentity(
  { ticketId, secret }: WebLinkOffer,
  accessToken: string,
): Promise<"linked" | "taken" | "expired"> {
  try {
    const answer = await webAuthPost("/v1/web/auth/link", { ticketId, secret }, accessToken);
    if (answer.ok) return "linked";
    const code = await errorCode(answer);
    if (code === "WEB_IDENTITY_TAKEN") return "taken";
    if (answer.status === 410 || answer.status === 401) return "expired";
    throw new WebAuthError(answer.status, code);
  } finally {
    keepWebLinkOffer(null);
  }
}

/** Signs in to the account that the offered identity fits. */
export async function acceptWebLinkMatch({ ticketId, secret }: WebLinkOffer): Promise<WebSession> {
  try {
    const answer = await webAuthPost("/v1/web/auth/link/accept", { ticketId, secret });
    if (!answer.ok) throw await webAuthErrorOf(answer);
    return await readWebSession(answer);
  } finally {
    keepWebLinkOffer(null);
  }
}

export const emailService = {
  start: startWebEmailSignIn,
  pending: pendingWebEmailSignIn,
  forget: forgetWebEmailSignIn,
  open: openWebEmailLink,
  submitCode: submitWebEmailCode,
  pendingOffer: pendingWebLinkOffer,
  keepOffer: keepWebLinkOffer,
  link: linkWebIdentity,
  acceptMatch: acceptWebLinkMatch,
};

export type WebEmailService = typeof emailService;
