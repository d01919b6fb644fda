import { resolveRequestBearer } from "../session/access-token";
import {
  assertSessionScope,
  currentSession,
  isOutdatedToken,
  resolveSession,
  StaleSessionError,
} from "../session/scope";
import { accountSignInBlocked, clearStoredSession, refreshSessionOnce } from "../session/sign-in";
import { mayRenewSignIn, noteSignInLapsed, noteSignInWorks } from "../session/sign-in-lapse";
import { applyClientHeader, applyCorrelationId, noteClientUpgradeRequired } from "./client-header";
import { fetchWithFailover, type ServiceCall } from "./failover";
import { primaryOrigin } from "./origins";

const SIGN_IN_PATH = "/v1/auth/telegram";

/**
 * A call that carries its caller's token. Each `send` sends it anew; a token that turns out to have
 * expired is renewed on the way, once for all of them.
 */
export function signedCall(
  call: Omit<ServiceCall, "primary" | "session">,
  token: string | null | undefined,
  onSend?: () => void,
) {
  const { service, path, init } = call;
  const session = resolveSession(token);
  const isNative = session?.provider === "native";
  const primary = primaryOrigin(service, isNative);
  let bearer = resolveRequestBearer(token);
  let mayUseNewer = true;
  let mayRefresh = true;
  let hasRenewed = false;

  async function send(): Promise<Response> {
    assertSessionScope(session);
    const headers = await headersFor(init, bearer);
    onSend?.();
    const response = await fetchWithFailover({
      ...call,
      primary,
      init: { ...init, headers },
      session,
    });
    if (response.status === 426) await noteClientUpgradeRequired(response);
    assertSessionScope(session);
    if (path === SIGN_IN_PATH) return response;
    if (session && response.ok) noteSignInWorks();
    if (response.status !== 401) return response;

    const newBearer = await findNewBearer();
    if (newBearer) {
      bearer = newBearer;
      return send();
    }
    noteSignInLapsed(hasRenewed);
    // While the account is being deleted, ending its session would break off the deletion's own call.
    if (!isNative || accountSignInBlocked()) return response;
    // The shell signs in by itself; here there is nothing left to try.
    const site = `${service}401`;
    if (isOutdatedToken(bearer)) throw new StaleSessionError(`${site}.outdated`);
    clearStoredSession(site);
    throw new StaleSessionError(site);
  }

  async function findNewBearer(): Promise<string | null> {
    if (mayUseNewer && isOutdatedToken(bearer)) {
      mayUseNewer = false;
      return currentSession()?.accessToken ?? null;
    }
    // In the shell such a refusal has ended the session.
    if (!mayRefresh || !(isNative || mayRenewSignIn())) return null;
    const newBearer = await refreshSessionOnce(bearer);
    hasRenewed = newBearer !== null;
    // Only now: a refresh that failed on the way may be asked for again.
    mayRefresh = false;
    return newBearer;
  }

  return send;
}

async function headersFor(init: RequestInit, bearer: string | null): Promise<Headers> {
  const headers = new Headers(init.headers);
  if (!headers.has("accept")) headers.set("accept", "application/json");
  if (init.body && !headers.has("content-type")) headers.set("content-type", "application/json");
  if (bearer) headers.set("authorization", `Bearer ${bearer}`);
  applyCorrelationId(headers);
  await applyClientHeader(headers);
  return headers;
}
