import * as v from "valibot";
import { cachedFetch, peekCached, putCached } from "../core/api/cache";
import { ApiRequestError } from "../core/api/errors";
import { type RequestOptions, request } from "../core/api/request";
import { resolveSession } from "../core/session/scope";

/*
 * One way to write an endpoint. It takes the token first, and its answer needs no doubt any more:
 *
 *     export async function getThemePreference(token: string): Promise<ThemePreference | null> {
 *       const { themePreference } = asRecord(await ask(token, "GET /v1/me/theme"));
 *       return oneOf(themePreference, THEME_PREFERENCES) ?? null;
 *     }
 *
 *     export async function ackVisitRitual(token: string, code: string): Promise<void> {
 *       await send(token, "POST /v1/me/visit/ritual/ack", { code });
 *     }
 *
 * What several screens ask for is a `cachedRead`. Its key stands in keys.ts. The coach service has
 * an `ask` of its own in coach-endpoint.ts.
 */

export type Call = `${"GET" | "POST" | "PUT" | "PATCH" | "DELETE"} /v${1 | 2}/${string}`;

export type CallInit = Pick<RequestInit, "cache" | "keepalive" | "signal"> & {
  headers?: Record<string, string>;
};

/** The path of a call, and the rest as `fetch` takes it. */
export function unfoldCall(call: Call, body: unknown, init: CallInit) {
  const [method, path = ""] = call.split(" ");
  const text = body === undefined ? undefined : JSON.stringify(body);
  return [path, { method, body: text, ...init }] as const;
}

/** For calls of which only the arrival matters. Ids in the path go through `encodeURIComponent`. */
export async function send(
  token: string,
  call: Call,
  body?: unknown,
  { silent, transientRetries, ...init }: CallInit & RequestOptions = {},
): Promise<Response> {
  const options = { silent, transientRetries };
  const response = await request(...unfoldCall(call, body, init), token, options);
  // A hotel's Wi-Fi answers every call with its own page, and calls that a success.
  if (response.headers.get("content-type")?.startsWith("text/html")) {
    throw new SyntaxError("A page came in place of the answer");
  }
  return response;
}

/** Sends a call and gives its JSON answer, of which nothing is known yet: see readers.ts. */
export const ask = async (...call: Parameters<typeof send>): Promise<unknown> =>
  (await send(...call)).json();

/** Null when the body is no JSON. */
export async function jsonOrNull(response: Response): Promise<unknown> {
  try {
    return await response.json();
  } catch (error) {
    if (error instanceof SyntaxError) return null;
    throw error;
  }
}

/** The answer as the schema gives it. One of another shape is the server's failure, and told as one. */
export function readShape<Schema extends v.GenericSchema>(
  schema: Schema,
  answer: unknown,
  message: string,
  code?: string,
  status = 503,
): v.InferOutput<Schema> {
  const parsed = v.safeParse(schema, answer);
  if (parsed.success) return parsed.output;
  throw new ApiRequestError(status, message, code);
}

/**
 * An answer that is kept for a moment and shared by those who ask for it together.
 *
 *     const stats = cachedRead({
 *       key: profileStatsCacheKey,
 *       load: async (token) => normalizeProfileStats(await ask(token, "GET /v1/me/stats")),
 *     });
 *     export const getProfileStats = stats.get;
 *     export const peekProfileStats = stats.peek;
 */
export function cachedRead<Answer, Subject extends unknown[] = []>({
  key,
  load,
  ttlMs = 90_000,
}: {
  key: (token: string, ...subject: Subject) => string;
  load: (token: string, ...subject: Subject) => Promise<Answer>;
  ttlMs?: number;
}) {
  /** Keeps an answer that came another way. */
  function put(token: string, answer: Answer, ...subject: Subject): void {
    resolveSession(token);
    putCached(key(token, ...subject), answer, ttlMs);
  }

  return {
    put,

    get: (token: string, ...subject: Subject): Promise<Answer> =>
      cachedFetch(key(token, ...subject), () => load(token, ...subject), ttlMs),

    /** What is there already, without a call. */
    peek: (token: string, ...subject: Subject): Answer | undefined =>
      peekCached<Answer>(key(token, ...subject)),

    /** Asks the server whatever is there, and keeps the answer. */
    async refresh(token: string, ...subject: Subject): Promise<Answer> {
      const answer = await load(token, ...subject);
      put(token, answer, ...subject);
      return answer;
    },
  };
}

/** Loads ahead of a screen. When that fails, the screen will ask once more and say so. */
export function prefetch(load: () => Promise<unknown>): void {
  void (async () => load())().catch(() => {});
}

/** In the phone shell some operations are done differently, or by the shell itself. */
export const isNativeSession = (token: string): boolean =>
  resolveSession(token)?.provider === "native";

/**
 * A function of a module that is loaded with the first call, under its own name and type:
 *
 *     const afterPractice = () => import("./after-practice");
 *     export const completePractice = forward(afterPractice, "completePractice");
 */
export function forward<
  Name extends string,
  Module extends Record<Name, (...args: never[]) => Promise<unknown>>,
>(load: () => Promise<Module>, name: Name): Module[Name] {
  const call = async (...args: never[]) => (await load())[name](...args);
  return call as Module[Name];
}
