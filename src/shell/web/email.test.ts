/*
 * Runs signing in by a letter, and joining an identity to an account, against a fake network and
 * storages held in memory. A test usually sets up an attempt or an offer first, then replaces the
 * network's answer, makes the call, and checks both the outcome and what is left in storage. What
 * is left matters as much as the outcome, since it decides whether the person can go on or must
 * start anew.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { fakeNetwork } from "../../core/api/testing";
import { memoryStorage } from "../../core/util/testing";
import {
  acceptWebLinkMatch,
  keepWebLinkOffer,
  linkWebIdentity,
  openWebEmailLink,
  pendingWebEmailSignIn,
  pendingWebLinkOffer,
  startWebEmailSignIn,
  submitWebEmailCode,
} from "./email";
import { SESSION } from "./testing";

const LINK = { ticketId: "t", secret: "s".repeat(43), provider: "google", expiresIn: 60 } as const;

// Attempts and offers outlive a call by design, so without new storages one test would find what
// another has left.
beforeEach(() => {
  vi.stubGlobal("localStorage", memoryStorage());
  vi.stubGlobal("sessionStorage", memoryStorage());
});

const answerWith = (body: unknown, status = 200) =>
  fakeNetwork(() => Response.json(body, { status }));

/**
 * The spaces around the address are deliberate: the kept attempt must hold it trimmed.
 */
async function askForLetter() {
  answerWith({ attemptId: "a", expiresIn: 900 });
  return startWebEmailSignIn(" anna@example.com ");
}

test("a letter's link carries the secret only where it was asked for", async () => {
  // Nothing has been asked for yet, so there is no verifier to send, and the server offers a code.
  const calls = answerWith({ status: "code", code: "012345" });
  expect(await openWebEmailLink("token")).toEqual({ kind: "code", code: "012345" });
  expect(calls[0]?.body).toEqual({ token: "token" });

  const attempt = await askForLetter();
  expect(attempt.email).toBe("anna@example.com");
  const later = answerWith(SESSION);
  expect(await openWebEmailLink("token")).toEqual({ kind: "session", session: SESSION });
  expect(later[0]?.body).toEqual({ token: "token", verifier: attempt.verifier });
  // The attempt is used up by the session, and the time is written under a key that other tabs
  // watch.
  expect(pendingWebEmailSignIn()).toBeNull();
  expect(Number(localStorage.getItem("sanvel.web.emailSignedIn"))).toBeGreaterThan(0);
});

// `isKept` tells whether the attempt survives: it does where the same attempt may still be of use,
// and is dropped once a link offer takes its place or the server answers 410. A missing
// `triesLeft` counts as 0.
test.each<[status: number, body: object, outcome: object, isKept: boolean]>([
  [400, { error: "EMAIL_CODE_WRONG", triesLeft: 3 }, { kind: "wrong", triesLeft: 3 }, true],
  [400, { error: "EMAIL_CODE_WRONG" }, { kind: "wrong", triesLeft: 0 }, true],
  [409, { error: "EMAIL_LINK_NOT_OPENED" }, { kind: "not_opened" }, true],
  [409, { error: "X", link: LINK }, { kind: "not_linked", link: { ticketId: "t" } }, false],
  [409, { error: "WEB_ACCOUNT_CLOSED" }, { kind: "closed" }, true],
  [403, { error: "WEB_APP_TEAM_ONLY" }, { kind: "team_only" }, true],
  [410, {}, { kind: "invalid" }, false],
])("a code answered with %i %o", async (status, body, outcome, isKept) => {
  const attempt = await askForLetter();
  answerWith(body, status);
  expect(await submitWebEmailCode(attempt, "012345")).toMatchObject(outcome);
  expect(pendingWebEmailSignIn() !== null).toBe(isKept);
});

test("answers that make no sense are failures", async () => {
  const attempt = await askForLetter();
  // A secret that isn't 43 characters long spoils the offer, so the 409 is thrown as an error with
  // its code.
  answerWith({ error: "CONFLICT", link: { ...LINK, secret: "short" } }, 409);
  await expect(submitWebEmailCode(attempt, "012345")).rejects.toMatchObject({ code: "CONFLICT" });
  // Five digits are no code, so the answer is read as a session and fails there. The attempt is
  // forgotten before that reading, hence the null below.
  answerWith({ status: "code", code: "12345" });
  await expect(openWebEmailLink("token")).rejects.toThrow();
  expect(pendingWebEmailSignIn()).toBeNull();
});

/**
 * A function, so that the 60 seconds run from each call.
 */
const offer = () => ({ ...LINK, expiresAt: Date.now() + 60_000 });

test.each([
  [200, {}, "linked"],
  [409, { error: "WEB_IDENTITY_TAKEN" }, "taken"],
  [401, {}, "expired"],
  [410, {}, "expired"],
])("joining is asked once: %i %o", async (status, body, end) => {
  keepWebLinkOffer(offer());
  const calls = answerWith(body, status);
  expect(await linkWebIdentity(offer(), "token")).toBe(end);
  expect(calls[0]?.headers.get("authorization")).toBe("Bearer token");
  expect(pendingWebLinkOffer()).toBeNull();
});

test("an offer lasts for its time, and is used up by a failure too", async () => {
  keepWebLinkOffer(offer());
  expect(pendingWebLinkOffer()).toMatchObject({ ticketId: "t" });
  // Reading an expired offer also deletes it, so the next step has to keep one again.
  expect(pendingWebLinkOffer(Date.now() + 61_000)).toBeNull();

  keepWebLinkOffer(offer());
  fakeNetwork(() => "offline");
  await expect(acceptWebLinkMatch(offer())).rejects.toThrow("Failed to fetch");
  expect(pendingWebLinkOffer()).toBeNull();
});
