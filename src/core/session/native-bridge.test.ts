/*
 * Checks the way to the phone shell's sign-in: which replies are accepted, how long each operation
 * may take, and how a missing operation is reported. A stubbed window plays the shell, either with
 * the plugin's operations listed or with a general call by name. The clock is a fake one, so
 * limits of up to 200 seconds pass at once and can be checked to the millisecond.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { nativeSessionBridge, validateNativeSessionReply } from "./native-bridge";

/**
 * In capitals on purpose: the id passes as a UUID and comes out as it went in, not in small
 * letters.
 */
const USER_ID = "3F1F4A52-8F5E-4C39-9D4E-000000000001";
const GRANT = { userId: USER_ID, accessToken: "token", expiresIn: 3600 };

const inShell = (phoneShell: object) =>
  vi.stubGlobal("window", {
    location: new URL("https://app.example/"),
    phoneShell: { isNativePlatform: () => true, ...phoneShell },
  });

const pluginOf = (operations: object) => inShell({ Plugins: { SanvelNativeSession: operations } });

beforeEach(() => {
  vi.useFakeTimers();
});

// A bad `guest` or `guestOutcome` is dropped and the sign-in goes on, while a bad id, token or
// duration fails the whole reply. `toEqual` takes an undefined field for a missing one, so the
// second row expects nothing beyond GRANT.
test.each([
  {
    reply: { guest: true, guestOutcome: "merged" },
    grant: { guest: true, guestOutcome: "merged" },
  },
  { reply: { guest: "true", guestOutcome: "deleted" }, grant: {} },
  { reply: { expiresIn: 0 }, grant: null },
  { reply: { expiresIn: Number.POSITIVE_INFINITY }, grant: null },
  { reply: { userId: "anna" }, grant: null },
  { reply: { accessToken: "" }, grant: null },
])("a session with $reply is taken as $grant", ({ reply, grant }) => {
  const read = () => validateNativeSessionReply({ ...GRANT, ...reply });
  if (grant) expect(read()).toEqual({ ...GRANT, ...grant });
  else expect(read).toThrow("INVALID_RESPONSE");
});

test.each([
  { operation: "signInWithApple", seconds: 200, isCancelled: true },
  { operation: "signInWithGoogle", seconds: 200, isCancelled: true },
  { operation: "startGuest", seconds: 45, isCancelled: true },
  { operation: "reviewLogin", seconds: 45, isCancelled: true },
  { operation: "revokeSession", seconds: 45, isCancelled: false },
] as const)("$operation is given $seconds s", async ({ operation, seconds, isCancelled }) => {
  const cancelSignIn = vi.fn(async () => ({}));
  // The operation never settles, so only the time limit can end it.
  pluginOf({ [operation]: () => new Promise(() => {}), cancelSignIn });
  const onEnd = vi.fn();
  // The `catch` has to be attached before the clock moves, or the rejection would go unhandled.
  nativeSessionBridge()[operation]().catch(onEnd);

  await vi.advanceTimersByTimeAsync(seconds * 1000 - 1);
  expect(onEnd).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(onEnd.mock.lastCall).toMatchObject([{ name: "SignInTimeoutError", code: "TIMEOUT" }]);
  // `revokeSession` is limited without an `onTimeout`: there is no open sign-in to call off.
  expect(cancelSignIn).toHaveBeenCalledTimes(isCancelled ? 1 : 0);
});

test("a shell that doesn't list the plugin is asked by name", async () => {
  const nativePromise = vi.fn(async () => GRANT);
  inShell({ nativePromise });
  const login = { login: "reviewer", password: "secret" };

  expect(await nativeSessionBridge().reviewLogin(login)).toEqual(GRANT);
  expect(nativePromise).toHaveBeenCalledWith("SanvelNativeSession", "reviewLogin", login);
  // With neither a plugin nor `nativePromise` the bridge throws at once, before any operation is
  // called.
  inShell({});
  expect(nativeSessionBridge).toThrow("UNCONFIGURED");
});

// A missing operation and one that the shell calls unimplemented end alike, so callers need to
// know one error only. A cancelled sign-in keeps its own error.
test.each([
  { plugin: {}, error: "UNCONFIGURED" },
  { plugin: { code: "UNIMPLEMENTED" }, error: "UNCONFIGURED" },
  { plugin: { code: "CANCELLED" }, error: "no" },
])("signing in with Google where the shell has $plugin: $error", async ({ plugin, error }) => {
  const signInWithGoogle = async () => Promise.reject(Object.assign(new Error("no"), plugin));
  pluginOf("code" in plugin ? { signInWithGoogle } : {});

  await expect(nativeSessionBridge().signInWithGoogle()).rejects.toThrow(error);
});
