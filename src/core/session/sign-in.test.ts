/*
 * Takes signing in through its whole life: retries, restoring, renewal, expiry, refusal and
 * deletion. The first test talks to a real test server over real time, to see the headers and
 * pauses as they arrive there. The others have a fake clock and a fake network, which notes when
 * each call was made. All of them share the module's state, so the session and the storage are set
 * back before every test.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { signInitData } from "../../../server/init-data";
import { openTestServer } from "../../../server/testing";
import { request } from "../api/request";
import { endOf, fakeNetwork, inTurn, type Outcome } from "../api/testing";
import { onWebSessionEnded } from "../host/web-session";
import { memoryStorage, signIn } from "../util/testing";
import { getStoredAccessToken, storeAccessToken } from "./access-token";
import { currentSession, staleSessionSite } from "./scope";
import {
  accountSignInResumed,
  authenticateWithTelegram,
  endSessionAfterAccountDeletion,
  installWebSession,
  lastLoginRefused,
  leaveWebSession,
  restoreSession,
} from "./sign-in";

const ANNA = "3f1f4a52-8f5e-4c39-9d4e-000000000001";
/**
 * Where `accountScopedKey` puts this account's speeches: the key, then "account", the provider and
 * the id.
 */
const MY_SPEECHES = `sanvel.speech.library.v1:account:telegram:${ANNA}`;

const answerFor = (accessToken: string, id = ANNA, expiresIn = 3600) => ({
  accessToken,
  expiresIn,
  user: { id: 1, first_name: "Анна" },
  profileExists: true,
  profile: { id, status: "active" as const, locale: "ru" as const },
});

/**
 * Without `initData` the window has no `Telegram` at all, as in a plain browser.
 */
const openedBy = (initData?: string) =>
  vi.stubGlobal("window", {
    location: new URL("https://app.example/"),
    ...(initData && { Telegram: { WebApp: { initData } } }),
  });

beforeEach(() => {
  vi.stubGlobal("localStorage", memoryStorage());
  // A web session and the mark of a deleted account live in the modules and not in the storage, so
  // new storage alone wouldn't end them.
  leaveWebSession();
  accountSignInResumed();
  openedBy();
});

test("a messenger user gets in although the server stumbles twice", async () => {
  const { url, send } = await openTestServer();
  const initData = signInitData(
    {
      user: JSON.stringify({ id: 700_001, first_name: "Анна" }),
      auth_date: String(Math.floor(Date.now() / 1000)),
    },
    "1000000001:local-bot",
  );
  openedBy(initData);
  // Taken before the stub goes in, which would otherwise call itself for ever.
  const { fetch } = globalThis;
  // The app asks for bare paths, which need the test server's address in front of them here.
  vi.stubGlobal("fetch", (path: string, init?: RequestInit) => fetch(new URL(path, url), init));
  // Two failures use up the first two tries, and the third gets through.
  await send("POST /local/faults", { path: "/v1/auth/telegram", status: 500, times: 2 });

  const { accessToken, profile } = await authenticateWithTelegram(initData);
  expect(currentSession()).toMatchObject({ provider: "telegram", accountId: profile.id });
  expect(localStorage.getItem("sanvel.accessToken")).toBe(accessToken);
  await request("/v1/bootstrap", {}, accessToken);

  const calls = (await send("GET /local/calls")).body;
  // The last call is the bootstrap; those before it are the three tries to sign in.
  const signIns = calls.slice(0, -1);
  const [first, second, third] = signIns.map(({ time }: { time: string }) => Date.parse(time));
  // The pauses are 400 and then 800 ms; ten less are accepted, as real clocks and timers are not
  // exact.
  expect(second - first).toBeGreaterThan(390);
  expect(third - second).toBeGreaterThan(790);

  const correlationId = signIns[0].headers["x-correlation-id"];
  expect(correlationId).toMatch(/^[\da-f-]{36}$/);
  // All tries of one sign-in share a correlation id, so the server can tell them from three
  // separate ones. The client header comes only with the calls made through `request`.
  for (const { headers } of signIns) {
    expect(headers).toMatchObject({ "x-correlation-id": correlationId });
    expect(headers).not.toHaveProperty("x-sanvel-client");
  }
  expect(calls.at(-1).headers).toMatchObject({
    "x-sanvel-client": "telegram-miniapp/0.5.170",
    "x-correlation-id": correlationId,
  });
});

describe("with a clock and a network of its own", () => {
  beforeEach(() => {
    vi.useFakeTimers();
    // Vitest runs a function returned from `beforeEach` as the clean-up after each test.
    return () => vi.useRealTimers();
  });

  // `triesAt` is in milliseconds from the start: 0, then 400, then 400 + 800 = 1200. A 401 is
  // final and isn't tried again. An answer that doesn't fit the schema counts as a failure like a
  // 503, and the error of the last try is the one reported. With a single outcome, "offline" is
  // repeated for all three tries.
  test.each<{ outcomes: Outcome[]; triesAt: number[]; error: object }>([
    {
      outcomes: [Response.json({ error: "TOO_OLD", code: "INIT_DATA" }, { status: 401 })],
      triesAt: [0],
      error: { status: 401, code: "INIT_DATA", message: "TOO_OLD:INIT_DATA" },
    },
    {
      outcomes: [Response.json({ ...answerFor("new"), profile: {} }), 503, 502],
      triesAt: [0, 400, 1200],
      error: { status: 502, message: "API request failed (502)" },
    },
    {
      outcomes: ["offline"],
      triesAt: [0, 400, 1200],
      error: { message: "Failed to fetch (network)" },
    },
  ])("a sign-in that fails says why: $error.message", async ({ outcomes, triesAt, error }) => {
    const calls = fakeNetwork(inTurn(...outcomes));

    // `endOf` gives the error back as a value, so the tries and the session can be looked at
    // afterwards.
    expect(await endOf(authenticateWithTelegram("signed"))).toMatchObject(error);
    expect(calls.map(({ at }) => at)).toEqual(triesAt);
    expect(currentSession()).toBeNull();
  });

  test("an older sign-in doesn't push out whoever has signed in since", async () => {
    fakeNetwork(async () => {
      // Boris signs in while the answer is still on its way. That moves the generation, so the
      // older sign-in has to stop before it stores anything.
      signIn("boris");
      return Response.json(answerFor("new"));
    });
    const end = await endOf(authenticateWithTelegram("signed"));

    expect(staleSessionSite(end)).toBe("generation");
    expect(currentSession()?.accountId).toBe("boris");
  });

  test("a stored token brings the person back at the next start", async () => {
    storeAccessToken("old");
    const calls = fakeNetwork(() => Response.json(answerFor("new")));

    expect(await endOf(restoreSession())).toMatchObject({ profile: { id: ANNA } });
    // The old token only serves to ask for a new one, which then takes its place in the storage.
    expect(calls[0]?.headers.get("authorization")).toBe("Bearer old");
    expect(localStorage.getItem("sanvel.accessToken")).toBe("new");
  });

  test("a server that fails doesn't sign anybody out", async () => {
    storeAccessToken("old");
    fakeNetwork(() => 500);

    const message = "Session refresh failed (500)";
    expect(await endOf(restoreSession())).toMatchObject({ status: 500, message });
    // A 500 says nothing about the token, so it stays for the next start; only a refusal may
    // remove it.
    expect(getStoredAccessToken()).toBe("old");
  });

  // Both ways end in a 401, once while restoring and once in an ordinary call. Neither is a
  // sign-out by the person, so what they have written has to outlast the gap until they are back.
  test.each<{ when: string; expire: () => Promise<unknown> }>([
    { when: "at the start", expire: () => restoreSession() },
    { when: "in the middle", expire: () => request("/v1/me/stats", {}, getStoredAccessToken()) },
  ])("a sign-in that expires $when leaves the person their own texts", async ({ expire }) => {
    openedBy("signed");
    fakeNetwork(() => Response.json(answerFor("first")));
    await endOf(authenticateWithTelegram("signed"));
    localStorage.setItem(MY_SPEECHES, "my speeches");

    // Every address now answers 401, the messenger sign-in included, so the session can't be saved
    // by signing in again.
    fakeNetwork(() => 401);
    await endOf(expire());
    expect(currentSession()).toBeNull();
    expect(localStorage.getItem("sanvel.accessToken")).toBeNull();

    fakeNetwork(() => Response.json(answerFor("second")));
    await endOf(authenticateWithTelegram("signed"));
    // The second sign-in is by the same account, so clearing out other people's data passes over
    // this key. Another id would be another owner.
    expect(localStorage.getItem(MY_SPEECHES)).toBe("my speeches");
  });

  test("refused messenger data is left alone for ten seconds", async () => {
    openedBy("signed");
    const calls = fakeNetwork(() => 401);
    const signIns = () => calls.filter(({ url }) => url === "/v1/auth/telegram").length;
    // Each round signs in again first, because a refused sign-in has cleared the session of the
    // round before.
    const refuse = () => endOf(request("/v1/me/stats", {}, signIn("anna")));

    // The call gets a 401, the messenger data is tried once and refused too, and the session is
    // cleared. The waiting call therefore ends as stale and not with its own 401.
    expect(staleSessionSite(await refuse())).toBe("scope.cleared.telegram.refused");
    expect([signIns(), lastLoginRefused()]).toEqual([1, true]);
    // Within the ten seconds nothing is tried with the messenger data, so the call's own 401 comes
    // through.
    expect(await refuse()).toMatchObject({ status: 401 });
    expect(signIns()).toBe(1);
    // This moves the date without running timers; the pause is measured by the date.
    vi.setSystemTime(Date.now() + 10_000);
    await refuse();
    expect(signIns()).toBe(2);
  });

  test("a deleted account is not signed in again", async () => {
    openedBy("signed");
    const calls = fakeNetwork(() => 401);
    signIn("anna");
    endSessionAfterAccountDeletion();
    // The window still holds messenger data that could open a session, so the list of calls has to
    // show that no sign-in followed the 401.
    await endOf(request("/v1/me/stats"));

    expect(calls.map(({ url }) => url)).toEqual(["/v1/me/stats"]);
    expect(localStorage.getItem("sanvel.accessToken")).toBeNull();
  });

  // The rows fit a renewal 90 s before the end, but no sooner than after 30 s and no later than
  // after a day: 3600 - 90 = 3510, 100 - 90 = 10 is raised to 30, and 90 days are cut to 86,400 s.
  test.each([
    { expiresIn: 100, renewedAfter: 30 },
    { expiresIn: 3600, renewedAfter: 3510 },
    { expiresIn: 90 * 86_400, renewedAfter: 86_400 },
  ])("a web session of $expiresIn s is renewed after $renewedAfter s", async (row) => {
    const provider = vi.fn(async () => answerFor("new"));
    installWebSession(answerFor("old", ANNA, row.expiresIn), provider);

    // One millisecond short of the time nothing may have happened; the next one has to bring the
    // renewal.
    await vi.advanceTimersByTimeAsync(row.renewedAfter * 1000 - 1);
    expect(provider).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1);
    expect(provider).toHaveBeenCalledOnce();
    expect(getStoredAccessToken()).toBe("new");
    // The token of a web session is kept in memory only, so `getStoredAccessToken` knows it while
    // the local storage doesn't.
    expect(localStorage.getItem("sanvel.accessToken")).toBeNull();
  });

  test("the end of a web session is told to its listeners, a failed renewal isn't", async () => {
    const onEnded = vi.fn();
    const stop = onWebSessionEnded(onEnded);
    fakeNetwork(() => 401);
    // A variable, so that the installed provider can change its answer halfway. A rejection means
    // that nobody knows whether the session still stands; null means that it is over.
    let answer: () => Promise<null> = async () => Promise.reject(new Error("offline"));
    installWebSession(answerFor("old"), () => answer());

    await endOf(request("/v1/me/stats", {}, "old"));
    // The renewal couldn't be asked for, so the person stays signed in with the old token and no
    // listener hears of it.
    expect([currentSession()?.accessToken, onEnded.mock.calls.length]).toEqual(["old", 0]);
    answer = async () => null;
    await endOf(request("/v1/me/stats", {}, "old"));
    expect([currentSession(), onEnded.mock.calls.length]).toEqual([null, 1]);
    // The listeners are kept outside this test, so this one has to be taken off again.
    stop();
  });
});
