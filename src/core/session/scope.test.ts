/*
 * Checks how work finds out that its account has left the page. Signing in, renewing and clearing
 * move a generation and an epoch, and tokens, scopes and generations taken earlier are then held
 * against them. The module's state outlives each test: `beforeEach` signs out but doesn't forget
 * old tokens, so the tests use a new token for each sign-in.
 */
import { beforeEach, expect, test, vi } from "vitest";
import {
  accountScopedKey,
  assertSessionGeneration,
  assertSessionScope,
  clearCurrentSession,
  currentSession,
  currentTokenFor,
  isGuestSession,
  isOutdatedToken,
  isSessionRetired,
  onGenerationChange,
  onSessionChange,
  resolveSession,
  sessionGeneration,
  setCurrentSession,
  staleSessionSite,
} from "./scope";

const anna = { provider: "telegram", accountId: "anna", expiresIn: 3600 } as const;
const boris = { provider: "native", accountId: "boris", expiresIn: 3600 } as const;

/**
 * Gives the site of a stale session, null for any other error, and a text of its own when the
 * action passes, so that no outcome looks like another.
 */
function siteOf(action: () => unknown) {
  try {
    action();
  } catch (error) {
    return staleSessionSite(error);
  }
  return "nothing thrown";
}

beforeEach(() => clearCurrentSession());

test("a renewed token goes on with the same session", () => {
  const before = setCurrentSession({ ...anna, accessToken: "anna-1" });
  const generation = sessionGeneration();
  const anyChange = vi.fn();
  const newAccount = vi.fn();
  onSessionChange(anyChange);
  onGenerationChange(newAccount);

  const after = setCurrentSession({ ...anna, accessToken: "anna-2" });

  expect(after.epoch).toBe(before.epoch);
  // The old token still leads to its own record, with the old token in it; `currentTokenFor` is
  // what gives the one to send.
  expect(resolveSession("anna-1")).toBe(before);
  expect(currentTokenFor("anna-1")).toBe("anna-2");
  expect([isOutdatedToken("anna-1"), isOutdatedToken("anna-2")]).toEqual([true, false]);
  expect(() => assertSessionGeneration(generation)).not.toThrow();
  // The listeners were added after the first sign-in, so they have seen the renewal alone: a
  // change of session, but not of generation.
  expect(anyChange).toHaveBeenCalledOnce();
  expect(newAccount).not.toHaveBeenCalled();
});

test("work of an account that left learns where it was left behind", () => {
  const session = setCurrentSession({ ...anna, accessToken: "anna-3" });
  const generation = sessionGeneration();

  setCurrentSession({ ...boris, accessToken: "boris-1" });
  expect(siteOf(() => assertSessionScope(session))).toBe("scope.epoch");
  expect(siteOf(() => currentTokenFor("anna-3"))).toBe("scope.epoch");
  // While somebody is signed in, a token that this page has never had is refused, as nobody can
  // tell whose it is.
  expect(siteOf(() => resolveSession("never seen"))).toBe("token");
  expect(siteOf(() => assertSessionGeneration(generation))).toBe("generation");

  clearCurrentSession(false, "signout");
  // With nobody signed in there is no epoch to compare, so the site carries the reason of the
  // clearing instead.
  expect(siteOf(() => assertSessionScope(session))).toBe("scope.cleared.signout");
  expect(isSessionRetired()).toBe(false);

  setCurrentSession({ ...anna, accessToken: "anna-4" });
  // Being the same account doesn't help: signing out and in again has moved the generation, and
  // the old token keeps the epoch of its first session.
  expect(siteOf(() => resolveSession("anna-3"))).toBe("scope.epoch");
});

test("signed out, an unknown token has no session and storage keys no account", () => {
  clearCurrentSession(true, "entry.cancel");
  expect(isSessionRetired()).toBe(true);
  expect(resolveSession("never seen")).toBeNull();
  // With no session to compare with, the token is handed back as it came, so a call can still be
  // made with it.
  expect(currentTokenFor("never seen")).toBe("never seen");
  expect(accountScopedKey("sanvel.legal.accepted")).toBe("sanvel.legal.accepted");

  setCurrentSession({ ...boris, accessToken: "boris-2", guest: true });
  expect([isSessionRetired(), isGuestSession()]).toEqual([false, true]);
  expect(accountScopedKey("sanvel.legal.accepted")).toBe(
    "sanvel.legal.accepted:account:native:boris",
  );
});

test("a failing listener keeps neither the others nor the sign-in from going on", () => {
  // The listener's error arrives here to be thrown later. The mock drops it, or it would fail the
  // run from outside the test.
  const surfaced = vi.spyOn(globalThis, "queueMicrotask").mockImplementation(() => {});
  const stop = onSessionChange(() => {
    throw new Error("listener");
  });
  const next = vi.fn();
  onSessionChange(next);

  setCurrentSession({ ...anna, accessToken: "anna-5" });
  // The module keeps its listeners from test to test, so the failing one has to be taken off.
  stop();

  expect(currentSession()?.accessToken).toBe("anna-5");
  expect(next).toHaveBeenCalledOnce();
  expect(surfaced).toHaveBeenCalledOnce();
});
