import { asRecord } from "../../api/readers";
import { waitUntil } from "../../core/api/wall-clock";
import { MESSENGER_LINK_DOMAINS } from "../../core/domains";
import { sessionStorageOrNull } from "../../core/storage";
import {
  createWebVerifier,
  errorCode,
  invalidResponse,
  isKey,
  readWebSession,
  WebAuthError,
  type WebSession,
  webAuthPost,
  webVerifierChallenge,
} from "./auth";
import { createKeptRecord } from "./kept-record";

/*
 * Signing in through the messenger: this page shows a link to the bot, the person confirms there, and
 * the page finds out by asking. The attempt outlives a reload, and the tab is its only owner.
 */

export interface WebTelegramAttempt {
  attemptId: string;
  /** Never goes into the link. */
  verifier: string;
  link: string;
  expiresAt: number;
}

/** "team_only": the site is open to its makers only. "closed": the account was given up. */
export type WebTelegramEnd =
  | { kind: "session"; session: WebSession }
  | { kind: "team_only" | "closed" | "declined" | "expired" | "cancelled" };

type WebTelegramOutcome = WebTelegramEnd | { kind: "pending" };

const WEB_POLL_INTERVAL_MS = 2000;
const LONGEST_WAIT_MS = 15_000;

const kept = createKeptRecord<WebTelegramAttempt>(
  "sanvel.web.telegramSignIn",
  sessionStorageOrNull,
  ["attemptId", "verifier", "link"],
);

export const pendingWebTelegramAttempt = kept.read;
export const forgetWebTelegramAttempt = () => kept.write(null);

export async function startWebTelegramSignIn(now = Date.now()): Promise<WebTelegramAttempt> {
  const verifier = createWebVerifier();
  const codeChallenge = await webVerifierChallenge(verifier);
  const answer = await webAuthPost("/v1/web/auth/telegram/start", { codeChallenge });
  if (!answer.ok) throw new WebAuthError(answer.status, await errorCode(answer));

  const { attemptId, bot, code, expiresIn } = asRecord(await answer.json().catch(() => null));
  const isBotName = typeof bot === "string" && /^[a-z]\w{4,31}$/i.test(bot);
  if (typeof attemptId !== "string" || !isBotName || !isKey(code, 32)) throw invalidResponse();
  if (typeof expiresIn !== "number") throw invalidResponse();

  const attempt = {
    attemptId,
    verifier,
    link: `https://${MESSENGER_LINK_DOMAINS[0]}/${bot}?start=login_${code}`,
    expiresAt: now + expiresIn * 1000,
  };
  kept.write(attempt);
  return attempt;
}

/** Whether the person has confirmed by now. */
async function pollWebTelegramSignIn({
  attemptId,
  verifier,
}: WebTelegramAttempt): Promise<WebTelegramOutcome> {
  const answer = await webAuthPost("/v1/web/auth/telegram/exchange", { attemptId, verifier });
  const { status } = answer;
  if (status === 202) return { kind: "pending" };
  if (answer.ok) return { kind: "session", session: await readWebSession(answer) };

  const code = await errorCode(answer);
  if (status === 403 && code === "WEB_APP_TEAM_ONLY") return { kind: "team_only" };
  if (status === 409) return { kind: code === "TELEGRAM_ACCOUNT_CLOSED" ? "closed" : "declined" };
  if (status === 410) return { kind: "expired" };
  throw new WebAuthError(status, code);
}

/**
 * Asks until there is an answer or the attempt runs out. Failures only slow it down: people are on
 * their way between two apps, and the network with them.
 */
export async function waitForWebTelegramSignIn(
  attempt: WebTelegramAttempt,
  signal: AbortSignal,
  { intervalMs = WEB_POLL_INTERVAL_MS, now = Date.now } = {},
): Promise<WebTelegramEnd> {
  let waitMs = intervalMs;
  while (!signal.aborted) {
    if (now() >= attempt.expiresAt) {
      forgetWebTelegramAttempt();
      return { kind: "expired" };
    }
    const outcome = await pollWebTelegramSignIn(attempt).catch(() => null);
    // The attempt stays: whoever called this off may come back to it.
    if (signal.aborted) break;
    if (outcome && outcome.kind !== "pending") {
      forgetWebTelegramAttempt();
      return outcome;
    }
    waitMs = outcome ? intervalMs : Math.min(waitMs * 2, LONGEST_WAIT_MS);
    await waitUntil(Date.now() + waitMs, undefined, signal).catch(() => {});
  }
  return { kind: "cancelled" };
}

export const telegramService = {
  start: startWebTelegramSignIn,
  wait: waitForWebTelegramSignIn,
  pending: pendingWebTelegramAttempt,
  forget: forgetWebTelegramAttempt,
  now: () => Date.now(),
};

export type WebTelegramService = typeof telegramService;
