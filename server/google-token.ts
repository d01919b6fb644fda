/*
 * Checks a Google sign-in token and gives back the person's id, with their address only if Google
 * has verified it. The keys are fetched anew on each call, the signature is checked over the first
 * two parts exactly as they were sent, and only then are the claims in the body read. A token that
 * fails a check gives undefined, while a failed fetch of the keys rejects.
 */
import { createPublicKey, type JsonWebKey, verify } from "node:crypto";
import { isRecord } from "./answers";

const KEYS_URL = "https://www.googleapis.com/oauth2/v3/certs";
const ISSUERS = ["accounts.google.com", "https://accounts.google.com"];

interface Expected {
  clientId: string;
  /** Names the challenge that the token was asked for with. */
  nonce: string;
  now: number;
  keysUrl?: string;
}

/** Who signed in with Google; nobody unless Google signed the token for this site, this once. */
export async function readGoogleToken(
  idToken: string,
  { clientId, nonce, now, keysUrl = KEYS_URL }: Expected,
): Promise<{ id: string; email?: string } | undefined> {
  const [head = "", body = "", signature = ""] = idToken.split(".");
  const { alg, kid } = readPart(head);
  const { keys } = await (await fetch(keysUrl)).json();
  const key = (keys as (JsonWebKey & { kid?: string })[]).find((one) => one.kid === kid);
  if (alg !== "RS256" || !key) return undefined;
  const publicKey = createPublicKey({ key, format: "jwk" });
  const signed = Buffer.from(`${head}.${body}`);
  if (!verify("sha256", signed, publicKey, Buffer.from(signature, "base64url"))) return undefined;

  const { iss, aud, exp, sub, email, email_verified, ...rest } = readPart(body);
  const isForThisSite = ISSUERS.includes(String(iss)) && aud === clientId && rest.nonce === nonce;
  // `exp` is in seconds and `now` in milliseconds: an `exp` of 1700 is fresh at 1699999 and stale
  // at 1700000.
  const isFresh = typeof exp === "number" && exp * 1000 > now;
  if (!isForThisSite || !isFresh || typeof sub !== "string") return undefined;
  const isAddressProven = typeof email === "string" && email_verified === true;
  return { id: sub, email: isAddressProven ? email.toLowerCase() : undefined };
}

/**
 * An unreadable part becomes an empty record, so its missing fields fail the checks instead of
 * throwing.
 */
function readPart(part: string): Record<string, unknown> {
  try {
    const value = JSON.parse(Buffer.from(part, "base64url").toString("utf8"));
    return isRecord(value) ? value : {};
  } catch {
    return {};
  }
}
