/*
 * Drives the haptic calls with a mocked messenger and a mocked phone shell on `window`, so each
 * test can see which of the two was reached. The messenger is expected to win, and the shell gets
 * its turn when the messenger throws. The switches and the microphone guard live in modules that
 * all tests here share, so the hooks put them back after each one.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { updateDeviceSettings } from "../device/settings";
import { hapticImpact, hapticNotify, hapticSelection, setHapticsEnabled } from "./haptics";
import { holdMicBusy, isMicBusy, releaseMicBusy, setHapticsMicGuard } from "./mic-busy";

const messenger = {
  impactOccurred: vi.fn(),
  notificationOccurred: vi.fn(),
  selectionChanged: vi.fn(),
};
const shellHaptic = vi.fn();

beforeEach(() => {
  // Also takes away the throwing `impactOccurred` that the first test leaves behind.
  vi.resetAllMocks();
  window.Telegram = { WebApp: { initData: "user=1", HapticFeedback: messenger } };
  window.phoneShell = {
    isNativePlatform: () => true,
    Plugins: { SanvelNativeShell: { haptic: shellHaptic } },
  };
});

afterEach(() => {
  delete window.Telegram;
  delete window.phoneShell;
  setHapticsEnabled(true);
  setHapticsMicGuard(false);
  updateDeviceSettings({ haptics: true });
});

test("the messenger plays it, or else the phone", () => {
  hapticImpact();
  hapticNotify("warning");
  hapticSelection();
  expect(messenger.impactOccurred).toHaveBeenCalledWith("light");
  expect(messenger.notificationOccurred).toHaveBeenCalledWith("warning");
  expect(messenger.selectionChanged).toHaveBeenCalledOnce();
  expect(shellHaptic).not.toHaveBeenCalled();

  messenger.impactOccurred.mockImplementation(() => {
    throw new Error("unsupported");
  });
  // The same call now falls through to the shell, which hears style "heavy" as "impactHeavy".
  hapticImpact("heavy");
  expect(shellHaptic).toHaveBeenCalledWith({ kind: "impactHeavy" });
});

test("whoever turned haptics off feels none", () => {
  // Each switch is off while the other is on, since either one alone must be enough.
  updateDeviceSettings({ haptics: false });
  hapticImpact();
  updateDeviceSettings({ haptics: true });
  setHapticsEnabled(false);
  hapticImpact();

  expect(messenger.impactOccurred).not.toHaveBeenCalled();
  expect(shellHaptic).not.toHaveBeenCalled();
});

test("with the guard on, nothing buzzes into a recording until it ends", () => {
  const playsNow = () => {
    messenger.impactOccurred.mockClear();
    hapticImpact();
    return messenger.impactOccurred.mock.calls.length === 1;
  };
  const holder = { current: null };
  const recorder = new EventTarget();
  holdMicBusy(holder, recorder);
  // A busy microphone holds nothing back until the guard is on too.
  expect(playsNow()).toBe(true);
  setHapticsMicGuard(true);
  expect(playsNow()).toBe(false);

  recorder.dispatchEvent(new Event("stop"));
  expect(playsNow()).toBe(true);

  // One hold replaces the other, and releasing twice takes nobody else's away.
  holdMicBusy(holder, new EventTarget());
  // The count goes from 1 to 0 and back to 1 here, then to 0 with the first release. The second
  // release finds null.
  holdMicBusy(holder, new EventTarget());
  releaseMicBusy(holder);
  releaseMicBusy(holder);
  expect(isMicBusy()).toBe(false);
});
