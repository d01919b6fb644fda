import * as v from "valibot";
import { applyCorrelationId } from "../api/client-header";
import { ApiRequestError, isTurnedAway } from "../api/errors";
import { fetchWithFailover } from "../api/failover";
import { apiOrigin } from "../api/origins";
import { waitUntil } from "../api/wall-clock";
import { readTelegramInitData, runsInNativeShell } from "../host/kind";
import {
  clearWebSessionProvider,
  installWebSessionProvider,
  notifyWebSessionEnded,
  type WebSessionProvider,
  webSessionProvider,
} from "../host/web-session";
import { clamp } from "../util/clamp";
import { errorCodeOf } from "../util/error-fields";
import { getStoredAccessToken, storeAccessToken } from "./access-token";
import { holdSession } from "./hold-session";
import { nativeSessionBridge, validateNativeSessionReply } from "./native-bridge";
import {
  assertSessionGeneration,
  clearCurrentSession,
  currentSession,
  isOutdatedToken,
  resolveSession,
  type SessionRecord,
  SIGNED_OUT_REASON,
  StaleSessionError,
  sessionGeneration,
  setCurrentSession,
} from "./scope";
import { type TelegramAuthResponse, telegramAuthResponseSchema } from "./sign-in-answer";
import { isSignInRefused } from "./sign-in-refused";

/*
 * How the page gets an access token and keeps a valid one: from the messenger's signed data, a stored
 * token, the browser's web session or the phone shell. The shell's first sign-in has its own screens.
 */

const SIGN_IN_TRIES = 3;
const SIGN_IN_TIMEOUT_MS = 8000;
export const REFRESH_TIMEOUT_MS = 25_000;
const REFUSAL_PAUSE_MS = 10_000;

let isBlocked = false;
let refusedUntil = 0;
let isLoginRefused = false;
let webRefreshTimer: ReturnType<typeof setTimeout> | undefined;

/** True when the messenger's data was refused as a sign-in: it is too old, and the bot can renew it. */
export const lastLoginRefused = () => isLoginRefused;

/** Signs in with the data that the messenger has signed for this page. */
export async function authenticateWithTelegram(initData: string): Promise<TelegramAuthResponse> {
  if (runsInNativeShell()) throw new StaleSessionError();
  const generation = sessionGeneration();

  for (let tries = 1; ; tries += 1) {
    try {
      assertSessionGeneration(generation);
      const headers = jsonHeaders();
      applyCorrelationId(headers);
      const response = await fetchWithFailover({
        service: "api",
        primary: apiOrigin(),
        path: "/v1/auth/telegram",
        init: { method: "POST", headers, body: JSON.stringify({ initData }) },
        timeoutMs: SIGN_IN_TIMEOUT_MS,
        mayRepeat: true,
      });
      assertSessionGeneration(generation);
      if (!response.ok) throw await signInError(response);
      const answer = await readAnswer(response);
      assertSessionGeneration(generation);
      enter(answer);
      refusedUntil = 0;
      isLoginRefused = false;
      return answer;
    } catch (error) {
      if (error instanceof StaleSessionError || isTurnedAway(error)) throw error;
      if (tries === SIGN_IN_TRIES) throw markedAsNetworkError(error);
      await waitUntil(Date.now() + tries * 400);
    }
  }
}

/**
 * Goes on with the session of an earlier page; null when there is none that still holds. A device can be
 * shared: with `userId`, the messenger user who has opened the page, anybody else's session counts as none.
 */
export async function restoreSession(userId?: number): Promise<TelegramAuthResponse | null> {
  if (runsInNativeShell()) throw new StaleSessionError();
  const generation = sessionGeneration();
  const isSomebodyElse = ({ user }: TelegramAuthResponse) =>
    userId !== undefined && user.id !== userId;

  const provider = webSessionProvider();
  if (provider) {
    const answer = await provider();
    assertSessionGeneration(generation);
    if (answer) return isSomebodyElse(answer) ? null : installWebSession(answer, provider);
    clearStoredSession("web.expired");
    return null;
  }

  const token = getStoredAccessToken();
  if (!token) return null;
  const response = await postRefresh(token);
  assertSessionGeneration(generation);
  if (response.status >= 500) {
    const message = `Session refresh failed (${response.status})`;
    throw new ApiRequestError(response.status, message);
  }
  if (!response.ok) {
    clearStoredSession("boot.refused");
    return null;
  }
  const answer = await readAnswer(response);
  assertSessionGeneration(generation);
  if (isSomebodyElse(answer)) {
    // A report from the error page would go out with their token.
    storeAccessToken(null);
    return null;
  }
  enter(answer);
  return answer;
}

/** Trades a token, even one that has just expired, for a new one; null when the server won't. */
async function refreshWithToken(token: string): Promise<string | null> {
  const sameSession = holdSession(token);
  const response = await postRefresh(token, applyCorrelationId);
  if (!response.ok) return null;
  const answer = sameSession(await readAnswer(response));
  enter(answer);
  return answer.accessToken;
}

let refreshing: { epoch?: number; newToken: Promise<string | null> } | null = null;

/** Calls that are refused at the same moment share one refresh. */
export async function refreshSessionOnce(token: string | null): Promise<string | null> {
  const epoch = resolveSession(token)?.epoch;
  if (refreshing && refreshing.epoch === epoch) return refreshing.newToken;

  const current = { epoch, newToken: refreshAfterUnauthorized(token) };
  refreshing = current;
  try {
    return await current.newToken;
  } finally {
    if (refreshing === current) refreshing = null;
  }
}

/** Finds a new token by whichever way the person signed in; null when there is none to be had. */
async function refreshAfterUnauthorized(token: string | null): Promise<string | null> {
  if (isBlocked) return null;
  const provider = webSessionProvider();
  if (provider) return refreshThroughProvider(provider);
  const session = resolveSession(token);
  if (session?.provider === "native") return refreshNativeSession(session, token);

  const sameSession = holdSession(token);
  for (const known of new Set([getStoredAccessToken(), token])) {
    const newToken = known && (await refreshWithToken(known).catch(() => null));
    if (newToken) return newToken;
    sameSession();
  }
  return signInAgain();
}

async function signInAgain(): Promise<string | null> {
  const initData = readTelegramInitData();
  if (!initData || isBlocked || Date.now() < refusedUntil) return null;
  try {
    return (await authenticateWithTelegram(initData)).accessToken;
  } catch (error) {
    if (isTurnedAway(error)) {
      refusedUntil = Date.now() + REFUSAL_PAUSE_MS;
      isLoginRefused = isSignInRefused(error);
      clearStoredSession("telegram.refused");
    }
    return null;
  }
}

async function refreshNativeSession(
  session: SessionRecord,
  token: string | null,
): Promise<string | null> {
  if (isOutdatedToken(token)) return currentSession()?.accessToken ?? null;
  const sameSession = holdSession(token);
  try {
    const reply = await nativeSessionBridge().refreshSession();
    const { userId, accessToken, expiresIn, guest } = sameSession(
      validateNativeSessionReply(reply),
    );
    if (userId !== session.accountId) throw new StaleSessionError("refresh.user");
    setCurrentSession({ provider: "native", accountId: userId, accessToken, expiresIn, guest });
    storeAccessToken(accessToken);
    return accessToken;
  } catch (error) {
    sameSession();
    const isSignedOut = errorCodeOf(error) === "AUTHENTICATION_REQUIRED";
    if (isSignedOut) clearStoredSession("refresh.auth");
    if (error instanceof StaleSessionError) clearStoredSession("refresh.user");
    throw error;
  }
}

/** Starts a session of the browser's own sign-in. From then on it is kept fresh. */
export function installWebSession(
  answer: TelegramAuthResponse,
  provider: WebSessionProvider,
): TelegramAuthResponse {
  installWebSessionProvider(provider);
  enter(answer);
  // No longer than a day: browsers take a delay of a month for none at all.
  const delaySeconds = clamp(answer.expiresIn - 90, 30, 24 * 60 * 60);
  clearTimeout(webRefreshTimer);
  webRefreshTimer = setTimeout(() => {
    refreshSessionOnce(answer.accessToken).catch(() => {});
  }, delaySeconds * 1000);
  return answer;
}

async function refreshThroughProvider(provider: WebSessionProvider): Promise<string | null> {
  const generation = sessionGeneration();
  let answer: TelegramAuthResponse | null | undefined;
  try {
    answer = await provider();
  } catch {
    // Out of reach for now; the session may still hold.
    return null;
  }
  assertSessionGeneration(generation);
  if (answer) return installWebSession(answer, provider).accessToken;
  clearStoredSession("web.expired");
  notifyWebSessionEnded();
  return null;
}

export function leaveWebSession(): void {
  clearStoredSession(SIGNED_OUT_REASON);
  clearWebSessionProvider();
}

/** Ends the session on this device. The reason decides whether the person's texts stay here. */
export function clearStoredSession(reason = "other"): void {
  clearCurrentSession(false, reason);
  storeAccessToken(null);
  clearTimeout(webRefreshTimer);
}

/** From the start of a deletion on. After a 401, the messenger's data would at once make a new account. */
export function blockAccountSignIn(): void {
  isBlocked = true;
}

export function endSessionAfterAccountDeletion(): void {
  blockAccountSignIn();
  clearStoredSession();
}

export const accountSignInBlocked = () => isBlocked;

export function accountSignInResumed(): void {
  isBlocked = false;
}

function enter({ accessToken, expiresIn, profile }: TelegramAuthResponse): void {
  setCurrentSession({ provider: "telegram", accountId: profile.id, accessToken, expiresIn });
  storeAccessToken(accessToken);
}

function postRefresh(token: string, addHeaders?: (headers: Headers) => void): Promise<Response> {
  const headers = jsonHeaders();
  headers.set("authorization", `Bearer ${token}`);
  addHeaders?.(headers);
  return fetchWithFailover({
    service: "api",
    primary: apiOrigin(),
    path: "/v1/auth/refresh",
    init: { method: "POST", headers, body: "{}" },
    timeoutMs: REFRESH_TIMEOUT_MS,
    mayRepeat: false,
  });
}

const jsonHeaders = () =>
  new Headers({ accept: "application/json", "content-type": "application/json" });

const readAnswer = async (response: Response) =>
  v.parse(telegramAuthResponseSchema, await response.json());

async function signInError(response: Response): Promise<ApiRequestError> {
  const { error, code } = (await response.json().catch(() => null)) ?? {};
  const withCode = code && `${error || "TELEGRAM_AUTH_REJECTED"}:${code}`;
  const message = withCode || error || `API request failed (${response.status})`;
  return new ApiRequestError(response.status, message, code || error);
}

/** Whoever reads why a start failed can then tell a lost connection from a failing server. */
function markedAsNetworkError(error: unknown): unknown {
  if (!(error instanceof Error)) return new Error("AUTH_NETWORK_FAILED (network)");
  const isNetworkError =
    ["TypeError", "AbortError"].includes(error.name) ||
    /^(Load failed|Failed to fetch)$|network/i.test(error.message);
  if (!isNetworkError || error.message.includes("(network)")) return error;
  return new Error(`${error.message} (network)`);
}
