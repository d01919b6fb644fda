/*
 * Drives the whole gate against a pretend phone, checking who ends up signed in, which screen
 * shows and what stays in storage. The phone's operations, the account's first data and fetch are
 * mocks, while sessions, local storage and the kept takes are the real modules. A test first says
 * what the phone will answer, then opens a gate and acts through its methods or through the guest
 * sign-in that the app uses. Answers given with a "Once" mock run out after one call, which is how
 * a failure is followed by a success.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { stringValue } from "../../api/readers";
import { getBootstrap } from "../../api/start/bootstrap";
import { noteClientUpgradeRequired } from "../../core/api/client-header";
import { ApiRequestError } from "../../core/api/errors";
import { request } from "../../core/api/request";
import { getSignOutHandler } from "../../core/bridge/sign-out";
import { takeGuestSavedNotice } from "../../core/guest-saved";
import type { ShellOperation } from "../../core/host/platform";
import { createKeptDraft } from "../../core/session/kept-draft";
import { clearCurrentSession, currentSession } from "../../core/session/scope";
import { refreshSessionOnce } from "../../core/session/sign-in";
import { slowAnswer } from "../../core/util/testing";
import { readPinnedTrainers, writePinnedTrainers } from "../../home/pins";
import { readSpeechFavorites, saveSpeechFavorite } from "../../trainers/framework/speech-favorites";
import { readQuizTrainerChoice } from "../../ui/state/home/quiz-trainer-choice";
import { createIndexedDbTakeStore } from "../../voice/offline/offline-take-store";
import { keepTake } from "../../voice/offline/offline-takes";
import type { AnalyzeRequest } from "../../voice/send/analyze-request";
import { currentGuestSignIn } from "../guest/guest-sign-in";
import { createGate, type Gate } from "./gate";
import { gateScreen, mayBeginAsGuest } from "./gate-state";

// The account's first data comes when a test says so: at once, with an error, or not at all.
vi.mock("../../api/start/bootstrap", () => ({ getBootstrap: vi.fn() }));
vi.mock("./sign-in-trace", () => ({
  flushSignInTraces: async () => {},
  startSignInTrace: () => ({ mark() {}, end: async () => {} }),
}));

/**
 * Takes a single digit; a longer number would break the length of the id.
 */
const id = (digit: number) => `00000000-0000-4000-8000-00000000000${digit}`;
const [ANNA, BORIS, GUEST] = [id(1), id(2), id(3)];
let tokens = 0;
/**
 * The counter makes every token different, even for the same user. The middle part carries the
 * user id as sub, so code that reads the account from a token finds it there.
 */
const grant = (userId: string, more = {}) => {
  tokens += 1;
  const accessToken = `test.${btoa(JSON.stringify({ sub: userId }))}.${tokens}`;
  return { userId, accessToken, expiresIn: 900, ...more };
};
const failure = (code: string) => Object.assign(new Error(code), { code });

let phone: Record<string, ReturnType<typeof vi.fn<ShellOperation>>>;
let platform: "ios" | "android";
let unmount = () => {};

beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
  // With "1" stored, guestFirstRun is true from the first state on. Without it gateScreen would
  // give "plain" until the options arrive.
  localStorage.setItem("sanvel.native.guestFirstRun", "1");
  platform = "ios";
  // By default an operation answers with an empty object, so restoreSession brings no session and
  // the gate opens on its door.
  phone = Object.fromEntries(
    ["restoreSession", "signInWithApple", "signInWithGoogle", "startGuest", "reviewLogin"]
      .concat("cancelSignIn", "revokeSession", "refreshSession")
      .map((name) => [name, vi.fn<ShellOperation>(async () => ({}))]),
  );
  // getPlatform reads the variable at the time of the call, so a test can still change the
  // platform after this setup.
  window.phoneShell = {
    isNativePlatform: () => true,
    getPlatform: () => platform,
    Plugins: { SanvelNativeSession: phone },
  };
  vi.mocked(getBootstrap).mockResolvedValue({ profile: {} } as never);
  // A new Response for each call, because a body can be read only once.
  vi.spyOn(window, "fetch").mockImplementation(async () =>
    Response.json({ guestFirstRun: true, telegramSignIn: false }),
  );
});
afterEach(() => {
  unmount();
  clearCurrentSession();
  delete window.phoneShell;
  vi.restoreAllMocks();
});

async function openGate(): Promise<Gate> {
  const gate = createGate();
  unmount = gate.mount();
  // busy is false in the initial state as well. Without waiting for this call first, the next wait
  // could pass before the restore has begun.
  await vi.waitFor(() => expect(phone.restoreSession).toHaveBeenCalled());
  await vi.waitFor(() => expect(gate.state.get().busy).toBe(false));
  return gate;
}
const whoIsIn = (gate: Gate) => gate.state.get().ready?.identity.accountId ?? null;

test("a phone that knows somebody lets them in, and the next start waits for them", async () => {
  phone.restoreSession?.mockResolvedValue({ session: grant(ANNA) });
  const gate = await openGate();
  expect(whoIsIn(gate)).toBe(ANNA);
  // This second gate is never mounted. Its initial state alone shows that the device now counts as
  // returning.
  expect(createGate().state.get().returning).toBe(true);
});

test("a start begun anew opens the account that the phone knows by then", async () => {
  phone.restoreSession?.mockResolvedValue({ session: grant(ANNA) });
  const gate = await openGate();
  phone.restoreSession?.mockResolvedValue({ session: grant(BORIS) });
  gate.state.get().ready?.startAgain();
  // Checked with no wait in between: the old app has to be gone at once, not when the phone
  // answers.
  expect(gateScreen(gate.state.get())).toBe("stage");
  await vi.waitFor(() => expect(whoIsIn(gate)).toBe(BORIS));
});

test("an account that was linked on another device gives way to the one it was linked to", async () => {
  phone.restoreSession?.mockResolvedValue({ session: grant(ANNA) });
  const gate = await openGate();
  phone.restoreSession?.mockResolvedValue({ session: grant(BORIS) });
  phone.refreshSession?.mockResolvedValue(grant(BORIS));
  const token = currentSession()?.accessToken ?? null;
  // The refresh for the first account brings a session of the second. The caller must not go on
  // with it under the old identity, so the refresh fails, and the gate opens the second account by
  // itself.
  await expect(refreshSessionOnce(token)).rejects.toThrow("SESSION_RETIRED");
  await vi.waitFor(() => expect(whoIsIn(gate)).toBe(BORIS));
});

test("who is known to the phone while the server stumbles opens the app with one press", async () => {
  phone.restoreSession?.mockResolvedValue({ session: grant(GUEST, { guest: true }) });
  // Fails once; the retry further down gets the default answer again.
  vi.mocked(getBootstrap).mockRejectedValueOnce(new ApiRequestError(503, "busy"));
  const gate = await openGate();
  const notOpened = { openFailure: "Не открылось. Попробуйте ещё раз.", error: null };
  expect(gate.state.get()).toMatchObject(notOpened);
  expect(gateScreen(gate.state.get())).toBe("ways");
  // The screen is "ways", so showSignIn is true. What still holds the guest's start back is
  // openFailure together with attempt 0 and error null.
  expect(mayBeginAsGuest(gate.state.get())).toBe(false);

  // A cancelled sign-in must leave the earlier failure standing, so that the retry stays on offer.
  phone.signInWithApple?.mockRejectedValue(failure("CANCELLED"));
  await gate.signIn({ kind: "apple" });
  expect(gate.state.get()).toMatchObject(notOpened);
  gate.retryRestore();
  await vi.waitFor(() => expect(whoIsIn(gate)).toBe(GUEST));
  expect(gate.state.get().openFailure).toBeNull();
});

test("who gives up waiting to sign in anew finds the ways to do it, not a guest's start", async () => {
  // Makes the device a returning one, so the gate begins on the boot stage.
  localStorage.setItem("sanvel.native.returning", "1");
  phone.restoreSession?.mockResolvedValue({ session: grant(ANNA) });
  // Never settles: the session is there, but the account's data stays away.
  vi.mocked(getBootstrap).mockReturnValueOnce(new Promise(() => {}));
  const gate = createGate();
  unmount = gate.mount();
  await vi.waitFor(() => expect(gate.state.get().bootStep).toBe("bootstrap"));
  gate.signInAgain();
  // guestFirstRun is true here, so "ways" instead of "welcome" shows that showSignIn was set.
  expect(gateScreen(gate.state.get())).toBe("ways");
});

test("a member whom the server refuses in the middle of the app finds the ways to sign in, not a guest's start", async () => {
  phone.restoreSession?.mockResolvedValue({ session: grant(ANNA) });
  // The refresh works and gives a new token, yet the server goes on answering 401. So it is the
  // server's refusal that ends the session, not a failed refresh.
  phone.refreshSession?.mockImplementation(async () => grant(ANNA));
  const gate = await openGate();
  vi.mocked(window.fetch).mockImplementation(async () => Response.json({}, { status: 401 }));
  await request("/v1/me/stats", {}, currentSession()?.accessToken).catch(() => {});
  expect([whoIsIn(gate), gateScreen(gate.state.get())]).toEqual([null, "ways"]);
  expect(gate.state.get().error).toBe("Вы вышли из аккаунта. Войдите снова.");

  // The phone still knows the account, so a restore brings it back in.
  await gate.restore();
  expect(whoIsIn(gate)).toBe(ANNA);
});

test("whom neither a second try nor another way lets in may still begin without an account", async () => {
  phone.restoreSession?.mockRejectedValue(failure("500"));
  const gate = await openGate();
  phone.signInWithGoogle?.mockRejectedValue(failure("PROVIDER_UNAVAILABLE"));
  await gate.signIn({ kind: "google" });
  expect(gate.state.get().error).toContain("Попробуйте без входа");
  // The failed sign-in has set error, and that is enough for mayBeginAsGuest even where
  // openFailure is set.
  expect(mayBeginAsGuest(gate.state.get())).toBe(true);

  gate.retryRestore();
  await vi.waitFor(() => expect(gate.state.get().busy).toBe(false));
  // The retry has cleared error, so this no longer opens the way to a guest's start; an attempt
  // above 0 does so even with an openFailure.
  expect(gate.state.get()).toMatchObject({ error: null, showSignIn: true });
  expect(mayBeginAsGuest(gate.state.get())).toBe(true);
});

test.each(["from the door", "as a guest"])(
  "who signs in %s while the server stumbles opens their own account with one press",
  async (from) => {
    const gate = from === "as a guest" ? await openAsGuest() : await openGate();
    phone.signInWithApple?.mockResolvedValue(grant(ANNA));
    vi.mocked(getBootstrap).mockRejectedValueOnce(new ApiRequestError(503, "busy"));
    // The same trouble on two paths: straight from the door, and from the sheet over a guest's
    // running app.
    const signIn = from === "as a guest" ? gate.askSheetSignIn : gate.signIn;
    await signIn({ kind: "apple" });
    expect(gateScreen(gate.state.get())).toBe("ways");
    expect(gate.state.get()).toMatchObject({
      openFailure: "Не открылось. Попробуйте ещё раз.",
      error: null,
    });
    // The retry asks the phone and doesn't repeat the sign-in, so the phone has to know the new
    // account by now.
    phone.restoreSession?.mockResolvedValue({ session: grant(ANNA) });
    gate.retryRestore();
    await vi.waitFor(() => expect(whoIsIn(gate)).toBe(ANNA));
  },
);

test("whom the server refuses finds the ways to sign in, and is led to none that isn't theirs", async () => {
  // Unlike the code "500", this refusal leaves no openFailure, since trying again wouldn't help;
  // the text goes into error instead.
  phone.restoreSession?.mockRejectedValue(failure("AUTHENTICATION_REQUIRED"));
  const gate = await openGate();
  expect(gateScreen(gate.state.get())).toBe("ways");
  expect(gate.state.get()).toMatchObject({ openFailure: null });
  expect(gate.state.get().error).toBe("Не получилось войти автоматически. Войдите снова.");
});

test("two fast presses begin one attempt", async () => {
  const gate = await openGate();
  phone.signInWithApple?.mockResolvedValue(grant(ANNA));
  // Both calls start before either is awaited. The second must find the first under way and give
  // false without reaching the phone.
  const both = [gate.signIn({ kind: "apple" }), gate.signIn({ kind: "apple" })];
  expect(await Promise.all(both)).toEqual([true, false]);
  expect(phone.signInWithApple).toHaveBeenCalledOnce();
});

test("what answers after a newer attempt has begun signs nobody in", async () => {
  const gate = await openGate();
  const slow = slowAnswer<unknown>();
  phone.signInWithApple?.mockReturnValueOnce(slow.answer);
  const first = gate.signIn({ kind: "apple" });
  // The cancel ends the first attempt although its answer is still open, which lets the second
  // begin.
  await gate.cancelSignIn();
  phone.signInWithGoogle?.mockResolvedValue(grant(BORIS));
  const second = gate.signIn({ kind: "google" });
  // The old answer comes after the newer attempt has begun. It must give false and leave the
  // session to the second account.
  slow.give(grant(ANNA));
  expect([await first, await second]).toEqual([false, true]);
  expect([whoIsIn(gate), currentSession()?.accountId]).toEqual([BORIS, BORIS]);
});

// Code, then the text shown for it. CANCELLED shows none, since the person left by choice; "500"
// stands for a code without words of its own, and there the text differs by provider.
test.each([
  ["apple", "CANCELLED", null],
  ["apple", "TIMEOUT", "Вход не завершился. Проверьте связь и попробуйте ещё раз."],
  ["apple", "UNCONFIGURED", "В этой версии вход недоступен. Обновите Sanvel."],
  ["apple", "500", "Не получилось войти. Попробуйте ещё раз."],
  ["google", "500", "Не получилось войти с Google. Попробуйте ещё раз."],
  [
    "google",
    "PROVIDER_UNAVAILABLE",
    "На этом телефоне нет сервисов Google, поэтому вход через Google не работает. Попробуйте без входа.",
  ],
] as const)(
  "a sign-in with %s that ends with %s leaves the door open",
  async (kind, code, text) => {
    const gate = await openGate();
    const operation = kind === "apple" ? "signInWithApple" : "signInWithGoogle";
    phone[operation]?.mockRejectedValue(failure(code));
    // Without this the screen would be "welcome", because guestFirstRun is true.
    gate.showWays();
    await gate.signIn({ kind });
    expect(gate.state.get()).toMatchObject({ ready: null, busy: false, error: text });
    expect([gateScreen(gate.state.get()), currentSession()]).toEqual(["ways", null]);
  },
);

test("signed out without a network: nothing of the account stays, and the server is told later", async () => {
  phone.restoreSession?.mockResolvedValue({ session: grant(ANNA) });
  const gate = await openGate();
  localStorage.setItem("sanvel.text-coach.draft.v1:situation", "{}");
  // Fails once, so the second signOut below reaches the phone's default answer and can finish.
  phone.revokeSession?.mockRejectedValueOnce(new Error("no network"));
  getSignOutHandler()?.();
  await vi.waitFor(() => expect(gate.state.get().error).toContain("Сервер не ответил"));
  expect([whoIsIn(gate), currentSession(), gateScreen(gate.state.get())]).toEqual([
    null,
    null,
    "ways",
  ]);
  // The draft has to go although the server has not heard of the sign-out.
  expect(localStorage.getItem("sanvel.text-coach.draft.v1:situation")).toBeNull();
  // While the sign-out is pending, a new sign-in is turned away.
  expect(await gate.signIn({ kind: "apple" })).toBe(false);

  await gate.signOut();
  expect(gate.state.get()).toMatchObject({ signOutPending: false, error: null });
  expect(createGate().state.get().returning).toBe(false);
});

async function openAsGuest(stage = "result"): Promise<Gate> {
  phone.startGuest?.mockImplementation(async () => grant(GUEST, { guest: true }));
  const gate = await openGate();
  await gate.startGuest();
  // Written straight to storage under the guest's id, as a first run that has got as far as the
  // given stage. The sessionId marks that they have spoken; improve decides which trainer is
  // chosen later.
  const run = { stage, startedAt: 1, sessionId: "7", role: "student", improve: "diction" };
  localStorage.setItem(`sanvel.first-run-v9.v1:${GUEST}`, JSON.stringify(run));
  return gate;
}

test("a guest who signs in stays in the same app, and hears that the first day is kept", async () => {
  const gate = await openAsGuest();
  const epoch = gate.state.get().ready?.identity.epoch;
  phone.signInWithApple?.mockResolvedValue(grant(GUEST, { guestOutcome: "promoted" }));
  expect(await currentGuestSignIn()?.signIn({ kind: "apple" })).toBe("saved");
  // The same epoch means the same session identity, so the app isn't mounted anew; only the guest
  // mark goes.
  expect(gate.state.get().ready?.identity).toMatchObject({ epoch, accountId: GUEST });
  expect(gate.state.get().ready?.identity.guest).toBeUndefined();
  expect(takeGuestSavedNotice()).toBe("saved");
});

test.each(["refuses", "is silent"])(
  "a guest hears that the sign-in worked, though the server %s when asked for the account's data",
  async (trouble) => {
    const gate = await openAsGuest();
    phone.signInWithApple?.mockResolvedValue(grant(GUEST, { guestOutcome: "promoted" }));
    // Two kinds of trouble: a promise that never settles, and an immediate 503.
    const answer =
      trouble === "is silent"
        ? new Promise<never>(() => {})
        : Promise.reject(new ApiRequestError(503, "busy"));
    vi.mocked(getBootstrap).mockReturnValueOnce(answer);
    // Only these two are replaced, so the rest of the browser's clock goes on as usual.
    vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
    const end = currentGuestSignIn()?.signIn({ kind: "apple" });
    // Has to be longer than the gate waits for the data; otherwise the silent case would never
    // end.
    await vi.advanceTimersByTimeAsync(10_000);
    vi.useRealTimers();
    expect(await end).toBe("saved");
    expect(gate.state.get()).toMatchObject({ busy: false, error: null });
    expect(gate.state.get().ready?.identity.guest).toBeUndefined();
    expect(takeGuestSavedNotice()).toBe("saved");
  },
);

test("a guest whose new account's data came late finds the usual door after signing out", async () => {
  const gate = await openAsGuest();
  phone.signInWithApple?.mockResolvedValue(grant(GUEST, { guestOutcome: "promoted" }));
  // The sign-in itself has succeeded, so this late failure must not turn up as openFailure after
  // the sign-out.
  vi.mocked(getBootstrap).mockRejectedValueOnce(new ApiRequestError(503, "busy"));
  await gate.askSheetSignIn({ kind: "apple" });
  expect(whoIsIn(gate)).toBe(GUEST);
  await gate.signOut();
  expect(gate.state.get()).toMatchObject({ openFailure: null, error: null });
  expect(gateScreen(gate.state.get())).toBe("welcome");
});

// A run at "result" goes on at "role", while "path" stays as it is, as GOES_ON_AT lays down.
test.each([
  ["result", "role"],
  ["path", "path"],
])(
  "a guest who signs in at the %s goes on at the %s, also in another account",
  async (from, to) => {
    const gate = await openAsGuest(from);
    phone.signInWithApple?.mockResolvedValue(grant(ANNA, { guestOutcome: "merged" }));
    expect(await currentGuestSignIn()?.signIn({ kind: "apple" })).toBe("saved");
    expect(whoIsIn(gate)).toBe(ANNA);
    const carried = localStorage.getItem(`sanvel.first-run-v9.v1:${ANNA}`);
    expect(JSON.parse(carried ?? "")).toMatchObject({
      stage: to,
      sessionId: "7",
      role: "student",
    });
    // The run's improve value "diction" leads to this trainer, which is carried along as the
    // choice.
    expect(readQuizTrainerChoice()).toBe("tongue");
  },
);

const situation = createKeptDraft("mentor.situation", stringValue);
const stage = createKeptDraft("prompter", stringValue);
const favorite = (id: string) => ({ id, title: id, text: id, savedAt: "" });
const favoritesOf = (token?: string) => readSpeechFavorites(token ?? null).map(({ id }) => id);

test("a guest who signs in to an account of theirs keeps what they wrote, saved and chose", async () => {
  // For the first start only; after that the phone knows nobody, and a guest can begin.
  phone.restoreSession?.mockResolvedValueOnce({ session: grant(ANNA) });
  const gate = await openGate();
  situation.save("Её текст");
  saveSpeechFavorite(currentSession()?.accessToken ?? null, favorite("hers"));
  // Ends her session but leaves her draft on the phone. The last part of the test needs it, to see
  // whose text wins.
  clearCurrentSession(false, "api401");

  phone.startGuest?.mockResolvedValue(grant(GUEST, { guest: true }));
  await gate.startGuest();
  const token = currentSession()?.accessToken ?? "";
  situation.save("Текст гостя");
  saveSpeechFavorite(token, favorite("guest's"));
  writePinnedTrainers(token, ["tongue"]);
  const phrase = { clientSessionId: "phrase", scenarioId: "first-phrase" };
  await keepTake(token, phrase as AnalyzeRequest, { ...phrase, startedAt: 1, mode: "voice" });
  // An open screen saves its text as it closes.
  gate.state.subscribe(() => {
    // Fires between two moments: the guest's app has closed, but the session is still the guest's.
    // Text saved here must come along too.
    if (!gate.state.get().ready && currentSession()?.guest) stage.save("Добрый день");
  });
  phone.signInWithApple?.mockResolvedValue(grant(ANNA, { guestOutcome: "merged" }));
  expect(await currentGuestSignIn()?.signIn({ kind: "apple" })).toBe("saved");

  // Where both have a draft, the account's own stays. Where only the guest has one, it is carried
  // over.
  expect([situation.load(), stage.load()]).toEqual(["Её текст", "Добрый день"]);
  // Favorites are joined, the account's own first.
  expect(favoritesOf(currentSession()?.accessToken)).toEqual(["hers", "guest's"]);
  expect(readPinnedTrainers(currentSession()?.accessToken ?? "")).toEqual(["tongue"]);
  const waiting = () => createIndexedDbTakeStore().list(ANNA);
  // Takes are carried without holding up the sign-in, so they may arrive a little later.
  await vi.waitFor(async () => expect(await waiting()).toMatchObject([phrase]));
  // Nothing may be left under the guest's id once everything has moved.
  expect(Object.keys(localStorage).filter((key) => key.includes(GUEST))).toEqual([]);
});

test.each([
  { end: "the page was closed before it heard of the account", found: "Текст гостя" },
  { end: "the account's data didn't come", found: "Текст гостя" },
  { end: "the guest's own start had failed", found: "Текст гостя" },
  { end: "somebody else has signed in", found: null },
])("what a guest wrote is found after the sign-in when $end: $found", async ({ end, found }) => {
  await openAsGuest();
  situation.save("Текст гостя");
  const startAnew = () => {
    unmount();
    clearCurrentSession(true);
    // Forgets the calls but keeps the answers. Otherwise openGate would take the earlier start's
    // call for the new one.
    phone.restoreSession?.mockClear();
    return openGate();
  };
  if (end.includes("page was closed")) {
    // The phone never answers the page, though it has switched accounts by the next start.
    // moveBelongings then finds goesTo null with a restored session, and carries the belongings
    // although no guestOutcome is told.
    phone.signInWithApple?.mockReturnValue(new Promise(() => {}));
    void currentGuestSignIn()?.signIn({ kind: "apple" });
    phone.restoreSession?.mockResolvedValue({ session: grant(ANNA) });
    await startAnew();
  } else if (end.includes("data")) {
    phone.signInWithApple?.mockResolvedValue(grant(ANNA, { guestOutcome: "merged" }));
    // By now goesTo holds the new account, and the move isn't ended because the data failed. At
    // the next start goesTo matches the user, so the move is made again.
    vi.mocked(getBootstrap).mockRejectedValueOnce(new Error("offline"));
    expect(await currentGuestSignIn()?.signIn({ kind: "apple" })).toBe("failed");
    phone.restoreSession?.mockResolvedValue({ session: grant(ANNA) });
    await startAnew();
  } else {
    phone.restoreSession?.mockRejectedValueOnce(failure("500"));
    const door = await startAnew();
    // A sign-in from the door isn't a restore, so without "merged" nothing links the guest to the
    // account: moveBelongings forgets the guest and the text isn't found.
    const guestOutcome = found ? "merged" : undefined;
    phone.signInWithApple?.mockResolvedValue(grant(ANNA, { guestOutcome }));
    await door.signIn({ kind: "apple" });
  }
  await vi.waitFor(() => expect(currentSession()?.accountId).toBe(ANNA));
  expect(situation.load()).toBe(found);
});

test("a guest who leaves the sign-in goes on as the same guest, or not at all", async () => {
  const gate = await openAsGuest();
  phone.signInWithApple?.mockRejectedValue(failure("CANCELLED"));
  expect(await currentGuestSignIn()?.signIn({ kind: "apple" })).toBe("cancelled");
  expect(gate.state.get().ready?.identity).toMatchObject({ accountId: GUEST, guest: true });

  // After a cancelled sign-in the phone is asked for the guest again. The first time it gives the
  // same one; now it gives another, and a stranger's session must not slip into the open app, so
  // nobody is signed in.
  phone.startGuest?.mockResolvedValue(grant(BORIS, { guest: true }));
  await currentGuestSignIn()?.signIn({ kind: "apple" });
  expect([whoIsIn(gate), currentSession()]).toEqual([null, null]);
  expect(gateScreen(gate.state.get())).toBe("ways");
});

test("a version that is too old sees nothing but that, and an Android phone no Apple", async () => {
  // Set before the gate is created, because the initial state reads the platform for appleOffered.
  platform = "android";
  const gate = await openGate();
  expect(gate.state.get().appleOffered).toBe(false);
  const refusal = { error: "CLIENT_UPGRADE_REQUIRED", platform: "android-hybrid" };
  await noteClientUpgradeRequired(Response.json(refusal, { status: 426 }));
  // gateScreen looks at upgrade before anything else, so this would show even over a running app.
  expect(gateScreen(gate.state.get())).toBe("upgrade");
});
