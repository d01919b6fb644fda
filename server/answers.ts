import type { HttpBindings } from "@hono/node-server";
import type { Context, Hono } from "hono";

export type ServerEnv = { Bindings: HttpBindings };
export type Api = Hono<ServerEnv>;
export type Call = Context<ServerEnv>;

/** An answer that says no; thrown by `refuse`, from any depth of a handler. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly code: string,
    readonly more: { retryAfter?: number; [field: string]: unknown },
  ) {
    super(code);
  }
}

/**
 * Ends the call with `{error: code}`. `retryAfter` (seconds) becomes the header of that name,
 * other fields travel in the body.
 */
export function refuse(status: number, code: string, more: Refusal["more"] = {}): never {
  throw new Refusal(status, code, more);
}

export function answerError(error: unknown): Response {
  if (!(error instanceof Refusal)) {
    console.error(error);
    return Response.json({ error: "SERVER_ERROR" }, { status: 500 });
  }
  const { retryAfter, ...fields } = error.more;
  const headers = retryAfter === undefined ? undefined : { "retry-after": String(retryAfter) };
  return Response.json({ error: error.code, ...fields }, { status: error.status, headers });
}

/** The fields of a JSON body; none when there is no body. */
export async function readBody(c: Call): Promise<Record<string, unknown>> {
  const text = await c.req.text();
  if (!text.trim()) return {};
  let body: unknown;
  try {
    body = JSON.parse(text);
  } catch {
    refuse(400, "BODY_NOT_JSON");
  }
  return isRecord(body) ? body : refuse(400, "BODY_NOT_A_RECORD");
}

export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === "object" && value !== null && !Array.isArray(value);
}

/** The same with whole addresses of files: phone apps can't complete a path like "/media/a.mp4". */
export function withOrigin<Answer>(c: Call, answer: Answer): Answer {
  const { origin } = new URL(c.req.url);
  return JSON.parse(JSON.stringify(answer).replace(/"(\/[\w/.-]+\.\w+)"/g, `"${origin}$1"`));
}
