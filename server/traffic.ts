/*
 * Notes calls and disturbs chosen ones, as two Hono middlewares over lists held in memory. `log`
 * notes a call, passes it on and fills in the status afterwards; `fail` takes the first ordered
 * fault that fits and then waits, cuts the connection, answers by itself or lets the call through.
 * `log` must run around `fail` if disturbed calls are to be noted too. `reset` empties both lists,
 * while `close` is final: from then on a call that meets a fault is cut off.
 */
import { setTimeout as wait } from "node:timers/promises";
import { RESPONSE_ALREADY_SENT } from "@hono/node-server/utils/response";
import type { MiddlewareHandler } from "hono";
import type { ServerEnv } from "./answers";

/** What the next calls to a path have to go through; see `POST /local/faults`. */
export interface Fault {
  method?: string;
  path: string;
  /**
   * Counts matching calls. With 2, the fault is gone after the second; 0 still serves one call.
   */
  times: number;
  status?: number;
  code?: string;
  body?: unknown;
  delayMs?: number;
  retryAfter?: number;
  drop?: boolean;
}

/** A call as the client sent it, and what it came to; status 0 when it was cut off. */
export interface LoggedCall {
  method: string;
  path: string;
  query: Record<string, string>;
  headers: Record<string, string>;
  body: unknown;
  /**
   * Null as long as the call is under way.
   */
  status: number | null;
  time: string;
}

/** A minute of speech fits in whole. Of what is longer, the middle goes. */
const LONGEST_BODY = 6 * 1024 * 1024;

/** A day of trying things out must not fill the memory with recordings. */
const KEPT_CALLS = 2000;
const KEPT_BYTES = 200 * 1024 * 1024;

/** `*` stands for any part of a path. */
function pathMatches(pattern: string, path: string): boolean {
  const parts = pattern.split("*").map((part) => part.replace(/[.+?^${}()|[\]\\]/g, "\\$&"));
  return new RegExp(`^${parts.join(".*")}$`).test(path);
}

const methodMatches = (wanted: string | undefined, method: string) =>
  !wanted || wanted.toUpperCase() === method;

function readableBody(bytes: Buffer, type: string): unknown {
  // A body without a content type counts as text.
  const isText = !type || /^text\/|json|urlencoded/.test(type);
  const text = isText ? bytes.toString("utf8") : `data:${type};base64,${bytes.toString("base64")}`;
  if (text.length > LONGEST_BODY) {
    // Both ends are kept: a text ten characters over the limit loses ten from its middle. It stays
    // a string, even if it was JSON.
    const half = LONGEST_BODY / 2;
    const missing = text.length - LONGEST_BODY;
    return `${text.slice(0, half)}… ${missing} characters …${text.slice(-half)}`;
  }
  if (!text) return null;
  try {
    return isText ? JSON.parse(text) : text;
  } catch {
    return text;
  }
}

/** Notes every call to the services, and lets the ordered faults happen to them. */
export class Traffic {
  private calls: { call: LoggedCall; bytes: number }[] = [];
  private faults: Fault[] = [];
  private closing = new AbortController();

  constructor(private isoNow: () => string) {}

  expect(fault: Fault): void {
    this.faults.push(fault);
  }

  seen(path = "*", method?: string): LoggedCall[] {
    const calls = this.calls.map(({ call }) => call);
    return calls.filter(
      (call) => pathMatches(path, call.path) && methodMatches(method, call.method),
    );
  }

  reset(): void {
    this.calls = [];
    this.faults = [];
  }

  /** Delayed calls end now. */
  close(): void {
    this.closing.abort();
  }

  readonly log: MiddlewareHandler<ServerEnv> = async (c, next) => {
    // Hono keeps the body it has read, so later handlers can still read it from `c.req`.
    const bytes = Buffer.from(await c.req.arrayBuffer());
    const call: LoggedCall = {
      method: c.req.method,
      path: c.req.path,
      query: c.req.query(),
      headers: c.req.header(),
      body: readableBody(bytes, c.req.header("content-type") ?? ""),
      status: null,
      time: this.isoNow(),
    };
    // Noted before `next()`, so `seen` also shows calls that haven't been answered yet.
    this.note(call, Math.min(bytes.length, LONGEST_BODY));
    await next();
    // The list holds this same object, so the status appears there too.
    call.status = c.env.incoming.socket.destroyed ? 0 : c.res.status;
  };

  private note(call: LoggedCall, bytes: number): void {
    this.calls.push({ call, bytes });
    let sum = this.calls.reduce((total, noted) => total + noted.bytes, 0);
    // The oldest go first. One call weighs at most `LONGEST_BODY`, far below `KEPT_BYTES`, so the
    // newest is never pushed out by its own size.
    while (this.calls.length > KEPT_CALLS || sum > KEPT_BYTES) {
      sum -= this.calls.shift()?.bytes ?? 0;
    }
  }

  readonly fail: MiddlewareHandler<ServerEnv> = async (c, next) => {
    const fault = this.takeFault(c.req.method, c.req.path);
    if (!fault) return next();
    if (fault.delayMs) {
      const { signal } = this.closing;
      // `close()` makes the wait reject. That is swallowed here, and the check below then cuts the
      // call off.
      await wait(fault.delayMs, undefined, { signal }).catch(() => {});
    }
    if (fault.drop || this.closing.signal.aborted) {
      c.env.incoming.socket.destroy();
      // Tells the Node adapter to write no response to the destroyed socket.
      return RESPONSE_ALREADY_SENT;
    }
    return answerOf(fault) ?? next();
  };

  private takeFault(method: string, path: string): Fault | undefined {
    const fault = this.faults.find(
      (one) => pathMatches(one.path, path) && methodMatches(one.method, method),
    );
    if (!fault) return undefined;
    // Finding and counting happen without an `await` between them, so two calls at once can't both
    // use up the last turn. The count is kept in the very object given to `expect`.
    fault.times -= 1;
    if (fault.times <= 0) this.faults.splice(this.faults.indexOf(fault), 1);
    return fault;
  }
}

/** Nothing when the fault was a delay only. */
function answerOf({ status, code, body, retryAfter }: Fault): Response | undefined {
  if (
    status === undefined &&
    code === undefined &&
    body === undefined &&
    retryAfter === undefined
  ) {
    return undefined;
  }
  // `{ body: { ok: true } }` is an ordinary answer with 200. `{ retryAfter: 5 }` has no body, so
  // it is a refusal, with 429 and "LOCAL_FAULT".
  const isRefusal = code !== undefined || body === undefined;
  const usualStatus = retryAfter !== undefined ? 429 : isRefusal ? 500 : 200;
  const headers = new Headers({ "content-type": "application/json" });
  if (retryAfter !== undefined) headers.set("retry-after", String(retryAfter));
  // Fields of an object are spread after `error`, so a body with its own `error` replaces the
  // code.
  const fields = typeof body === "object" && !Array.isArray(body) ? body : undefined;
  const answer = isRefusal ? { error: code ?? "LOCAL_FAULT", ...fields } : body;
  const text = typeof answer === "string" ? answer : JSON.stringify(answer);
  // `Response` throws when one of these statuses comes with a body.
  const isEmpty = status === 204 || status === 304;
  return new Response(isEmpty ? null : text, { status: status ?? usualStatus, headers });
}
