import { hasWebSessionProvider } from "../host/web-session";
import { assertSessionScope, type SessionRecord } from "../session/scope";
import { isAbortError } from "./errors";
import { isAllowedOrigin, isOnProductDomain, ORIGINS, type Service } from "./origins";
import { isGatewayFailure, type RaceAttempt, raceOrigins } from "./race-origins";
import {
  configuredOrigins,
  hasFailed,
  isKnownGood,
  isPrimaryDue,
  isSmartRoutingOff,
  markOriginFailed,
  pinnedOrigin,
  preferredOrigin,
  recordRouteWinner,
} from "./route-memory";
import { notingWhyItFails } from "./server-busy";
import { type FetchLimits, fetchWithTimeout, RouteStallError } from "./timed-fetch";

const HEDGE_MS = 1200;
/** The longest wait for an unknown origin while there is another one to ask. */
const HEADER_CAP_MS = 6000;
const BODY_STALL_MS = 4000;
const HEALTH_TIMEOUT_MS = 5000;

export interface ServiceCall {
  service: Service;
  primary: string;
  path: string;
  init: RequestInit;
  timeoutMs: number;
  /** Whether the call may go to another origin although it may have reached the first. */
  mayRepeat: boolean;
  session?: SessionRecord | null;
  /** Shows whether the service is still alive while the call waits for a slow answer. */
  probePath?: string;
}

/** The origin is to blame, and another one may do better. */
class OriginFailure extends Error {}

/**
 * Sends a call to whichever origin of its service works. What only reads asks a second origin as soon
 * as the first one is slow; what must not arrive twice first finds out which of them is alive.
 */
export const fetchWithFailover = (call: ServiceCall): Promise<Response> =>
  notingWhyItFails(sendToWorkingOrigin(call), call.init.signal);

async function sendToWorkingOrigin(call: ServiceCall): Promise<Response> {
  const { service, primary, path, init, timeoutMs, mayRepeat, session, probePath } = call;
  const isNative = session?.provider === "native";
  const origins = originCandidates(service, primary, hasWebSessionProvider(), isNative);
  const [first = primary] = origins;
  if (origins.length < 2) return fetchWithTimeout(first + path, init, timeoutMs, { session });

  const isHedged = mayRepeat && !probePath && (isIdempotent(call) || isTrusted(service, first));
  try {
    const response = await (isHedged ? sendHedged(call, origins) : sendToLiveOne(call, origins));
    void returnToPrimary(service, primary);
    return response;
  } catch (error) {
    throw error instanceof OriginFailure ? error.cause : error;
  }
}

/** The origins that may get a call, the most promising first. */
export function originCandidates(
  service: Service,
  primary: string,
  hasWebSession: boolean,
  isNative: boolean,
): string[] {
  if (isSmartRoutingOff() || !isAllowedOrigin(service, primary)) return [primary];

  const { previews, regional } = ORIGINS[service];
  const known = [primary, ...configuredOrigins(service), ...previews.slice(0, 1)].filter(
    (origin) =>
      // The cookie of a web session is for the product's own domain.
      hasWebSession ? isOnProductDomain(origin) : isAllowedOrigin(service, origin),
  );
  const origins = [...known, ...(isNative && !hasWebSession ? regional : [])];
  const isCandidate = (origin?: string): origin is string => origins.some((one) => one === origin);
  const proven = [preferredOrigin(service), pinnedOrigin(service)].filter(isCandidate);
  const inOrder = [...new Set([...proven, ...origins])];
  return [...inOrder.filter((origin) => !hasFailed(origin)), ...inOrder.filter(hasFailed)];
}

const isIdempotent = ({ path, init: { method = "GET" } }: ServiceCall) =>
  /^(GET|HEAD)$/i.test(method) || path === "/v1/auth/telegram";

const isTrusted = (service: Service, origin: string) =>
  isKnownGood(origin) || origin === pinnedOrigin(service);

async function sendHedged(call: ServiceCall, origins: string[]): Promise<Response> {
  const { service, primary, init } = call;
  const isHarmlessTwice = isIdempotent(call);
  const startedAt = Date.now();
  const { response, origin, tried } = await raceOrigins(
    origins,
    ({ signal, ...attempt }) => tryOrigin({ ...call, init: { ...init, signal } }, attempt),
    {
      hedgeMs: (asked) => (isHarmlessTwice && !isKnownGood(asked) ? HEDGE_MS : Infinity),
      movesOn: (error) => error instanceof OriginFailure,
      gatewayMovesOn: isHarmlessTwice,
      signal: init.signal,
    },
  );
  if (!isGatewayFailure(response)) {
    const via = response.headers.get("x-sanvel-via");
    const stats = { elapsedMs: Date.now() - startedAt, tried, via };
    recordRouteWinner(service, origin, primary, { stats });
  }
  return response;
}

async function sendToLiveOne(call: ServiceCall, origins: string[]): Promise<Response> {
  const { service, primary, init } = call;
  const [first = primary] = origins;
  // A page that is closing has no time to ask around.
  if (init.keepalive || isTrusted(service, first)) return sendInOrder(call, origins);

  const alive = await pickLiveOrigin(service, origins, primary, init.signal);
  return sendInOrder(call, alive ? [...new Set([alive, ...origins])] : [first], alive);
}

async function sendInOrder(
  call: ServiceCall,
  [origin = call.primary, ...others]: string[],
  alive?: string,
): Promise<Response> {
  const { service, primary, probePath } = call;
  const hasNext = call.mayRepeat && others.length > 0;
  try {
    const probeUrl = probePath && origin + probePath;
    const response = await tryOrigin(call, { origin, hasNext, probeUrl });
    if (!isGatewayFailure(response)) {
      // That it is alive was only just found out, and may be due to a passing trouble elsewhere.
      const isPersisted = origin !== alive || origin === primary;
      recordRouteWinner(service, origin, primary, { isPersisted });
    }
    return response;
  } catch (error) {
    if (!hasNext || !(error instanceof OriginFailure)) throw error;
  }
  return sendInOrder(call, others, alive);
}

async function tryOrigin(
  { service, path, init, timeoutMs, session }: ServiceCall,
  { origin, hasNext, ...limits }: Pick<RaceAttempt, "origin" | "hasNext"> & FetchLimits,
): Promise<Response> {
  // A slow answer is expected when there is a probe to tell it from a dead server.
  const isCapped = hasNext && !limits.probeUrl && !isKnownGood(origin);
  const headerTimeoutMs = isCapped ? Math.min(timeoutMs, HEADER_CAP_MS) : timeoutMs;
  try {
    return await fetchWithTimeout(origin + path, init, timeoutMs, {
      session,
      headerTimeoutMs,
      bodyStallMs: BODY_STALL_MS,
      ...limits,
    });
  } catch (error) {
    assertSessionScope(session);
    const wasCutShort = headerTimeoutMs < timeoutMs || (hasNext && timeoutMs <= HEADER_CAP_MS);
    const reason = init.signal?.aborted ? null : failureReason(error, wasCutShort);
    if (!reason) throw error;
    markOriginFailed(service, origin, reason);
    throw new OriginFailure(reason, { cause: error });
  }
}

/** What was wrong with the origin; null when it may have been something else. */
function failureReason(error: unknown, wasCutShort: boolean) {
  if (error instanceof RouteStallError) return "stall";
  if (error instanceof TypeError) return "network";
  return isAbortError(error) && wasCutShort ? "connect" : null;
}

/** The first origin that gives a sign of life, whatever its answer says. */
async function pickLiveOrigin(
  service: Service,
  origins: string[],
  primary: string,
  signal?: AbortSignal | null,
): Promise<string | undefined> {
  const startedAt = Date.now();
  try {
    const { response, origin, tried } = await raceOrigins(
      origins,
      (attempt) => askHealth(service, attempt.origin, attempt),
      { hedgeMs: () => HEDGE_MS, movesOn: () => true, gatewayMovesOn: true, signal },
    );
    if (isGatewayFailure(response)) return undefined;
    const stats = { elapsedMs: Date.now() - startedAt, tried };
    recordRouteWinner(service, origin, primary, { stats, isPersisted: false });
    return origin;
  } catch (error) {
    if (signal?.aborted) throw error;
    return undefined;
  }
}

/** Whoever was led to another origin shouldn't stay there once the primary works again. */
async function returnToPrimary(service: Service, primary: string): Promise<void> {
  if (!isPrimaryDue(service, primary)) return;
  try {
    const response = await askHealth(service, primary);
    if (response.ok) recordRouteWinner(service, primary, primary);
  } catch {
    // It will be asked again in a while.
  }
}

const askHealth = (
  service: Service,
  origin: string,
  { signal, onProgress }: Partial<RaceAttempt> = {},
) =>
  fetchWithTimeout(
    origin + ORIGINS[service].healthPath,
    { cache: "no-store", signal },
    HEALTH_TIMEOUT_MS,
    { bodyStallMs: BODY_STALL_MS, onProgress },
  );
