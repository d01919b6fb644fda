import type { AddressInfo } from "node:net";
import { type ServerType, serve } from "@hono/node-server";
import { type Browser, chromium, type Page } from "@playwright/test";
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from "vitest";
import { findChromium } from "../scripts/chromium";
import type { AccountCard, StandinTools } from "../server/standin-tools";
import type { MessengerStandin } from "./messenger/bridge";
import { standinPages } from "./pages";
import type { ShellStandin } from "./shell/plugins";

let browser: Browser;
let server: ServerType;
let origin: string;
let page: Page;

beforeAll(async () => {
  // The two flags accept the microphone prompt by themselves and feed in a generated signal, so
  // the record button works without hardware or a person.
  browser = await chromium.launch({
    executablePath: findChromium(),
    args: ["--use-fake-ui-for-media-stream", "--use-fake-device-for-media-stream"],
  });
  const app = standinPages(smallTools());
  app.get("/v1/ping", (c) => c.text("pong"));
  // The attachment header makes Chromium download the answer under this file name instead of
  // showing it.
  app.get("/v1/documents/:ticket", (c) =>
    c.body("%PDF-", 200, { "content-disposition": 'attachment; filename="plan.pdf"' }),
  );
  // Port 0 lets the system choose a free port. It is known only once the server listens, so
  // `origin` has to be built after this wait.
  await new Promise<void>((ready) => {
    server = serve({ fetch: app.fetch, port: 0 }, () => ready());
  });
  origin = `http://localhost:${(server.address() as AddressInfo).port}`;
});

afterAll(async () => {
  await browser.close();
  server.close();
});

beforeEach(async () => {
  // `browser.newPage` opens its own context, so storage starts empty for each test, yet survives a
  // `page.reload()` within one.
  page = await browser.newPage({ viewport: { width: 390, height: 844 } });
});

afterEach(() => page.close());

test("the messenger is there before the client's first script, and its buttons reach the client", async () => {
  // The name decodes to `</script>`, which would end an inline script early if it were written
  // into the page as it is. It has to come back unchanged as `first_name`.
  await page.goto(
    `${origin}/local/messenger/app?telegramId=42&name=%3C/script%3E&startParam=speech`,
  );
  expect(await page.evaluate("firstSeen")).toBe("messenger");

  const seen = await page.evaluate(async () => {
    const app = window.Telegram?.WebApp;
    const standin = window.sanvelStandin as MessengerStandin;
    const events: string[] = [];
    app?.BackButton?.onClick?.(() => events.push("back"));
    app?.MainButton?.onClick?.(() => events.push("main"));
    app?.onEvent?.("fullscreenChanged", () => events.push(`full ${app.safeAreaInset?.top}`));
    // The new inset arrives after the full screen event, which still sees 0. The check for an
    // earlier entry keeps a repeated event from adding a second one.
    app?.onEvent?.("safeAreaChanged", () => {
      if (app.isFullscreen && !events.includes("inset 47"))
        events.push(`inset ${app.safeAreaInset?.top}`);
    });
    // Recording the visibility here shows that the page already counts as hidden when the event
    // fires.
    app?.onEvent?.("deactivated", () => events.push(document.visibilityState));

    standin.pressBack(); // still hidden: nobody can press it
    app?.BackButton?.show?.();
    standin.pressBack();
    // Visible but inactive, so the press that follows must not reach the client: "main" is
    // expected once, from the press after activation.
    app?.MainButton?.setParams?.({ text: "Дальше", is_visible: true, is_active: false });
    standin.pressMainButton();
    app?.MainButton?.setParams?.({ is_active: true });
    standin.pressMainButton();
    app?.requestFullscreen?.();
    // Gives the full screen and inset events time to arrive, so that they come before "hidden" in
    // the list.
    await new Promise((done) => setTimeout(done, 20));
    standin.setActive(false);

    // The queued answer holds for one call only. The two requests below are awaited in turn, so
    // they give false and then true.
    standin.desk.answerNext("requestWriteAccess", { value: false });
    const ask = () => new Promise((done) => app?.requestWriteAccess?.(done));
    // Waits for the callback, so the value is stored before the reload further down reads it back.
    await new Promise((done) => app?.CloudStorage?.setItem?.("intro", "1", done));
    return {
      events,
      writing: [await ask(), await ask()],
      user: app?.initDataUnsafe,
      initData: app?.initData,
      versions: ["6.9", "8.0", "8.1", "10.0"].map((version) => app?.isVersionAtLeast?.(version)),
      shown: standin.desk.callsOf("BackButton.show").length,
    };
  });

  // The default version lies from 8.0 up to, but not including, 8.1. Asking for 10.0 shows that
  // the parts are compared as numbers, since as text "8.0" would rank above "10.0".
  expect(seen).toEqual({
    events: ["back", "main", "full 0", "inset 47", "hidden"],
    writing: [false, true],
    user: {
      user: { id: 42, first_name: "</script>", language_code: "ru" },
      start_param: "speech",
    },
    initData: "signed 42 speech",
    versions: [true, true, false, false],
    shown: 1,
  });

  await page.reload();
  const kept = await page.evaluate(
    () =>
      new Promise((done) =>
        window.Telegram?.WebApp?.CloudStorage?.getItem?.("intro", (_, value) => done(value)),
      ),
  );
  expect(kept).toBe("1");
});

/**
 * The names in these four lists are the keys of `calls` below. These ones throw in each version
 * tested.
 */
const ALWAYS_REFUSED = ["plain file", "mail", "app link", "other host", "no text", "long text"];
/**
 * Version 6.0 ignores these calls without throwing, so they are missing from its row.
 */
const SINCE_6_1 = ["variable", "unknown style"];
const UNTIL_6_9 = ["cloud", "writing"];
const UNTIL_8_0 = ["full screen", "file"];

test.each([
  ["6.0", [...UNTIL_6_9, ...UNTIL_8_0], { backVisible: false, backgroundColor: "#ffffff" }],
  ["6.8", [...SINCE_6_1, ...UNTIL_6_9, ...UNTIL_8_0, "header"], { backVisible: true }],
  ["6.9", [...SINCE_6_1, ...UNTIL_8_0], { headerColor: "#112233", verticalSwipes: true }],
  ["8.0", SINCE_6_1, { verticalSwipes: false, mainButton: { is_active: true } }],
])(
  "the messenger of version %s refuses and ignores what the real one does",
  async (version, refused, state) => {
    await page.goto(`${origin}/local/messenger/app?version=${version}`);
    const seen = await page.evaluate(() => {
      const app = window.Telegram?.WebApp;
      const standin = window.sanvelStandin as MessengerStandin;
      standin.desk.answerNext("downloadFile", { value: false });
      const calls = {
        cloud: () => app?.CloudStorage?.removeItem?.("intro"),
        // The loop below runs without a pause, so this request is still unanswered when "writing
        // again" comes. That is why the second one is refused even where the first is accepted.
        writing: () => app?.requestWriteAccess?.(),
        "writing again": () => app?.requestWriteAccess?.(),
        "full screen": () => app?.requestFullscreen?.(),
        // Differs from "plain file" only in its https link, so it passes from 8.0 on while the
        // other is refused throughout.
        file: () => app?.downloadFile?.({ url: "https://sanvel.example/a", file_name: "a" }),
        "plain file": () => app?.downloadFile?.({ url: "http://sanvel.example/a", file_name: "a" }),
        header: () => app?.setHeaderColor?.("#112233"),
        background: () => app?.setBackgroundColor?.("#112233"),
        variable: () => app?.setBackgroundColor?.("var(--x)"),
        "unknown style": () => app?.HapticFeedback?.impactOccurred?.("loud" as "light"),
        page: () => app?.openLink?.("https://sanvel.example/"),
        mail: () => app?.openLink?.("mailto:a@sanvel.example"),
        "app link": () => app?.openLink?.("tg://resolve"),
        "other host": () => app?.openTelegramLink?.("https://sanvel.example/"),
        "no text": () => app?.MainButton?.setParams?.({ text: "" }),
        "long text": () => app?.MainButton?.setParams?.({ text: "я".repeat(65) }),
        back: () => app?.BackButton?.show?.(),
        // Ignored without an error before it is supported: `verticalSwipes` stays true in the 6.9
        // row and turns false in the 8.0 row.
        swipes: () => app?.disableVerticalSwipes?.(),
        // Showing and then hiding the progress has to leave the button active, which the 8.0 row
        // checks.
        progress: () => [app?.MainButton?.showProgress?.(), app?.MainButton?.hideProgress?.()],
        "failing listener": () => {
          // An error in a client's listener must not reach the caller. This name is therefore in
          // no list of refusals, and `swallowed` has to hold one entry.
          app?.onEvent?.("deactivated", () => JSON.parse(""));
          standin.setActive(false);
        },
      };
      // An empty array adds nothing to the result and a name adds itself, so `thrown` ends up with
      // just the calls that threw.
      const thrown = Object.entries(calls).flatMap(([name, call]) => {
        try {
          call();
          return [];
        } catch {
          return name;
        }
      });
      return { thrown, state: standin.state, swallowed: standin.swallowed };
    });
    // Both sides are sorted because the lists are grouped by version, not by the order of the
    // calls.
    expect(seen.thrown.sort()).toEqual([...ALWAYS_REFUSED, "writing again", ...refused].sort());
    expect(seen.state).toMatchObject(state);
    expect(seen.swallowed).toHaveLength(1);
  },
);

test("the phone shell keeps its session, speaks to the local server and fails when asked to", async () => {
  await page.goto(`${origin}/local/shell/app?platform=android&store=site`);
  expect(await page.evaluate("firstSeen")).toBe("shell");

  const seen = await page.evaluate(async () => {
    const shell = window.phoneShell;
    const standin = window.sanvelStandin as ShellStandin;
    // Goes through `nativePromise`, while the Google sign-in below goes through `Plugins`, so both
    // ways into the shell are used.
    const call = async (plugin: string, operation: string, args = {}) =>
      // biome-ignore lint/suspicious/noExplicitAny: answers of many shapes, compared below
      (await shell?.nativePromise?.(plugin, operation, args)) as any;
    const before = await call("SanvelNativeSession", "restoreSession");
    const guest = await call("SanvelNativeSession", "startGuest");
    standin.desk.answerNext("SanvelNativeSession.signInWithGoogle", { fail: "CANCELLED" });
    // Taken off its plugin object, so it has to work without `this`. The first call uses up the
    // queued failure and the second one signs in.
    const google = shell?.Plugins?.SanvelNativeSession?.signInWithGoogle;
    const failure = await google?.().catch((error) => error.code);
    const saved = await google?.();
    // The launch action is read twice below: the first read gives "warmup" and uses it up, the
    // second gives null.
    standin.launch("warmup");
    standin.tapPush("support");
    return {
      before,
      isGuest: guest.guest,
      failure,
      sameAccount: (saved as typeof guest).userId === guest.userId,
      outcome: (saved as typeof guest).guestOutcome,
      store: (await call("SanvelNativeShell", "info")).store,
      actions: [
        await call("SanvelNativeShell", "takeLaunchAction"),
        await call("SanvelNativeShell", "takeLaunchAction"),
      ],
      push: await call("SanvelNativePush", "requestPush"),
      service: await (await fetch("https://api.sanvel.example/v1/ping")).text(),
    };
  });

  // The guest keeps the same `userId` after signing in, and the outcome "promoted" says that the
  // account was raised rather than replaced.
  expect(seen).toMatchObject({
    before: {},
    isGuest: true,
    failure: "CANCELLED",
    sameAccount: true,
    outcome: "promoted",
    store: "site",
    actions: [{ action: "warmup" }, { action: null }],
    push: { permission: "granted", route: "support", platform: "android" },
    service: "pong",
  });

  await page.reload();
  const restored = await page.evaluate(() =>
    window.phoneShell?.Plugins?.SanvelNativeSession?.restoreSession?.(),
  );
  // The third token from `smallTools`, after the guest's start and the sign-in: restoring opens a
  // new session for the same account.
  expect(restored).toMatchObject({ session: { userId: "account-1", accessToken: "token-3" } });
});

test("a take from the record button is handed over once, and only to whoever recorded it", async () => {
  await page.goto(`${origin}/local/shell/app`);
  const seen = await page.evaluate(async () => {
    const standin = window.sanvelStandin as ShellStandin;
    const call = async (plugin: string, operation: string, args = {}) =>
      // biome-ignore lint/suspicious/noExplicitAny: answers of many shapes, compared below
      (await window.phoneShell?.nativePromise?.(plugin, operation, args)) as any;
    // Writes the stored session directly, which is enough to change who is signed in without going
    // through a sign-in.
    const session = (accountId: string) =>
      localStorage.setItem("standin.session", JSON.stringify({ accountId }));
    session("anna");
    // Pressed before quick takes are configured, so it records nothing and `openedFor` says
    // "disabled".
    await standin.pressRecordButton();
    const { openedFor } = await call("SanvelNativeDevice", "status");
    await call("SanvelNativeDevice", "configure", { quickTake: true, topic: null });
    await standin.pressRecordButton();
    const during = await call("SanvelNativeDevice", "status");
    // Leaves the recorder time to gather sound between the press that starts it and the press that
    // ends it.
    await new Promise((done) => setTimeout(done, 300));
    await standin.pressRecordButton();
    // Another account must be offered nothing, and its asking must not remove the take, which is
    // still there once "anna" is back.
    session("boris");
    const stranger = await call("SanvelNativeAudio", "adoptQuickTake");
    session("anna");
    const { take } = await call("SanvelNativeAudio", "adoptQuickTake");
    // Reading uses the take up, so the last `adoptQuickTake` in the result below gives null.
    const audio = await call("SanvelNativeAudio", "readOnce", { handle: take.handle });
    return {
      openedFor,
      stranger,
      records: during.recording !== null,
      isWhole: atob(audio.base64).length === take.bytes && take.bytes > 0,
      after: await call("SanvelNativeAudio", "adoptQuickTake"),
    };
  });
  expect(seen).toEqual({
    openedFor: "disabled",
    stranger: { take: null },
    records: true,
    isWhole: true,
    after: { take: null },
  });
});

test("the frame shows the app, its calls and the messenger's buttons", async () => {
  await page.goto(`${origin}/local/messenger`);
  const app = page.frameLocator("iframe");
  // `page.frame` below doesn't wait and gives null for a frame that isn't there, in which case
  // `?.` would skip the call silently. The client's text shows that the app has loaded.
  await app.getByText("client").waitFor();
  await page
    .frame({ url: /messenger\/app/ })
    ?.evaluate(() =>
      window.Telegram?.WebApp?.MainButton?.setParams?.({ text: "Дальше", is_visible: true }),
    );
  // Searches the outer page, not the iframe, so this is the button that the surrounding frame
  // draws.
  await page.getByRole("button", { name: "Дальше" }).waitFor();
  await page.getByText("MainButton.setParams").waitFor();
});

/** The local server's part, as small as these pages need it. */
function smallTools(): StandinTools {
  // Newest first, because `createAccount` puts new ones at the front. Nothing is ever removed, so
  // numbering by length gives no id twice.
  const accounts: AccountCard[] = [];
  let tokens = 0;
  return {
    signInitData: (user, more) => `signed ${user.id} ${more?.start_param}`,
    clientPage: async () =>
      "<!doctype html><html><head><script>var firstSeen = window.sanvelStandin?.host</script></head><body>client</body></html>",
    accounts: () => accounts,
    createAccount({ guest = false, onboarded = true, email }) {
      const number = accounts.length + 1;
      const user = { id: number, first_name: "Анна" };
      const account = { accountId: `account-${number}`, user, guest, onboarded, email };
      accounts.unshift(account);
      return account;
    },
    openSession(accountId) {
      const account = accounts.find((one) => one.accountId === accountId);
      if (!account) return undefined;
      // Raised only for an account that exists, so a failed lookup uses up no token number.
      tokens += 1;
      return { accountId, accessToken: `token-${tokens}`, expiresIn: 3600, guest: account.guest };
    },
    promoteGuest(accountId) {
      const account = accounts.find((one) => one.accountId === accountId);
      // Changes the stored object itself, so the next `openSession` reports the account as no
      // longer a guest.
      if (account) account.guest = false;
    },
    mergeGuest() {},
    now: () => Date.now(),
  };
}

test.each(["messenger", "shell"])(
  "a document of the local server is saved by the %s, though its link is https",
  async (host) => {
    await page.goto(`${origin}/local/${host}/app?version=7.0`);
    // The server speaks plain http only, so the download succeeds only if the host turns this link
    // back to the local address.
    const url = `${origin.replace("http:", "https:")}/v1/documents/1?disposition=attachment`;
    // Starts listening before the click and is awaited after it, since a quick download could
    // otherwise be missed.
    const download = page.waitForEvent("download");
    // The function runs in the page and can't see variables of the test, so the link is passed in
    // as an argument.
    await page.evaluate((url) => {
      const app = window.Telegram?.WebApp;
      if (app) app.openLink?.(url);
      else void window.phoneShell?.nativePromise?.("SanvelNativeShell", "openExternal", { url });
    }, url);
    expect((await download).suggestedFilename()).toBe("plan.pdf");
  },
);
