/*
 * Opens links in different hosts and notes in `opened` who was handed each one: the messenger, the
 * phone's shell or the browser. A link passes the store's rules, then the list of schemes, then
 * the messenger's bridge, and reaches the host's own opener only if the bridge didn't take it.
 * Hosts are globals on `window`, so they are set up inside each test and removed after it.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { MessengerWebApp } from "../core/host/platform";
import { loadNativeShellInfo } from "../core/host/shell-info";
import { clearWebSessionProvider, installWebSessionProvider } from "../core/host/web-session";
import { filtersOutsideLinks, hideContactLinks } from "../core/outside-links";
import { reportClientIssue } from "../core/telemetry/issues";
import { APPLE_EULA_URL, legalUrl, openOutsideLink } from "./links";

// With `spy` the real module still runs and its calls are recorded.
vi.mock("../core/telemetry/issues", { spy: true });

const PRIVACY = "https://sanvel.example/privacy";
const TERMS = "https://sanvel.example/terms";
const CHAT = "tg://resolve?domain=coach_anna";
const STORY = "Вопросы:\nПишите в личку @coach_anna";

const opened: string[] = [];
const open = (by: string) => (url: unknown) => {
  opened.push(`${by} ${url}`);
};

beforeEach(() => {
  opened.length = 0;
  vi.spyOn(window, "open").mockImplementation((url) => {
    open("browser")(url);
    return null;
  });
});
afterEach(() => {
  delete window.Telegram;
  delete window.phoneShell;
  clearWebSessionProvider();
});

/**
 * An argument replaces the default bridge whole, so a test that passes one must bring its own
 * `openLink`.
 */
function openMessenger(webApp: MessengerWebApp = { openLink: open("messenger") }) {
  window.Telegram = { WebApp: { initData: "user=1", ...webApp } };
}

async function openAndroidAppFromSite() {
  const info = {
    platform: "android",
    bridgeVersion: 1,
    appVersion: "2.4.0",
    build: "310",
    osVersion: "15",
    store: "site",
    capabilities: {},
  };
  const plugin = {
    info: async () => info,
    openExternal: async (args?: { url?: unknown }) => open("shell")(args?.url),
  };
  // The shell has to be in place before its info is loaded, because the store named there decides
  // which links may leave.
  window.phoneShell = {
    isNativePlatform: () => true,
    getPlatform: () => "android",
    Plugins: { SanvelNativeShell: plugin },
  };
  await loadNativeShellInfo();
}

test("in the messenger a story invites nobody out, and only the privacy page opens", () => {
  openMessenger();
  expect(hideContactLinks(STORY, filtersOutsideLinks())).toBe("");
  // Terms and chat are stopped by the store's rules, the empty string and null before any rule is
  // asked.
  for (const link of [PRIVACY, TERMS, CHAT, "", null]) openOutsideLink(link);

  expect(opened).toEqual([`messenger ${PRIVACY}`]);
  expect(legalUrl("terms")).toBe(APPLE_EULA_URL);
  expect(legalUrl("privacy")).toBe(PRIVACY);
  // An unknown document falls back to the site, but under the App Store's rules to nothing.
  expect(legalUrl("cookies")).toBeNull();
});

test("the Android app from the site keeps outside links and contacts", async () => {
  await openAndroidAppFromSite();
  expect(hideContactLinks(STORY, filtersOutsideLinks())).toBe(STORY);
  for (const link of [PRIVACY, TERMS, CHAT]) openOutsideLink(link);

  expect(opened).toEqual([`shell ${PRIVACY}`, `shell ${TERMS}`, `browser ${CHAT}`]);
  expect(legalUrl("terms")).toBe(TERMS);
  expect(legalUrl("cookies")).toBe("https://sanvel.example");

  // Where the messenger's bridge is there too, it knows its own links.
  openMessenger({ openLink: open("messenger"), openTelegramLink: open("chat") });
  // The host is compared in lower case, while the bridge gets the link as it was spelled.
  openOutsideLink("HTTPS://T.me/sanvel");
  expect(opened.at(-1)).toBe("chat HTTPS://T.me/sanvel");
});

test("a link that is no web page is not handed to the messenger, which would throw", async () => {
  // The messenger alone would refuse the chat link by its store rules; with the Android app it
  // gets as far as the bridge's own check. "mailto:" already fails at the list of schemes.
  await openAndroidAppFromSite();
  openMessenger();
  openOutsideLink("mailto:help@sanvel.example");
  openOutsideLink(CHAT);
  expect(opened).toEqual([`browser ${CHAT}`]);
});

test("somebody signed in on the site leaves through the browser", () => {
  openMessenger();
  // With a web session the bridge is passed over, although `window.Telegram` is still there.
  installWebSessionProvider(async () => null);
  openOutsideLink(PRIVACY);
  expect(opened).toEqual([`browser ${PRIVACY}`]);
});

test("an opener that fails is reported, and the next one tried", () => {
  const refuse = () => {
    throw new Error("not allowed");
  };
  openMessenger({ openLink: refuse });
  openOutsideLink(PRIVACY, "courses");
  expect(opened).toEqual([`browser ${PRIVACY}`]);

  // Now both openers throw, so one link gives two reports; with the earlier one that makes three.
  vi.spyOn(window, "open").mockImplementation(refuse);
  openOutsideLink(PRIVACY);
  expect(vi.mocked(reportClientIssue).mock.calls.map(([issue]) => issue)).toMatchObject([
    { message: "openExternal: not allowed", screen: "courses" },
    { message: "openExternal: not allowed", screen: "external_link" },
    { message: "openExternal: not allowed", screen: "external_link" },
  ]);
});

test("only the web and the messenger's own links are opened, whatever the store allows", async () => {
  // By the URL standard a leading space and a line break inside are dropped and the scheme is
  // lowered, so the second one still reads as "javascript:".
  const others = [
    "javascript:alert(1)",
    " JaVa\nScript:alert(1)",
    "data:text/html,x",
    "intent://x",
  ];
  openMessenger();
  for (const link of others) openOutsideLink(link);
  delete window.Telegram;
  // This host lets outside links go, so here the list of schemes has to stop them.
  await openAndroidAppFromSite();
  for (const link of others) openOutsideLink(link);
  expect(opened).toEqual([]);
});
