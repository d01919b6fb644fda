/*
 * Tests the two ways of telling a plain browser from the messenger: by the platform that the
 * bridge names, and by the traces its web client leaves from the start. Each case stubs a whole
 * `window` before it asks, and the stubs, the session storage among them, are undone after each
 * test.
 */
import { afterEach, expect, test, vi } from "vitest";
import { memoryStorage } from "../util/testing";
import { isOutsideTelegramBrowser, isWebWithoutTelegramPlatform } from "./plain-browser";

function openPage(more: Record<string, unknown> = {}) {
  const page: Record<string, unknown> = { location: { search: "", hash: "" }, ...more };
  // A top-level window is its own parent. Without this `window.parent !== window` would hold, and
  // the plain page would count as framed.
  page.parent ??= page;
  vi.stubGlobal("window", page);
}

afterEach(() => {
  vi.unstubAllGlobals();
});

test("a plain browser is told from one that shows the messenger's web client", () => {
  openPage();
  expect(isWebWithoutTelegramPlatform()).toBe(true);
  expect(isOutsideTelegramBrowser()).toBe(true);

  for (const trace of [
    { parent: {} },
    { TelegramWebviewProxy: {} },
    { location: { search: "", hash: "#tgWebAppVersion=8.0" } },
  ]) {
    openPage(trace);
    expect(isWebWithoutTelegramPlatform()).toBe(true);
    expect(isOutsideTelegramBrowser()).toBe(false);
  }

  openPage();
  const __telegram__initParams = '{"tgWebAppVersion":"8.0"}';
  vi.stubGlobal("sessionStorage", memoryStorage({ __telegram__initParams }));
  expect(isOutsideTelegramBrowser()).toBe(false);
});

test("the messenger's bridge in a browser that isn't the messenger names no platform", () => {
  openPage({ Telegram: { WebApp: { platform: "unknown" } } });
  expect(isWebWithoutTelegramPlatform()).toBe(true);
  openPage({ Telegram: { WebApp: { platform: "tdesktop" } } });
  expect(isWebWithoutTelegramPlatform()).toBe(false);
});
