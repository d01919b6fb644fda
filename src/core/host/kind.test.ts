import { beforeEach, expect, test, vi } from "vitest";
import {
  getHostKind,
  isAndroidShell,
  isIosShell,
  onThisDeviceRu,
  readDeviceHint,
  readTelegramInitData,
} from "./kind";
import type { MessengerWebApp, PhoneShell } from "./platform";

interface Surroundings {
  address?: string;
  webApp?: MessengerWebApp;
  phoneShell?: PhoneShell;
}

function openPage({ address = "", webApp, phoneShell }: Surroundings) {
  vi.stubGlobal("window", {
    location: new URL(`https://app.example/${address}`),
    Telegram: webApp && { WebApp: webApp },
    phoneShell,
  });
}

beforeEach(() => {
  vi.stubGlobal("navigator", { userAgent: "", maxTouchPoints: 0 });
});

const brokenShell: PhoneShell = {
  isNativePlatform() {
    throw new Error("not ready");
  },
};

test.each<[string, Surroundings, string, string]>([
  ["a plain browser", {}, "web", ""],
  ["a browser with the messenger's script", { webApp: { initData: " " } }, "web", ""],
  ["a shell framework in a browser", { phoneShell: { isNativePlatform: () => false } }, "web", ""],
  ["a shell that fails to answer", { phoneShell: brokenShell }, "web", ""],
  ["signed launch data", { webApp: { initData: " user=1 " } }, "telegram", "user=1"],
  ["a known user alone", { webApp: { initDataUnsafe: { user: { id: 1 } } } }, "telegram", ""],
  ["data in the query", { address: "?tgWebAppData=user%3D2" }, "telegram", "user=2"],
  ["data in the fragment", { address: "#?tgWebAppData=user%3D3" }, "telegram", "user=3"],
  ["a start parameter alone", { address: "#tgWebAppStartParam=duel" }, "telegram", ""],
  ["a blank start parameter", { address: "?tgWebAppStartParam=%20" }, "web", ""],
  [
    "the phone shell, whatever else is there",
    { phoneShell: { isNativePlatform: () => true }, webApp: { initData: "user=4" } },
    "native",
    "user=4",
  ],
])("%s is told apart", (_, surroundings, kind, initData) => {
  openPage(surroundings);

  expect(getHostKind()).toBe(kind);
  expect(readTelegramInitData()).toBe(initData);
});

test.each([
  ["Mozilla/5.0 (iPhone; CPU iPhone OS 18_0)", 5, "ios"],
  ["Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15)", 5, "ios"],
  ["Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15)", 0, "desktop"],
  ["Mozilla/5.0 (Linux; Android 15)", 5, "android"],
  ["Mozilla/5.0 (X11; CrOS x86_64)", 0, "desktop"],
  ["SmartFridge/1.0", 1, "unknown"],
])("%s with %i touch points is %s", (userAgent, maxTouchPoints, hint) => {
  vi.stubGlobal("navigator", { userAgent, maxTouchPoints });

  expect(readDeviceHint()).toBe(hint);
});

test("a shell that doesn't name its platform is known by its device", () => {
  vi.stubGlobal("navigator", { userAgent: "Linux; Android 15", maxTouchPoints: 5 });
  openPage({ phoneShell: { isNativePlatform: () => true } });
  expect([isAndroidShell(), isIosShell()]).toEqual([true, false]);

  vi.stubGlobal("navigator", { userAgent: "iPhone", maxTouchPoints: 5 });
  expect([isAndroidShell(), isIosShell()]).toEqual([false, true]);

  openPage({});
  expect([isAndroidShell(), isIosShell()]).toEqual([false, false]);
});

test("what stays on the device is told in its own name", () => {
  openPage({});
  vi.stubGlobal("navigator", { userAgent: "iPhone", maxTouchPoints: 5 });
  expect(onThisDeviceRu()).toBe("на телефоне");
  vi.stubGlobal("navigator", { userAgent: "Windows NT 10.0", maxTouchPoints: 0 });
  expect(onThisDeviceRu()).toBe("на компьютере");
});
