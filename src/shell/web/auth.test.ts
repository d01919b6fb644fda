/*
 * Checks the helpers that all ways of signing in share: which headers a request carries, how the
 * verifier and its challenge are made, and how an answer's body turns into a link offer or an
 * error. Requests go to a fake network that records them, while offers and errors are read from
 * plain objects and hand-made responses.
 */
import { createHash } from "node:crypto";
import { expect, test } from "vitest";
import { fakeNetwork } from "../../core/api/testing";
import {
  createWebVerifier,
  WebAuthError,
  webAuthErrorOf,
  webAuthPost,
  webLinkOfferFrom,
  webVerifierChallenge,
} from "./auth";

test("a call names its client, and carries a token only when it has one", async () => {
  const calls = fakeNetwork(() => 500);
  // A 500 comes back as an ordinary answer and isn't thrown: judging the status is left to the
  // caller.
  expect((await webAuthPost("/v1/web/auth/link", { a: 1 }, "token")).status).toBe(500);
  await webAuthPost("/v1/web/auth/refresh");

  const [full, bare] = calls.map(({ headers }) => Object.fromEntries(headers));
  expect(full).toEqual({
    accept: "application/json",
    authorization: "Bearer token",
    "content-type": "application/json",
    "x-sanvel-client": "web/0.5.170",
  });
  // No body means no content-type, and no token means no authorization; an extra header would fail
  // the comparison.
  expect(bare).toEqual({ accept: "application/json", "x-sanvel-client": "web/0.5.170" });
});

test("the challenge is the hash of a secret that is new each time", async () => {
  const verifier = createWebVerifier();
  // 32 random bytes give 44 characters of base64, the last of them padding, which is cut off.
  expect(verifier).toMatch(/^[\w-]{43}$/);
  expect(createWebVerifier()).not.toBe(verifier);
  const hash = createHash("sha256").update(verifier).digest("base64url");
  expect(await webVerifierChallenge(verifier)).toBe(hash);
});

const LINK = { ticketId: "t", secret: "s".repeat(43), provider: "email", expiresIn: 60 };

test.each([
  ["a plain one", {}, { provider: "email", expiresAt: 61_000 }],
  ["a match", { provider: "google", hint: "a@b.c", match: true }, { hint: "a@b.c", match: true }],
  ["a short secret", { secret: "s".repeat(42) }, undefined],
  ["a long secret", { secret: "s".repeat(44) }, undefined],
  ["a foreign provider", { provider: "telegram" }, undefined],
  ["no end", { expiresIn: undefined }, undefined],
])("an offer to link: %s", (_, changes, offer) => {
  // With `now` at 1000 ms, 60 seconds more end at 61,000.
  const read = webLinkOfferFrom({ link: { ...LINK, ...changes } }, 1000);
  if (offer) expect(read).toMatchObject(offer);
  else expect(read).toBeUndefined();
});

test("a link offer's `match` counts only as a boolean", () => {
  expect(webLinkOfferFrom({ link: { ...LINK, match: "true" } })).not.toHaveProperty("match");
});

// The same link is read at 409 and ignored at 400. A body that isn't JSON leaves no code, so the
// message is built from the status.
test.each([
  [409, { error: "X", link: LINK }, { code: "X", message: "X", link: { ticketId: "t" } }],
  [400, { error: "X", link: LINK }, { code: "X", link: undefined }],
  [502, "no JSON", { code: undefined, message: "WEB_AUTH_502" }],
])("an answer of %i says what went wrong", async (status, body, error) => {
  const text = typeof body === "string" ? body : JSON.stringify(body);
  const read = await webAuthErrorOf(new Response(text, { status }));
  expect(read).toBeInstanceOf(WebAuthError);
  expect(read).toMatchObject({ status, ...error });
});
