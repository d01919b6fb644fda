/*
 * Runs whole starts against a local test server and looks at the root afterwards: its screen, its
 * phase and what it holds of the person. openServer leads fetch to that server, openPage stands in
 * for the window, and openBrowser joins both with a stored token, so a test sets these up before
 * it calls runBoot. A second root on the same page plays a reload. Where the order of answers
 * matters, a test wraps fetch once more and holds an answer back until it calls give.
 */
import { beforeEach, describe, expect, onTestFinished, test, vi } from "vitest";
import { signInitData } from "../../../server/init-data";
import { openTestServer } from "../../../server/testing";
import { getBootstrap } from "../../api/start/bootstrap";
import { invalidateCache } from "../../core/api/cache";
import type { ScreenKey } from "../../core/screen-key";
import { clearCurrentSession, currentSession, setCurrentSession } from "../../core/session/scope";
import { leaveWebSession } from "../../core/session/sign-in";
import { memoryStorage, slowAnswer } from "../../core/util/testing";
import { saveResumePlace } from "../../ui/resume/resume-place";
import { markWelcomeSeen } from "../../ui/state/seen-marks";
import { createRoot, type Root } from "../root/root";
import { plugInMemberApp } from "./arrival-code";
import { runBoot } from "./run-boot";
// Otherwise it comes late, and finds a page that lacks what it wants to listen to.
import "./arrival";

// They only dress the page, and there is none.
vi.mock("../../core/device/profile", () => ({ applyDeviceProfile() {} }));
vi.mock("./messenger-frame", () => ({ prepareMessengerFrame() {} }));
vi.mock("../../ui/nav/tab-origin", () => ({ applyTabOrigin() {} }));
// Applies the change at once instead of animating it, so the screen can be checked as soon as the
// start ends.
vi.mock("../../ui/motion/run-screen-transition", () => ({
  runScreenTransition: (apply: (mode: string) => void) => apply("css"),
}));

const SESSION = "3f1f4a52-8f5e-4c39-9d4e-000000000001";

beforeEach(() => {
  vi.spyOn(console, "info").mockReturnValue();
  vi.stubGlobal("localStorage", memoryStorage());
  vi.stubGlobal("sessionStorage", memoryStorage());
  // The session and the cache live in modules, which outlast a single test; the fresh storages
  // alone wouldn't clear them.
  leaveWebSession();
  invalidateCache();
});

function openPage(address: string, host: object = {}) {
  const page = { location: new URL(address, "https://app.example/"), dispatchEvent() {}, ...host };
  // The page is its own parent, as a window is when no frame holds it.
  vi.stubGlobal("window", Object.assign(page, { parent: page }));
}

async function openServer() {
  const server = await openTestServer();
  const { fetch } = globalThis;
  // Only the path and the query of an address are kept, so relative addresses and those of another
  // origin both end at the test server.
  vi.stubGlobal("fetch", (address: string, init?: RequestInit) => {
    const { pathname, search } = new URL(address, server.url);
    return fetch(server.url + pathname + search, init);
  });
  const signUp = async (account: object) =>
    (await server.send("POST /local/accounts", account)).body;
  // A fault names a path and what goes wrong there: a status, how many times, or a delay in
  // milliseconds.
  const fail = (fault: object) => server.send("POST /local/faults", fault);
  return { ...server, signUp, fail };
}

/** A browser that has been here before, opened with a link. */
async function openBrowser({ onboarded = true, link = "" } = {}) {
  const server = await openServer();
  const { accessToken: token, accountId } = await server.signUp({ onboarded });
  // The stored token is what makes this a browser that has been here before. It is set for
  // newcomers too, who have an account but haven't finished onboarding.
  localStorage.setItem("sanvel.accessToken", token);
  openPage(`/?startapp=${link}`);
  return { ...server, root: createRoot(), token: String(token), accountId };
}

const screenOf = (root: Root) => root.screen.get().screen;

describe("a link leads", () => {
  // An `item__` link is the one row where both land on the same screen. The "n_0123" row goes
  // through the server's notification lookup, and ends where a start without a link does.
  test.each<[link: string, forMember: ScreenKey, forNewcomer: ScreenKey]>([
    ["", "home", "first_run_v9"],
    ["quiz", "home", "first_run_v9"],
    ["practice_hub", "practice_hub", "home"],
    ["trainer__rhetoric", "trainer", "home"],
    ["speech", "speech", "home"],
    [`my_practice__${SESSION}`, "practice_hub", "home"],
    [`coach_result__i__${SESSION}`, "trainer", "home"],
    [`coach_result__d__${SESSION}`, "coach_history", "first_run_v9"],
    [`item__${SESSION}`, "knowledge", "knowledge"],
    ["course__rhetoric", "courses", "home"],
    ["lead_gone", "knowledge", "home"],
    ["n_0123", "home", "first_run_v9"],
  ])("%s: a member to %s, somebody new to %s", async (link, forMember, forNewcomer) => {
    const member = await openBrowser({ link });
    await runBoot(member.root);
    expect(member.root.boot.get()).toMatchObject({ phase: "ready", isFinished: true });
    expect(screenOf(member.root)).toBe(forMember);

    // The newcomer's half has to begin without the member's session and marks, or they could
    // decide where it lands.
    leaveWebSession();
    sessionStorage.clear();
    const newcomer = await openBrowser({ link, onboarded: false });
    await runBoot(newcomer.root);
    expect(screenOf(newcomer.root)).toBe(forNewcomer);
  });

  test("to its screen once, and home after a reload; a link to one topic always works", async () => {
    const { root } = await openBrowser({ link: "retell" });
    await runBoot(root);
    expect(screenOf(root)).toBe("retell");
    // A new root with the same storage and address: the link is still there, but has been handled.
    const reloaded = createRoot();
    await runBoot(reloaded);
    expect(screenOf(reloaded)).toBe("home");

    openPage("/?startapp=trainer__rhetoric");
    // Unlike "retell" above, this link opens its topic on both starts.
    for (const visit of [createRoot(), createRoot()]) {
      await runBoot(visit);
      expect(screenOf(visit)).toBe("trainer");
      expect(visit.opening.get().trainerTopicId).toBe("rhetoric");
    }
  });

  test("to a promised book, after the stories around it", async () => {
    const { root, send, token } = await openBrowser();
    const { items } = (await send("GET /v1/knowledge/items", undefined, token)).body;
    const { id } = items.find(({ kind }: { kind: string }) => kind === "book");
    // The address can be set only now, since the link needs the book's id from the server.
    openPage(`/?startapp=lead_${id}`);
    await runBoot(root);
    // Home comes first with the stories pending, while the book and its tab already wait in
    // `opening`.
    expect(root.person.get().leadStoriesPending).toBe(true);
    expect(root.opening.get()).toMatchObject({ leadContentId: id, knowledgeTab: "books" });
    expect(screenOf(root)).toBe("home");

    // With the stories marked as seen, the same link leads straight to the book's tab.
    markWelcomeSeen(`lead_${id}`);
    const next = createRoot();
    await runBoot(next);
    expect(screenOf(next)).toBe("knowledge");
  });

  test("a friend to their topic, if friends may send topics", async () => {
    const { root, send } = await openBrowser({ link: "challenge_kitchen" });
    await send("POST /local/flags", { flags: { challenge_friend_v1: false } });
    await runBoot(root);
    expect(screenOf(root)).toBe("home");

    // The start that ended at home hasn't used the link up: with the flag on, the next one follows
    // it.
    await send("POST /local/flags", { flags: { challenge_friend_v1: true } });
    const next = createRoot();
    await runBoot(next);
    expect(screenOf(next)).toBe("trainer");
  });
});

describe("home", () => {
  test("stands at once from today's copy, and takes the fresh answer when it comes", async () => {
    const { root, send } = await openBrowser({ link: "trainer__rhetoric" });
    // This first start leaves today's copy behind. The flag is changed after it, so the copy and
    // the server's answer can be told apart.
    await runBoot(createRoot());
    await send("POST /local/flags", { flags: { retell_v1: false } });
    const road = slowAnswer<void>();
    // Taken before the stub below replaces it, so that other requests still reach the test server.
    const { fetch } = globalThis;
    vi.stubGlobal("fetch", async (address: string, init?: RequestInit) => {
      if (address.includes("/v1/bootstrap")) await road.answer;
      return fetch(address, init);
    });

    // Not awaited here: it can't end before `road` lets the bundle through.
    const start = runBoot(root);
    await vi.waitFor(() => expect(root.boot.get().phase).toBe("ready"));
    expect(root.data.get().flags).toMatchObject({ retell_v1: true });
    // The very same object, not just equal values: what home shows is still the copy.
    expect(root.data.get().flags).toBe(root.data.get().copyFlags);
    // Somebody who is on their way already is not called back.
    root.screen.set({ screen: "profile" });
    // The fresh answer brings the link to the trainer with it, but home is up and the person has
    // left it, so they stay on the profile.
    road.give();
    await start;
    expect(root.data.get().flags).toMatchObject({ retell_v1: false });
    expect(screenOf(root)).toBe("profile");
  });

  test("waits for the sign-in on a second visit too, and then stands from the copy", async () => {
    await openBrowser();
    await runBoot(createRoot());
    // Without a session in memory the next start has to ask for one again, while the copy is still
    // there.
    clearCurrentSession(true);

    // Two separate gates, so the time between the sign-in and the bundle can be looked at.
    const [signIn, bundle] = [slowAnswer<void>(), slowAnswer<void>()];
    const { fetch } = globalThis;
    const ask = vi.fn(async (address: string, init?: RequestInit) => {
      if (address.includes("/v1/auth/refresh")) await signIn.answer;
      if (address.includes("/v1/bootstrap")) await bundle.answer;
      return fetch(address, init);
    });
    vi.stubGlobal("fetch", ask);
    const root = createRoot();
    const start = runBoot(root);
    await expect.poll(() => ask.mock.calls.join()).toContain("/v1/auth/refresh");
    // The copy exists by now, but it isn't shown before it is known who has come.
    expect([currentSession(), root.boot.get().phase]).toEqual([null, "loading"]);

    signIn.give();
    await expect.poll(() => root.boot.get().phase).toBe("ready");
    // Home is ready while the bundle is still held back, so it can only stand from the copy.
    expect(root.boot.get().isDataSettled).toBe(false);
    bundle.give();
    await start;
  });

  test("is reached without a profile, which then offers to load it again", async () => {
    const { root, fail } = await openBrowser();
    // Both ways to a profile fail, and nine times each, so that further tries within the start
    // fail too.
    for (const path of ["/v1/bootstrap", "/v1/me"]) await fail({ path, status: 500, times: 9 });
    await runBoot(root);
    // A missing profile doesn't end the start in an error. The message goes to the person's state
    // instead.
    expect(root.boot.get()).toMatchObject({ phase: "ready", isFinished: true });
    expect(root.person.get().profileError).toBe("Профиль не загрузился. Проверьте интернет.");
  });
});

describe("without a way in", () => {
  const openMessenger = async () => {
    const server = await openServer();
    const user = JSON.stringify({ id: 700_001, first_name: "Анна" });
    // Signed with another key than the local bot's, which a later test uses, and dated 2001, so
    // the sign-in is refused.
    const initData = signInitData({ user, auth_date: "1000000000" }, "another-bot");
    openPage("/", { Telegram: { WebApp: { initData } } });
    return { ...server, root: createRoot() };
  };

  test("a refused sign-in is tried once more, and then said to have expired", async () => {
    const log = vi.spyOn(console, "error").mockReturnValue();
    const { root, send } = await openMessenger();
    await runBoot(root);
    // Two tries, but one line in the log.
    expect(log).toHaveBeenCalledOnce();
    expect(root.boot.get()).toMatchObject({ phase: "error", loginExpired: true });
    const calls = (await send("GET /local/calls?path=/v1/auth/telegram")).body;
    // The times are those the server noted, so the pause is measured between requests that really
    // arrived.
    const [first, second] = calls.map(({ time }: { time: string }) => Date.parse(time));
    expect(calls).toHaveLength(2);
    expect(second - first).toBeGreaterThanOrEqual(200);
  });

  test("a plain browser is asked to sign in, and the messenger to pass its data", async () => {
    await openServer();
    openPage("/");
    const root = createRoot();
    await runBoot(root);
    expect(root.boot.get()).toMatchObject({ phase: "web-sign-in", attempt: 1 });

    // Only now, after the browser's half has run in real time. The start below waits for launch
    // data, and the fake clock shortens that wait.
    vi.useFakeTimers();
    openPage("/", { Telegram: { WebApp: { platform: "ios" } } });
    let isOver = false;
    // Awaiting it here would hang, since its timers move only when the loop below advances the
    // clock.
    void runBoot(root).then(() => {
      isOver = true;
    });
    // Some of its code may come only after some of that time.
    while (!isOver) await vi.advanceTimersByTimeAsync(1000);
    vi.useRealTimers();
    // The second start on the same root, hence attempt 2.
    expect(root.boot.get()).toMatchObject({ phase: "error", error: "NO_INIT_DATA", attempt: 2 });
  });

  test("a new try takes over from one that still waits", async () => {
    const { root, fail } = await openBrowser();
    // Keeps the first start waiting for its sign-in long enough for the second to overtake it.
    await fail({ path: "/v1/auth/refresh", delayMs: 200 });
    const impatient = runBoot(root);
    await runBoot(root);
    // The overtaken start has to end quietly: if its BootOverError got out of runBoot, this line
    // would fail the test.
    await impatient;
    expect(root.boot.get()).toMatchObject({ phase: "ready", attempt: 2 });
  });
});

test.each([
  { who: "the same person goes on with it", telegramId: 700_001, name: "Анна" },
  { who: "another person gets their own account", telegramId: 700_002, name: "Борис" },
])("the messenger's sign-in stumbles and a session is stored: $who", async (row) => {
  const { signUp, fail, send } = await openServer();
  const anna = await signUp({ onboarded: true, telegramId: 700_001, name: "Анна" });
  // The stored session is Anna's in both rows; whose launch data the messenger passes is what
  // differs.
  localStorage.setItem("sanvel.accessToken", anna.accessToken);
  const user = JSON.stringify({ id: row.telegramId, first_name: row.name });
  // Launch data carries its time in seconds, and Date.now() gives milliseconds.
  const signedAt = String(Math.floor(Date.now() / 1000));
  const initData = signInitData({ user, auth_date: signedAt }, "1000000001:local-bot");
  openPage("/", { Telegram: { WebApp: { initData } } });
  await fail({ path: "/v1/auth/telegram", status: 502, times: 3 });

  const root = createRoot();
  await runBoot(root);
  const isAnna = row.name === "Анна";
  expect(root.person.get().firstName).toBe(row.name);
  // Equal for Anna and unequal for Boris, who must not end up in the account stored on the device.
  expect(currentSession()?.accountId === anna.accountId).toBe(isAnna);
  // Three sign-ins fail with 502. Anna's stored session then serves, so there is no fourth; Boris
  // needs a fourth, which the used-up fault lets through.
  expect((await send("GET /local/calls?path=/v1/auth/telegram")).body).toHaveLength(isAnna ? 3 : 4);
});

test("the server is asked for home's data while home's code is on its way, and only once", async () => {
  const { root, send } = await openBrowser();
  const asked = async () => (await send("GET /local/calls?path=/v1/bootstrap")).body;
  const code = slowAnswer<boolean>();
  plugInMemberApp(() => code.answer);
  // The plugged-in loader stays beyond this test, so one that answers at once is put back.
  onTestFinished(() => plugInMemberApp(async () => true));

  const start = runBoot(root);
  // The code is still held back here, so the request can't have waited for it.
  await expect.poll(asked).toHaveLength(1);
  code.give(true);
  await start;
  expect(root.boot.get()).toMatchObject({ phase: "ready", isDataSettled: true });
  // Still one: the start uses the early answer instead of asking again once the code is there.
  expect(await asked()).toHaveLength(1);
});

describe("the phone app", () => {
  async function openPhone(account: object) {
    const server = await openServer();
    const { accountId, accessToken } = await server.signUp(account);
    openPage("/", { phoneShell: { isNativePlatform: () => true } });
    // The session is set before the root is made, because the root gets the identity and the
    // bundle that the phone's sign-in has already found.
    const identity = setCurrentSession({
      provider: "native",
      accountId,
      accessToken,
      expiresIn: 3600,
    });
    const startAgain = vi.fn();
    const root = createRoot({ identity, bundle: await getBootstrap(accessToken), startAgain });
    return { root, accountId, startAgain };
  }

  test("begins with what its sign-in found", async () => {
    const { root } = await openPhone({ name: "Анна", onboarded: true });
    await runBoot(root);
    expect(root.person.get()).toMatchObject({ firstName: "Анна", isOnboarded: true });
    expect(screenOf(root)).toBe("home");

    const newcomer = await openPhone({ onboarded: false });
    await runBoot(newcomer.root);
    expect(screenOf(newcomer.root)).toBe("first_run_v9");
  });

  test("asks the phone again who is signed in, where it has to begin anew", async () => {
    const { root, startAgain } = await openPhone({ onboarded: true });
    await runBoot(root);
    expect(startAgain).not.toHaveBeenCalled();
    // The same root again: what it was given served the first start, and for a second one the
    // phone is asked through startAgain.
    await runBoot(root);
    expect(startAgain).toHaveBeenCalledOnce();
  });

  test("goes on where it was when the phone has ended its page", async () => {
    const { root, accountId } = await openPhone({ onboarded: true });
    saveResumePlace(accountId, "trainer", "profile");
    const takePageResume = async () => ({ reloaded: true });
    // Added to the shell that openPhone made. The plugin's answer says that the page was loaded
    // anew, which is when the saved place counts.
    Object.assign(window.phoneShell ?? {}, { Plugins: { SanvelNativeShell: { takePageResume } } });
    await runBoot(root);
    // Both saved values come back: the screen itself, and where the trainer returns to.
    expect(root.screen.get()).toMatchObject({ screen: "trainer", trainerReturn: "profile" });
  });
});
