/*
 * Tries the device settings, the motion attributes and the device profile against a real document
 * and its local storage. Modules are loaded inside each test, after a reset, because they keep
 * what they have read in their own variables. The document and the storage survive such a reset,
 * so they are cleaned by hand.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { FormFactor } from "./profile";

const root = document.documentElement;

// Each test is a page of its own: the settings are read once per page.
beforeEach(() => vi.resetModules());
afterEach(() => {
  localStorage.clear();
  root.removeAttribute("data-motion");
  root.removeAttribute("data-motion-user");
  delete window.phoneShell;
});

test("half-broken stored switches keep what is good, and changes outlive the page", async () => {
  // "no" is not a boolean, so sounds fall back to true, while the valid false for haptics stays.
  localStorage.setItem("sanvel.device.settings", '{"sounds":"no","haptics":false}');
  const page = await import("./settings");
  expect(page.readDeviceSettings()).toEqual({ sounds: true, haptics: false, reduceMotion: false });

  page.updateDeviceSettings({ sounds: false });
  // With the module's memory gone, the false below can only come from storage.
  vi.resetModules();
  const nextPage = await import("./settings");
  expect(nextPage.soundsSetting()).toBe(false);
});

test("whoever wants less motion gets it, whatever the server says", async () => {
  const { updateDeviceSettings, subscribeDeviceSettings } = await import("./settings");
  const motion = await import("./motion");
  motion.installMotionWatcher();
  expect(root.hasAttribute("data-motion")).toBe(false);
  motion.setMotionSwitch(true);
  expect(root.dataset.motion).toBe("on");

  const seen: (string | undefined)[] = [];
  // `motion` subscribed when it was imported, before this listener, so the attribute is already
  // "off" when the listener reads it.
  subscribeDeviceSettings(() => seen.push(root.dataset.motion));
  updateDeviceSettings({ reduceMotion: true });
  expect(seen).toEqual(["off"]);
  expect(root.dataset.motionUser).toBe("reduce");
  expect(motion.motionAllowed()).toBe(false);

  // The server's switch stayed on underneath, so "on" returns without another call.
  updateDeviceSettings({ reduceMotion: false });
  expect(root.dataset.motion).toBe("on");
  expect(root.hasAttribute("data-motion-user")).toBe(false);
  // Nobody asks for less motion now; the switch alone turns the page still, and that counts as
  // reduced too.
  motion.setMotionSwitch(false);
  expect(motion.motionReduced()).toBe(true);
});

const MAC = "Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)";
const ANDROID = "Mozilla/5.0 (Linux; Android 15; Pixel)";

// The Mac rows share one user agent, so the other values must tell the tablet from the desktop.
// Width alone doesn't decide: 400 is a desktop here and 800 a phone.
test.each<[string, [string, string, number, number, number], FormFactor]>([
  ["a phone on its side", [ANDROID, "android", 800, 390, 5], "phone"],
  ["an Android tablet", [ANDROID, "", 1280, 800, 5], "tablet"],
  ["an iPad that calls itself a Mac", [MAC, "macos", 1366, 1024, 5], "tablet"],
  ["a desktop browser", [MAC, "", 1280, 1024, 0], "desktop"],
  ["a small window of the desktop messenger", [MAC, "tDesktop", 400, 600, 0], "desktop"],
  ["a page without a height yet", [MAC, "", 1280, 0, 0], "desktop"],
])("%s", async (_, device, expected) => {
  const { formFactorOf } = await import("./profile");
  expect(formFactorOf(...device)).toBe(expected);
});

test("the body says where the page runs, and again after the window has changed", async () => {
  window.phoneShell = { isNativePlatform: () => true, getPlatform: () => "ios" };
  const { watchDeviceProfile } = await import("./profile");
  const stop = watchDeviceProfile();
  expect([...document.body.classList].sort()).toEqual(["native-shell", "ui-full", "ui-phone"]);

  // Taking the shell away is not noticed by itself; the resize makes the profile look again.
  delete window.phoneShell;
  window.dispatchEvent(new Event("resize"));
  // Polled, as the classes may change some time after the event.
  await expect.poll(() => document.body.classList.contains("native-shell")).toBe(false);
  stop();
});
