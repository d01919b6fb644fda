import { onTestFinished } from "vitest";
import { type ServerOptions, startServer } from "./start";
import type { NewAccount } from "./state";

export interface Reply {
  status: number;
  headers: Headers;
  /** As parsed from JSON; null when there is none. */
  // biome-ignore lint/suspicious/noExplicitAny: a test says what it expects, field by field
  body: any;
}

/** A server for one test alone. It ends with the test. */
export async function openTestServer(options: Partial<ServerOptions> = {}) {
  const server = await startServer({ port: 0, ...options });
  onTestFinished(() => server.close());

  /** Sends a call like "POST /v1/notes"; `token` signs it. */
  async function send(
    call: string,
    body?: unknown,
    token?: string,
    headers: Record<string, string> = {},
  ): Promise<Reply> {
    const [method, path] = call.split(" ");
    const bearer: Record<string, string> = token ? { authorization: `Bearer ${token}` } : {};
    const answer = await fetch(server.url + path, {
      method,
      headers: { "content-type": "application/json", ...bearer, ...headers },
      body: body === undefined ? undefined : JSON.stringify(body),
    });
    const text = await answer.text();
    return { status: answer.status, headers: answer.headers, body: text ? JSON.parse(text) : null };
  }

  /** A new account's token. */
  async function signUp(account: NewAccount = {}): Promise<string> {
    return (await send("POST /local/accounts", account)).body.accessToken;
  }

  return { ...server, send, signUp };
}
