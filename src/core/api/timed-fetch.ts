import { noteServerTime } from "../server-time";
import { assertSessionScope, onSessionChange, type SessionRecord } from "../session/scope";
import { waitUntil } from "./wall-clock";

const HEALTH_TRIES = 2;
const HEALTH_TIMEOUT_MS = 5000;

/** Statuses whose answer may not be given a body. */
const BODILESS = [101, 204, 205, 304];

/** The way to the server is stuck. Another address may still lead there. */
export class RouteStallError extends Error {
  /** For callers that only care whether a call was broken off. */
  override name = "AbortError";

  constructor() {
    super("ROUTE_STALL");
  }
}

export interface FetchLimits {
  /** The call ends when this session does. */
  session?: SessionRecord | null;
  /** The longest wait for the answer to begin. */
  headerTimeoutMs?: number;
  /** The longest gap between two pieces of the answer. */
  bodyStallMs?: number;
  /** An address of the same server: when it is dead, so is the call, however long that may take. */
  probeUrl?: string;
  /** Called for every piece of the answer that arrives. */
  onProgress?: () => void;
}

/**
 * One try of a call. The answer comes with its whole body in memory: a body that stops halfway would
 * otherwise keep its reader waiting for ever. While it arrives, only the gaps count, not the time in
 * all, so that a long answer gets through a slow network.
 */
export async function fetchWithTimeout(
  url: string,
  init: RequestInit,
  timeoutMs: number,
  limits: FetchLimits = {},
): Promise<Response> {
  const { session, headerTimeoutMs = timeoutMs, bodyStallMs = timeoutMs } = limits;
  assertSessionScope(session);

  const call = new AbortController();
  const abort = () => call.abort();
  const abortWhenOver = () => {
    try {
      assertSessionScope(session);
    } catch {
      abort();
    }
  };
  const stopWatchingSession = onSessionChange(abortWhenOver);
  if (init.signal?.aborted) abort();
  init.signal?.addEventListener("abort", abort);

  const wait = new AbortController();
  const headerTimer = setTimeout(abort, headerTimeoutMs);
  waitUntil(Date.now() + timeoutMs, undefined, wait.signal).then(abort, () => {});
  let isStalled = false;
  if (limits.probeUrl) {
    void watchRouteHealth(limits.probeUrl, wait.signal, () => {
      isStalled = true;
      abort();
    });
  }
  const stopWaiting = () => {
    clearTimeout(headerTimer);
    wait.abort();
  };

  try {
    const response = await fetch(url, { ...init, signal: call.signal });
    stopWaiting();
    noteServerTime(response.headers.get("date"));
    return await readBodyWithStallWatch(response, bodyStallMs, abort, limits.onProgress);
  } catch (error) {
    throw isStalled ? new RouteStallError() : error;
  } finally {
    stopWaiting();
    stopWatchingSession();
    init.signal?.removeEventListener("abort", abort);
  }
}

/** The same answer with its whole body in memory. */
async function readBodyWithStallWatch(
  response: Response,
  stallMs: number,
  abort: () => void,
  onProgress?: () => void,
): Promise<Response> {
  if (!response.body) return response;
  const reader = response.body.getReader();
  const pieces: Uint8Array<ArrayBuffer>[] = [];

  async function readPiece() {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const stall = new Promise<never>((_, reject) => {
      timer = setTimeout(() => {
        reject(new RouteStallError());
        abort();
        reader.cancel().catch(() => {});
      }, stallMs);
    });
    try {
      return await Promise.race([reader.read(), stall]);
    } finally {
      clearTimeout(timer);
    }
  }

  for (let piece = await readPiece(); !piece.done; piece = await readPiece()) {
    pieces.push(piece.value);
    onProgress?.();
  }
  const { status, statusText, headers } = response;
  const body = BODILESS.includes(status) ? null : joined(pieces);
  return new Response(body, { status, statusText, headers });
}

/** Any answer shows that the way is open, whatever it says. */
async function watchRouteHealth(probeUrl: string, signal: AbortSignal, onStall: () => void) {
  for (let tries = 0; tries < HEALTH_TRIES; tries += 1) {
    const isAlive = await fetchWithTimeout(
      probeUrl,
      { cache: "no-store", signal },
      HEALTH_TIMEOUT_MS,
    ).then(
      () => true,
      () => false,
    );
    if (isAlive || signal.aborted) return;
  }
  onStall();
}

function joined(pieces: Uint8Array[]): Uint8Array<ArrayBuffer> {
  const whole = new Uint8Array(pieces.reduce((length, piece) => length + piece.length, 0));
  let end = 0;
  for (const piece of pieces) {
    whole.set(piece, end);
    end += piece.length;
  }
  return whole;
}
