/*
 * Plays a page reload: each test starts with storage that holds what the last sign-in left for the
 * next page, no current session and a stubbed window. The tests then resume the session and follow
 * a call made under its name until a real token comes or the session ends. The last one varies how
 * the page was opened, since that decides whether the kept person may go on.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { request } from "../api/request";
import { memoryStorage } from "../util/testing";
import { isSessionName, keepForNextPage, resumeLastSession } from "./last-session";
import { clearCurrentSession, currentSession, setCurrentSession } from "./scope";
import { clearStoredSession } from "./sign-in";

const ID = "3f1f4a52-8f5e-4c39-9d4e-000000000001";
/**
 * The token has three parts between dots, and only the middle one may be kept. The last spells
 * "secret", so a search of the storage shows whether it got there.
 */
const ANNA = {
  accessToken: `head.${btoa('{"sub":"anna"}')}.secret-signature`,
  expiresIn: 3600,
  user: { id: 700_001, first_name: "Анна" },
  profileExists: true,
  profile: { id: ID, status: "active" as const, locale: "ru" as const },
};

function openPage(address = "/", host: object = {}) {
  // This comes first because `resumeLastSession` gives null while anybody is signed in.
  clearCurrentSession(true);
  const page = { location: new URL(address, "https://app.example/"), ...host };
  // A window that is its own parent is a page in no frame.
  vi.stubGlobal("window", Object.assign(page, { parent: page }));
}

const openedBy = (user: object) => ({
  Telegram: { WebApp: { initData: `user=${encodeURIComponent(JSON.stringify(user))}` } },
});

beforeEach(() => {
  vi.stubGlobal("localStorage", memoryStorage());
  vi.stubGlobal("sessionStorage", memoryStorage());
  openPage();
  keepForNextPage(ANNA);
});

test("a new page goes on as whoever was here last, and their calls wait for the token", async () => {
  const fetch = vi.fn(async (_address: string, _init: RequestInit) => new Response("{}"));
  vi.stubGlobal("fetch", fetch);
  const last = resumeLastSession();
  expect(currentSession()).toMatchObject({ provider: "telegram", accountId: ID });
  expect(JSON.stringify([last, { ...localStorage }])).not.toContain("secret");

  const answer = request("/v1/me/stats", {}, last?.accessToken);
  // One turn of the timers lets the request get as far as it can; without it, an unsent call would
  // prove nothing.
  await new Promise((resolve) => setTimeout(resolve));
  expect(fetch).not.toHaveBeenCalled();

  // The same provider and account keep the epoch, so the waiting call still belongs to the session
  // and goes out with the new token.
  setCurrentSession({ provider: "telegram", accountId: ID, accessToken: "new", expiresIn: 60 });
  await answer;
  const { headers } = fetch.mock.calls[0]?.[1] ?? {};
  expect(new Headers(headers).get("authorization")).toBe("Bearer new");
});

test("calls of a resumed session that turns out to be over are never sent", async () => {
  const fetch = vi.fn();
  vi.stubGlobal("fetch", fetch);
  const answer = request("/v1/me/stats", {}, resumeLastSession()?.accessToken);
  clearStoredSession("web.expired");
  await expect(answer).rejects.toThrow("SESSION_RETIRED");
  expect(fetch).not.toHaveBeenCalled();
  // The kept person is gone as well, or the next page would resume a session that is over.
  expect(resumeLastSession()).toBeNull();
});

test.each([
  { who: "the same messenger user", host: openedBy({ id: 700_001 }), isResumed: true },
  { who: "another messenger user", host: openedBy({ id: 700_002 }), isResumed: false },
  {
    who: "a messenger that hasn't said who it is",
    address: "/#tgWebAppVersion=8",
    isResumed: false,
  },
  { who: "the link of a sign-in letter", address: "/#email-sign-in=abc", isResumed: false },
])("opened by $who, it goes on: $isResumed", ({ address, host, isResumed }) => {
  // `openPage` leaves the storage alone, so the person kept before the test is still there to be
  // compared with the opener's id.
  openPage(address, host);
  expect(isSessionName(resumeLastSession()?.accessToken)).toBe(isResumed);
});
