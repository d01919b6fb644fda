import * as v from "valibot";
import { asRecord } from "../../api/readers";
import { applyClientHeader } from "../../core/api/client-header";
import { apiOrigin } from "../../core/api/origins";
import { notingWhyItFails } from "../../core/api/server-busy";
import { fetchWithTimeout } from "../../core/api/timed-fetch";
import { REFRESH_TIMEOUT_MS } from "../../core/session/sign-in";
import {
  type TelegramAuthResponse,
  telegramAuthResponseSchema,
} from "../../core/session/sign-in-answer";

/*
 * What all ways of signing in on the site have in common. An attempt is bound to the browser that began
 * it: the start carries the hash of a secret, and only who knows the secret gets the session.
 */

export type WebSession = TelegramAuthResponse;

/** An identity that belongs to no account yet, and how to join it to one. */
export interface WebLinkOffer {
  ticketId: string;
  /** Works once. */
  secret: string;
  provider: "google" | "email";
  /** What people know it by, such as an address. */
  hint?: string;
  /** There is an account already that fits. */
  match?: true;
  expiresAt: number;
}

export class WebAuthError extends Error {
  override name = "WebAuthError";

  constructor(
    readonly status: number,
    readonly code?: string,
    readonly link?: WebLinkOffer,
  ) {
    super(code ?? `WEB_AUTH_${status}`);
  }
}

export const invalidResponse = () => new WebAuthError(502, "INVALID_RESPONSE");

/**
 * Answers with whatever status came; only a lost connection fails. One that hangs counts as lost: every
 * tab waits behind a refresh.
 */
export async function webAuthPost(
  path: string,
  body?: object,
  bearer?: string | null,
): Promise<Response> {
  const headers = new Headers({ accept: "application/json" });
  if (bearer) headers.set("authorization", `Bearer ${bearer}`);
  if (body) headers.set("content-type", "application/json");
  await applyClientHeader(headers);
  const init: RequestInit = {
    method: "POST",
    headers,
    body: body && JSON.stringify(body),
    credentials: "include",
    cache: "no-store",
  };
  return notingWhyItFails(fetchWithTimeout(apiOrigin() + path, init, REFRESH_TIMEOUT_MS));
}

const readJson = async (answer: Response): Promise<unknown> => answer.json().catch(() => null);

const codeIn = (body: unknown) => {
  const { error } = asRecord(body);
  return typeof error === "string" ? error : undefined;
};

export const errorCode = async (answer: Response) => codeIn(await readJson(answer));

export async function webAuthErrorOf(answer: Response): Promise<WebAuthError> {
  const body = await readJson(answer);
  const link = answer.status === 409 ? webLinkOfferFrom(body) : undefined;
  return new WebAuthError(answer.status, codeIn(body), link);
}

export function webLinkOfferFrom(body: unknown, now = Date.now()): WebLinkOffer | undefined {
  const { ticketId, secret, provider, hint, match, expiresIn } = asRecord(asRecord(body).link);
  if (typeof ticketId !== "string" || !isKey(secret, 43) || typeof expiresIn !== "number") {
    return undefined;
  }
  if (provider !== "google" && provider !== "email") return undefined;
  return {
    ticketId,
    secret,
    provider,
    ...(typeof hint === "string" && { hint }),
    ...(match === true && { match }),
    expiresAt: now + expiresIn * 1000,
  };
}

/** What the server writes keys and codes in: base64url, of a known length. */
export const isKey = (value: unknown, length: number): value is string =>
  typeof value === "string" && value.length === length && /^[\w-]+$/.test(value);

export const readWebSession = async (answer: Response): Promise<WebSession> =>
  v.parse(telegramAuthResponseSchema, await answer.json());

/** The secret of one attempt. It stays in this browser until it buys the session. */
export const createWebVerifier = () => base64Url(crypto.getRandomValues(new Uint8Array(32)));

export async function webVerifierChallenge(verifier: string): Promise<string> {
  const hash = await crypto.subtle.digest("SHA-256", new TextEncoder().encode(verifier));
  return base64Url(new Uint8Array(hash));
}

const base64Url = (bytes: Uint8Array) =>
  btoa(String.fromCharCode(...bytes))
    .replaceAll("+", "-")
    .replaceAll("/", "_")
    .replace(/=+$/, "");
