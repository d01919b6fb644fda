/*
 * Plays the phone shell, the network and the clock, and checks what a "native" session may ask,
 * where its calls go and how its token is renewed. The setup puts a shell bridge on a stubbed
 * `window`; a test then sends calls and takes the outcome, answer or error alike, from `endOf`.
 * The list from `fakeNetwork` holds what really went out, so an empty one proves that a call was
 * stopped beforehand. `refreshSession` is shared, so a test that needs a renewal sets its reply
 * first.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { clearCurrentSession, currentSession, staleSessionSite } from "../session/scope";
import { authenticateWithTelegram, restoreSession } from "../session/sign-in";
import { onSectionUnavailable } from "../telemetry/section-unavailable";
import { memoryStorage, signIn } from "../util/testing";
import { aiConsentGate } from "./ai-consent-gate";
import { coachRequest } from "./coach-request";
import { runIfNativeRouteExists } from "./native-routes";
import { request } from "./request";
import { endOf, fakeNetwork, type SentCall } from "./testing";

const ANNA = "3f1f4a52-8f5e-4c39-9d4e-000000000001";
const MY_SPEECHES = `sanvel.speech.library.v1:account:native:${ANNA}`;
const refreshSession = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal("localStorage", memoryStorage());
  // Platform, version, build, bridge and store come back in the client header checked below:
  // "android-hybrid/1.4.0+57 bridge/3 store/site".
  const info = {
    platform: "android",
    bridgeVersion: 3,
    appVersion: "1.4.0",
    build: "57",
    osVersion: "15",
    store: "site",
    capabilities: {},
  };
  vi.stubGlobal("window", {
    location: new URL("https://app.example/"),
    phoneShell: {
      isNativePlatform: () => true,
      Plugins: {
        SanvelNativeShell: { info: async () => info },
        SanvelNativeSession: { refreshSession },
      },
    },
  });
  clearCurrentSession();
});

const signInOnPhone = (guest = false) => signIn(ANNA, { provider: "native", guest });
const bearerOf = ({ headers }: SentCall) => headers.get("authorization")?.slice("Bearer ".length);

test("calls go to the phone apps' own paths, over a secure address", async () => {
  const calls = fakeNetwork(() => 200);
  await endOf(request("/v1/me/stats", {}, signInOnPhone()));

  // `findNativePath` has put "/native" into the path. The host is the production one, as
  // `primaryOrigin` passes over the build's own setting for a phone.
  expect(calls).toMatchObject([{ url: "https://api.sanvel.example/v1/native/me/stats" }]);
  expect(calls[0]?.headers.get("x-sanvel-client")).toBe(
    "android-hybrid/1.4.0+57 bridge/3 store/site",
  );
});

test("a part that the phone app lacks is said to be missing, unless nobody asked for it", async () => {
  const calls = fakeNetwork(() => 200);
  const onMissing = vi.fn();
  const stop = onSectionUnavailable(onMissing);
  const token = signInOnPhone();
  const missing = { name: "NativeOperationUnavailableError" };

  // The lookup throws before `request` enters its retry loop, so the gap is reported once and not
  // once for each try.
  expect(await endOf(request("/v1/nowhere", {}, token))).toMatchObject(missing);
  expect(onMissing).toHaveBeenCalledOnce();
  expect(await endOf(request("/v1/nowhere", {}, token, { silent: true }))).toMatchObject(missing);
  const prefetch = vi.fn();
  // The first path is missing and its task is skipped without a word; the second exists, so
  // `prefetch` runs once in all.
  await runIfNativeRouteExists(token, "/v1/nowhere", prefetch);
  await runIfNativeRouteExists(token, "/v1/stories", prefetch);

  expect(onMissing).toHaveBeenCalledOnce();
  expect(prefetch).toHaveBeenCalledOnce();
  expect(calls).toEqual([]);
  stop();
});

test("a guest is asked to sign in before most calls", async () => {
  const calls = fakeNetwork(() => 200);
  const token = signInOnPhone(true);
  const refused = { status: 403, code: "GUEST_SIGN_IN_REQUIRED" };

  expect(await endOf(request("/v1/me/stats", {}, token))).toMatchObject(refused);
  expect(await endOf(coachRequest("/v1/speech/turn", {}, token))).toMatchObject(refused);
  // This path is on the guests' list, so it makes up the single call counted below.
  expect(await endOf(request("/v1/bootstrap", {}, token))).toMatchObject({ status: 200 });
  expect(calls).toHaveLength(1);
});

// A `reply` that is an Error is thrown by the shell; any other is its answer. `replace` changes
// the first "1" only, so "3f1f4a52" becomes "3f2f4a52", which is another account. The code in the
// last row is one that `request` takes as final, so the error comes out without another try.
test.each([
  {
    what: "an expired token is renewed by the phone",
    reply: { userId: ANNA, accessToken: "new", expiresIn: 3600 },
    end: { status: 200 },
  },
  {
    what: "somebody else's token ends the session",
    reply: { userId: ANNA.replace("1", "2"), accessToken: "new", expiresIn: 3600 },
    end: { site: "refresh.user" },
  },
  {
    what: "a phone that wants a new sign-in ends the session",
    reply: Object.assign(new Error(), { code: "AUTHENTICATION_REQUIRED" }),
    end: { site: "scope.cleared.refresh.auth" },
  },
  {
    what: "a phone that is not sure changes nothing",
    reply: Object.assign(new Error(), { code: "REFRESH_UNCERTAIN" }),
    end: { code: "REFRESH_UNCERTAIN" },
  },
])("$what", async ({ reply, end }) => {
  // The token from the sign-in is refused, which forces a renewal; only "new" gets through.
  fakeNetwork((call) => (bearerOf(call) === "new" ? 200 : 401));
  const token = signInOnPhone();
  localStorage.setItem(MY_SPEECHES, "my speeches");
  refreshSession.mockImplementation(async () => {
    if (reply instanceof Error) throw reply;
    return reply;
  });

  expect(await endOf(request("/v1/me/stats", {}, token))).toMatchObject(end);
  // Nobody has signed out by their own press.
  expect(localStorage.getItem(MY_SPEECHES)).toBe("my speeches");
});

test("a renewal that fails on the way signs nobody out", async () => {
  fakeNetwork((call) => (bearerOf(call) === "new" ? 200 : 401));
  // This error has none of the codes that `request` takes as final, so a read may try again, and
  // the second renewal succeeds.
  refreshSession
    .mockRejectedValueOnce(new Error("connection lost"))
    .mockResolvedValue({ userId: ANNA, accessToken: "new", expiresIn: 3600 });

  expect(await endOf(request("/v1/me/stats", {}, signInOnPhone()))).toMatchObject({ status: 200 });
  expect(currentSession()?.accessToken).toBe("new");
});

test("the messenger's ways of signing in are closed", async () => {
  const calls = fakeNetwork(() => 200);
  for (const end of [endOf(authenticateWithTelegram("signed")), endOf(restoreSession())]) {
    expect(staleSessionSite(await end)).toBe("other");
  }
  expect(staleSessionSite(await endOf(request("/v1/me/stats")))).toBe("bearer");
  expect(calls).toEqual([]);
});

test("nothing is sent to the coach before the person allows it", async () => {
  const calls = fakeNetwork(() => 200);
  const token = signInOnPhone();
  const analyze = () => endOf(coachRequest("/v1/speech/analyze", { method: "POST" }, token));

  // Nothing has been plugged into the gate yet, and the call must fail even so. This check has to
  // stay ahead of the first `plugIn`.
  expect(await analyze()).toBeInstanceOf(Error);
  const ensureAiConsent = vi.fn(async () => Promise.reject(new Error("declined")));
  aiConsentGate.plugIn(async () => ({ ensureAiConsent }));
  expect(await analyze()).toMatchObject({ message: "declined" });
  expect(ensureAiConsent).toHaveBeenCalledWith("/v1/speech/analyze", "POST", token);
  expect(calls).toEqual([]);

  aiConsentGate.plugIn(async () => ({ ensureAiConsent: async () => {} }));
  expect(await analyze()).toMatchObject({ status: 200 });
  // Unlike the stats path above, this one goes out as given, without "/native".
  expect(calls).toMatchObject([{ url: "https://coach.sanvel.example/v1/speech/analyze" }]);
});
