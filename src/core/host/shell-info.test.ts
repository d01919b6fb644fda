/*
 * Takes a shell's answer through parsing, the server's switches and the version labels, with a
 * stubbed `window` that holds a made-up phone shell. The modules keep the one request and its
 * result for as long as the page lives, so a test stubs the shell, imports a fresh page and then
 * loads the info. Stubbing `window` again later changes which plugins exist, but not the info
 * already loaded.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { PhoneShell } from "./platform";

const REPLY = {
  platform: "android",
  bridgeVersion: 3,
  appVersion: "2.4",
  build: "310",
  osVersion: "15",
  store: "site",
  capabilities: { push: true, signInWithGoogle: true },
};

function openShell(info: () => Promise<unknown>, more: Partial<PhoneShell> = {}) {
  const phoneShell: PhoneShell = {
    isNativePlatform: () => true,
    getPlatform: () => "android",
    Plugins: { SanvelNativeShell: { info } },
    ...more,
  };
  vi.stubGlobal("window", { location: new URL("https://app.example/"), phoneShell });
}

/** Each page asks its shell once, so each test needs a page of its own. */
beforeEach(() => vi.resetModules());
const openPage = async () => ({
  ...(await import("./shell-info")),
  ...(await import("./shell-switches")),
});

test("the shell is asked once, and its answer opens what the site's Android app may do", async () => {
  const info = vi.fn(async () => REPLY);
  openShell(info);
  const page = await openPage();
  page.setAndroidSiteParity(true);
  page.setAndroidPush(true);
  page.setNotifyPrivacy(true);
  expect(page.isAndroidSiteBuild()).toBe(false);

  // The second call comes before the first has its answer and gets the same promise, so `info`
  // runs once.
  const [loaded] = await Promise.all([page.loadNativeShellInfo(), page.loadNativeShellInfo()]);

  expect(info).toHaveBeenCalledOnce();
  expect(loaded?.appVersion).toBe("2.4.0");
  expect(page.nativeVersionLabel(loaded)).toBe("2.4 (310)");
  expect(page.iosVersionLine(loaded, "Sanvel")).toBeNull();
  expect(page.isAndroidSiteBuild()).toBe(true);
  expect(page.androidSitePushAvailable()).toBe(true);
  // Parity, `androidPush` and the push capability still hold, so this false comes from the switch
  // alone: the text "true" must not count as on.
  page.setNotifyPrivacy("true");
  expect(page.androidSitePushAvailable()).toBe(false);
});

// Each fault spoils one field of an otherwise proper reply, so the null can be traced to one
// check: eleven digits, say, fail `\d{1,10}`.
test.each([
  ["a build of eleven digits", { build: "12345678901" }],
  ["a build that is a number", { build: 310 }],
  ["a version of one number", { appVersion: "2" }],
  ["a bridge of version 0", { bridgeVersion: 0 }],
  ["an unknown platform", { platform: "desktop" }],
  ["no capabilities", { capabilities: null }],
])("an answer with %s is no answer, for the rest of the page", async (_, fault) => {
  const info = vi.fn(async () => ({ ...REPLY, ...fault }));
  openShell(info);
  const page = await openPage();

  expect(await page.loadNativeShellInfo()).toBeNull();
  // The shell would answer properly now, but the promise that settled with null is kept, so it
  // isn't asked.
  info.mockResolvedValue(REPLY);
  expect(await page.loadNativeShellInfo()).toBeNull();
  expect(page.nativeShellInfo()).toBeNull();
});

test("Google sign-in is offered only where the session plugin can do it", async () => {
  const shellPlugin = { info: async () => REPLY };
  openShell(shellPlugin.info);
  const page = await openPage();
  const info = await page.loadNativeShellInfo();
  expect(page.nativeGoogleSignInAvailable(info)).toBe(false);

  const session = { signInWithGoogle: async () => ({}) };
  openShell(shellPlugin.info, { Plugins: { SanvelNativeSession: session } });
  expect(page.nativeGoogleSignInAvailable(info)).toBe(true);

  const nativePromise = async () => ({});
  // A listed plugin is judged by its own methods, so `nativePromise` doesn't help an empty one. It
  // counts only where the plugin isn't listed, as below.
  openShell(shellPlugin.info, { Plugins: { SanvelNativeSession: {} }, nativePromise });
  expect(page.nativeGoogleSignInAvailable(info)).toBe(false);

  openShell(shellPlugin.info, { Plugins: {}, nativePromise });
  expect(page.nativeGoogleSignInAvailable(info)).toBe(true);
});

test("an iPhone's version line leaves out a last zero", async () => {
  const { iosVersionLine, parseShellInfo } = await openPage();
  const line = (appVersion: string) =>
    iosVersionLine(parseShellInfo({ ...REPLY, platform: "ios", appVersion }), "Sanvel");

  expect(line("2.4.0")).toBe("Версия 2.4 (310) · Sanvel");
  // The zero goes only as a whole last number: `\.0$` finds nothing in "2.4.10".
  expect(line("2.4.10")).toBe("Версия 2.4.10 (310) · Sanvel");
});
