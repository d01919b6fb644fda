/*
 * Checks the start of the web app in a plain browser: which ways to sign in are offered, how a
 * letter's token is taken from the address, and how an earlier session is resumed. A stubbed
 * window, memory storage and a fake network stand in for the browser and the server. The module
 * under test keeps its state between calls, so the order of calls within a test matters.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { fakeNetwork, inTurn, type Outcome } from "../../core/api/testing";
import { webSessionProvider } from "../../core/host/web-session";
import { leaveWebSession } from "../../core/session/sign-in";
import { memoryStorage } from "../../core/util/testing";
import { SESSION } from "./testing";
import {
  askForWebSessionEarly,
  handOffWebSession,
  openWebDoor,
  resumeWebSession,
  takeWebEmailLinkToken,
  webEmailSignInOffered,
  webGoogleClientId,
  webSignInInsteadOfNoInitData,
  webTelegramSignInOffered,
} from "./web-door";

/**
 * Replaces the whole window, so code under test sees only location, history and what host adds.
 * Call it again to move to another address.
 */
function openPage(address = "/", host: object = {}) {
  const location = new URL(address, "https://sanvel.example");
  const history = {
    state: "kept",
    // Resolves the path against the current address and writes it back, so a test can read the
    // result from the location it was given.
    replaceState: (_: unknown, __: string, path: string) => {
      location.href = new URL(path, location).href;
    },
  };
  vi.stubGlobal("window", { location, history, ...host });
  return location;
}

beforeEach(() => {
  vi.stubGlobal("localStorage", memoryStorage());
  vi.stubGlobal("sessionStorage", memoryStorage());
  openPage();
  // Vitest runs a function returned from beforeEach after the test, so an installed session
  // doesn't reach the next one.
  return leaveWebSession;
});

/**
 * Reads what the last call of webSignInInsteadOfNoInitData stored, so it must come after that
 * call.
 */
const offered = () => [webTelegramSignInOffered(), webGoogleClientId(), webEmailSignInOffered()];

// Only a real true counts: 1 and "true" are refused. A client id fails with a space in it or with
// 201 characters, one over the limit. Without webApp the other options count for nothing.
test.each<[name: string, answer: Outcome | object, isOpen: boolean, ways: unknown[]]>([
  [
    "all ways",
    { webApp: true, telegramSignIn: true, emailSignIn: true, googleSignIn: { clientId: "a.b-1" } },
    true,
    [true, "a.b-1", true],
  ],
  [
    "words for true",
    { webApp: true, telegramSignIn: 1, emailSignIn: "true", googleSignIn: { clientId: "a b" } },
    true,
    [false, null, false],
  ],
  ["closed", { telegramSignIn: true, emailSignIn: true }, false, [false, null, false]],
  [
    "a long id",
    { webApp: true, googleSignIn: { clientId: "a".repeat(201) } },
    true,
    [false, null, false],
  ],
  ["a failing server", 500, false, [false, null, false]],
  ["no connection", "offline", false, [false, null, false]],
])("what the site offers: %s", async (_, answer, isOpen, ways) => {
  // Plain objects become a JSON body; a status or "offline" goes to the fake network as it is.
  const isBody = typeof answer === "object" && !(answer instanceof Response);
  fakeNetwork(() => (isBody ? Response.json(answer) : (answer as Outcome)));
  expect(await webSignInInsteadOfNoInitData()).toBe(isOpen);
  expect(offered()).toEqual(ways);
});

test("inside the messenger the site isn't asked", async () => {
  openPage("/", { Telegram: { WebApp: { platform: "ios" } } });
  const calls = fakeNetwork(() => 200);
  expect(await webSignInInsteadOfNoInitData()).toBe(false);
  // The answer must come from the platform alone, before the options are requested.
  expect(calls).toEqual([]);
});

/**
 * Nine repeats give 45 characters, cut to the 43 the link pattern demands. They include the dash
 * and the underscore, which it must accept too.
 */
const TOKEN = "aB1-_".repeat(9).slice(0, 43);

// The refused ones have 42 or 44 characters, a plus sign, or a longer name that merely ends in the
// right one.
test.each([
  [`/?a=1#email-sign-in=${TOKEN}`, TOKEN],
  [`/?a=1#x=1&email-sign-in=${TOKEN}&y=2`, TOKEN],
  [`/?a=1#email-sign-in=${TOKEN.slice(1)}`, null],
  [`/?a=1#email-sign-in=${TOKEN}x`, null],
  [`/?a=1#email-sign-in=${TOKEN.slice(1)}+`, null],
  [`/?a=1#my-email-sign-in=${TOKEN}`, null],
])("a letter's link leaves no trace: %s", (address, token) => {
  const location = openPage(address);
  const params = { "email-sign-in": TOKEN, tgWebAppVersion: "8.0" };
  // The bridge's copy holds the token in each case, but it is removed only when the address yields
  // one too. Its other entries must survive.
  sessionStorage.setItem("__telegram__initParams", JSON.stringify(params));

  expect(takeWebEmailLinkToken()).toBe(token);
  expect(location.hash === "").toBe(token !== null);
  expect(location.search).toBe("?a=1");
  const left = JSON.parse(sessionStorage.getItem("__telegram__initParams") ?? "");
  expect("email-sign-in" in left).toBe(token === null);
  expect(left.tgWebAppVersion).toBe("8.0");
});

describe("somebody who was here before", () => {
  beforeEach(() => {
    vi.useFakeTimers();
    return () => vi.useRealTimers();
  });

  /** Long enough for every try, and too short for the next renewal. */
  async function endOf<T>(work: Promise<T>): Promise<T> {
    // The work has already begun when it is passed in. Time must move before it is awaited, or its
    // waits between tries would never end.
    await vi.advanceTimersByTimeAsync(10_000);
    return work;
  }

  test("is signed in by their cookie, though not on the way in from a letter", async () => {
    const calls = fakeNetwork(() => Response.json(SESSION));
    expect(await endOf(openWebDoor(true))).toEqual({ emailLink: null, session: SESSION });
    expect(webSessionProvider()).not.toBeNull();
    expect(await openWebDoor(false)).toBeNull();

    openPage(`/#email-sign-in=${TOKEN}`);
    // A letter may belong to another account, so the cookie isn't asked: the count stays at the
    // one call from before.
    expect(await endOf(openWebDoor(true))).toEqual({ emailLink: TOKEN, session: null });
    expect(calls).toHaveLength(1);
  });

  // A 401 is an answer and ends the asking at once. Failures are tried three times, with waits of
  // 1000 and then 2000 ms, hence calls at 0, 1000 and 3000.
  test.each<[name: string, outcomes: Outcome[], isIn: boolean, askedAt: number[]]>([
    ["nobody", [401], false, [0]],
    ["two failures", [500, "offline", Response.json(SESSION)], true, [0, 1000, 3000]],
    ["only failures", [500], false, [0, 1000, 3000]],
  ])("is asked for patiently: %s", async (_, outcomes, isIn, askedAt) => {
    const calls = fakeNetwork(inTurn(...outcomes));
    const session = await endOf(resumeWebSession());
    expect(session !== null).toBe(isIn);
    expect(calls.map(({ at }) => at)).toEqual(askedAt);
  });

  test("is asked for along with the site's options, and then not again", async () => {
    const calls = fakeNetwork(() => Response.json(SESSION));
    askForWebSessionEarly();
    // Resuming takes the early request's answer instead of sending its own, which leaves one call.
    expect(await endOf(resumeWebSession())).toEqual(SESSION);
    expect(calls).toHaveLength(1);

    openPage(`/#email-sign-in=${TOKEN}`);
    askForWebSessionEarly();
    // Gives a request time to go out, so that the unchanged count proves none was sent.
    await endOf(Promise.resolve());
    expect(calls).toHaveLength(1);
  });

  test("a session that was just handed over is taken without a call, once", async () => {
    const calls = fakeNetwork(() => 401);
    handOffWebSession(SESSION);
    expect(await endOf(resumeWebSession())).toEqual(SESSION);
    expect(calls).toEqual([]);
    // The first resume used up the handed-over session, so this one asks the server and gets the
    // 401.
    expect(await endOf(resumeWebSession())).toBeNull();
  });
});
