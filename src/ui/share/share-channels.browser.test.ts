/*
 * Runs the share functions against a faked navigator, phone shell and Telegram object, and checks
 * the outcome word each call gives back. A scenario is set up by openPage and openShell, and
 * openPage can be called again in the middle of a test to turn the page into another one. The
 * clipboard spy is shared by the whole file, so its calls are cleared before each test.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { openTelegramShare, shareCard, shareLink } from "./share-channels";

const LINK = "https://sanvel.example/s/1";
const card = new File(["png"], "card.png", { type: "image/png" });
const clipboard = vi.fn(async (_text: string) => {});

/** A page with a share sheet that ends as said; without an end it has none. */
function openPage(end?: "shared" | "AbortError" | "NotAllowedError", canShareFiles = true) {
  const share = vi.fn(async (_data: ShareData) => {
    // The second argument becomes the error's name, which is what tells a cancelled share from a
    // failed one.
    if (end !== "shared") throw new DOMException("", end);
  });
  // Own properties hide the browser's versions, and being configurable they can be redefined by a
  // later openPage and deleted after the test. Without an end, share is undefined, so
  // canShareFromPage answers false.
  Object.defineProperties(navigator, {
    share: { configurable: true, value: end && share },
    canShare: { configurable: true, value: () => canShareFiles },
    clipboard: { configurable: true, value: { writeText: clipboard } },
  });
  return share;
}

function openShell(platform: string, share?: () => Promise<unknown>) {
  vi.stubGlobal("phoneShell", {
    isNativePlatform: () => true,
    getPlatform: () => platform,
    Plugins: { SanvelNativeShell: { share } },
  });
}

beforeEach(() => clipboard.mockClear());
afterEach(() => {
  for (const name of ["share", "canShare", "clipboard"]) Reflect.deleteProperty(navigator, name);
});

test.each([
  ["shared", "shared"],
  ["AbortError", "cancelled"],
  ["NotAllowedError", "failed"],
  [undefined, "unavailable"],
] as const)("a share sheet that ends with %s tells %s", async (end, outcome) => {
  openPage(end);
  expect(await shareCard(LINK, card)).toBe(outcome);
});

test("the picture goes along where files can be sent", async () => {
  let share = openPage("shared");
  await shareCard(LINK, card);
  expect(share).toHaveBeenCalledWith({ files: [card], title: "Sanvel", url: LINK });
  // A fresh spy, so the next expectation can't be met by the call that carried the picture.
  share = openPage("shared", false);
  await shareCard(LINK, card);
  expect(share).toHaveBeenCalledWith({ title: "Sanvel", url: LINK });
});

test("the Android app shares secure links by itself, the iPhone's leaves it to the page", async () => {
  const fromPage = openPage("shared");
  const fromShell = vi.fn(async () => ({ result: "dismissed" }));
  openShell("android", fromShell);
  expect(await shareCard(LINK, card)).toBe("cancelled");
  expect(fromShell).toHaveBeenCalledWith({ url: LINK, text: "Карточка из Sanvel" });
  expect(fromPage).not.toHaveBeenCalled();

  // A plain http link isn't handed to the shell even on Android, so the page's sheet takes it.
  await shareCard("http://sanvel.example/s/1");
  expect(fromPage).toHaveBeenCalledOnce();

  openShell("ios", fromShell);
  await shareCard(LINK);
  // The one call is still the Android one; the iPhone added none.
  expect(fromShell).toHaveBeenCalledOnce();
});

test("a link goes through the messenger where it runs, else by share sheet or clipboard", async () => {
  const share = openPage("shared");
  expect(await shareLink({ url: LINK, text: "Сыграете?" })).toBe("shared");
  expect(share).toHaveBeenCalledWith({ title: "Sanvel", text: "Сыграете?", url: LINK });

  openPage("AbortError");
  expect(await shareLink({ url: LINK, text: "Сыграете?" })).toBe("cancelled");
  // A cancelled share ends the search for a way out. Only a failed one goes on to the clipboard.
  expect(clipboard).not.toHaveBeenCalled();

  openPage();
  expect(await shareLink({ url: LINK, text: "Сыграете?" })).toBe("copied");
  expect(clipboard).toHaveBeenCalledWith(`Сыграете?\n${LINK}`);
  clipboard.mockRejectedValueOnce(new Error("denied"));
  expect(await shareLink({ url: LINK, text: "Сыграете?" })).toBe("failed");

  const openTelegramLink = vi.fn();
  vi.stubGlobal("Telegram", { WebApp: { initData: "user=1", openTelegramLink } });
  expect(await shareLink({ url: LINK, text: "Сыграете?" })).toBe("shared");
  // Reading the parameters back decodes them, so this also proves that the link and the Cyrillic
  // text were encoded properly.
  const chosen = new URL(openTelegramLink.mock.calls[0]?.[0]);
  expect(Object.fromEntries(chosen.searchParams)).toEqual({ url: LINK, text: "Сыграете?" });
});

test("outside the messenger its page opens in a window that knows nothing of this one", () => {
  // With noopener a browser returns null even when the window opens, so null must count as success
  // and only a throw as failure.
  const open = vi.spyOn(window, "open").mockReturnValue(null);
  expect(openTelegramShare(LINK)).toBe(true);
  expect(open).toHaveBeenCalledWith(
    `https://t.me/share/url?url=${encodeURIComponent(LINK)}`,
    "_blank",
    "noopener,noreferrer",
  );
  open.mockImplementation(() => {
    throw new Error("blocked");
  });
  expect(openTelegramShare(LINK)).toBe(false);
});
