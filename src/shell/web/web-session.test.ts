/*
 * Checks how a browser session is renewed and how it ends, on fresh in-memory storages, a stubbed
 * `window` and a scripted network. The refresh tests tell apart the answers that mean nobody is
 * signed in from those that reject, and follow a request begun ahead by the page. The sign-out
 * tests start from an installed session, then look at what is left of it: the session itself, the
 * texts kept on the device, and the one `replace("/")` that leaves the page.
 */
import { beforeEach, describe, expect, onTestFinished, test, vi } from "vitest";
import { endOf, fakeNetwork, inTurn } from "../../core/api/testing";
import { currentSession } from "../../core/session/scope";
import { clearStoredSession, installWebSession } from "../../core/session/sign-in";
import { memoryStorage } from "../../core/util/testing";
import { readTextCoachDraft, saveTextCoachDraft } from "../../trainers/coach/draft-store";
import { readSpeechFavorites, saveSpeechFavorite } from "../../trainers/framework/speech-favorites";
import { readPrompterDraft, savePrompterDraft } from "../../trainers/prompter/prompter-draft";
import { DEFAULT_SOURCE } from "../../trainers/prompter/texts/source";
import { SESSION } from "./testing";
import { followSignOutOfOtherTabs, refreshWebSession, signOutOnSite } from "./web-session";

const replace = vi.fn();

beforeEach(() => {
  // The mock is shared by the tests, and the exact call counts below hold only if it starts from
  // zero.
  replace.mockClear();
  vi.stubGlobal("localStorage", memoryStorage());
  vi.stubGlobal("sessionStorage", memoryStorage());
  vi.stubGlobal("window", { location: { search: "", hash: "", replace } });
});

test.each([
  [401, "WEB_SESSION_UNKNOWN"],
  [404, undefined],
  [403, "WEB_APP_TEAM_ONLY"],
])("%i %s: nobody is signed in here", async (status, error) => {
  // With `undefined` the body is `{}`, so the 404 is decided by its status alone, while the 403
  // needs its code.
  fakeNetwork(() => Response.json({ error }, { status }));
  expect(await refreshWebSession()).toBeNull();
});

test("any other refusal may pass", async () => {
  fakeNetwork(() => Response.json({ error: "BUSY" }, { status: 403 }));
  // Null would tell the caller that nobody is signed in, so a 403 with another code has to reject.
  await expect(refreshWebSession()).rejects.toMatchObject({ status: 403, code: "BUSY" });
});

test("a refresh that hangs is given up, and the next one gets through", async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const calls = fakeNetwork(inTurn("silent", Response.json(SESSION)));

  // The rejection becomes a value at once: it has a handler from the start, and the error itself
  // can be matched later.
  const hanging = refreshWebSession().catch((error: unknown) => error);
  await vi.waitFor(() => expect(calls).toHaveLength(1));
  expect(await endOf(hanging)).toMatchObject({ name: "AbortError" });
  expect(await refreshWebSession()).toEqual(SESSION);
});

test("what the page has asked ahead is taken once", async () => {
  // Grants the lock at once by passing a truthy `{}`, so each refresh that goes through the locks
  // makes exactly one `request` call.
  const request = vi.fn(async (_name, _options, act) => act({}));
  vi.stubGlobal("navigator", { locks: { request } });
  const calls = fakeNetwork(() => Response.json(SESSION));
  // This `fetch` runs right here, so it is already the first of the counted network calls.
  window.__sanvelAsked = { refresh: Promise.resolve({ answer: fetch("/asked") }) };

  expect(await refreshWebSession()).toEqual(SESSION);
  expect([request.mock.calls.length, calls.length]).toEqual([0, 1]);

  expect(await refreshWebSession()).toEqual(SESSION);
  // Nothing is left ahead the second time: the lock calls go from 0 to 1, and the network calls
  // from 1 to 2.
  expect([request.mock.calls.length, calls.length]).toEqual([1, 2]);
});

describe("signing out", () => {
  // `void` drops the return value, as Vitest would run a function returned from the hook as its
  // teardown.
  beforeEach(() => void installWebSession(SESSION, async () => SESSION));

  test("tells the server whose session ends, and leaves", async () => {
    sessionStorage.setItem("sanvel.web.telegramSignIn", "{}");
    const calls = fakeNetwork(() => new Response(null, { status: 204 }));
    // `expect.fail` stands in for the report, so any message to the person fails the test.
    await signOutOnSite(false, expect.fail);
    expect(calls[0]?.headers.get("authorization")).toBe("Bearer token");
    expect([currentSession(), sessionStorage.length]).toEqual([null, 0]);
    expect(replace).toHaveBeenCalledExactlyOnceWith("/");
  });

  test("takes what was written along, and a session that ran out doesn't", async () => {
    // The favorites are read and saved by access token, so this one carries an account in its
    // payload, unlike the plain `token` of `SESSION`.
    const payload = btoa(JSON.stringify({ sub: "anna" }));
    const session = { ...SESSION, accessToken: `test.${payload}.1` };
    installWebSession(session, async () => session);
    const listTexts = () => [
      readTextCoachDraft("situation")?.draft,
      readPrompterDraft()?.freeform,
      readSpeechFavorites(session.accessToken).length,
    ];
    const notes = { context: "", listener: "", purpose: "", saveToHistory: true };
    const answer = { ...notes, inputMode: "text", draft: "Добрый день" } as const;
    saveTextCoachDraft("situation", { ...answer, scenarioId: "raise", isTranscript: false });
    savePrompterDraft({ ...DEFAULT_SOURCE, freeform: "Завтрашняя речь" });
    const favorite = { id: "1", title: "Речь", text: "Друзья!", savedAt: "" };
    saveSpeechFavorite(session.accessToken, favorite);

    clearStoredSession("web.expired");
    installWebSession(session, async () => session);
    expect(listTexts()).toEqual(["Добрый день", "Завтрашняя речь", 1]);

    fakeNetwork(() => new Response(null, { status: 204 }));
    await signOutOnSite(false, expect.fail);
    // Without signing in again, the texts could seem gone merely because no session is there to
    // read them.
    installWebSession(session, async () => session);
    expect(listTexts()).toEqual([undefined, undefined, 0]);
  });

  // The message names the account that left. Either way the session here ends, but the draft goes
  // only if it belonged to that account; after `boris` leaves, it is back at the next sign-in.
  test.each([
    { whose: "the same account", leaver: SESSION.profile.id, left: undefined },
    { whose: "another account", leaver: "boris", left: "Завтрашняя речь" },
  ])("of $whose in another tab leaves of the texts here: $left", async ({ leaver, left }) => {
    savePrompterDraft({ ...DEFAULT_SOURCE, freeform: "Завтрашняя речь" });
    // A channel doesn't hear its own messages, so a second object of the same name plays the other
    // tab.
    const otherTab = new BroadcastChannel("sanvel-web-sign-out");
    onTestFinished(() => otherTab.close());
    followSignOutOfOtherTabs();
    otherTab.postMessage(leaver);
    await vi.waitFor(() => expect(replace).toHaveBeenCalledExactlyOnceWith("/"));
    expect(currentSession()).toBeNull();
    installWebSession(SESSION, async () => SESSION);
    expect(readPrompterDraft()?.freeform).toBe(left);
  });

  test("waits for the server, unless there is nothing to come back to", async () => {
    fakeNetwork(() => "offline");
    const report = vi.fn();
    await signOutOnSite(false, report);
    expect(report).toHaveBeenCalledExactlyOnceWith(
      "Не получилось выйти. Проверьте интернет и попробуйте ещё раз.",
    );
    expect([currentSession()?.accessToken, replace.mock.calls.length]).toEqual(["token", 0]);

    // The server still can't be reached, but `true` lets the sign-out go on past that failure.
    await signOutOnSite(true, expect.fail);
    expect([currentSession(), replace.mock.calls.length]).toEqual([null, 1]);
  });
});
