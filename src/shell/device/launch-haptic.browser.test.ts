/*
 * Runs the messenger's pulse on fake timers and counts the impacts. The tests cover the limit on
 * repeats and the events that cut a started pulse short.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { setLaunchHapticSwitch } from "../../api/start/launch-switches";
import { acquireMicBusy } from "../../core/bridge/mic-busy";
import {
  LAUNCH_HAPTIC_GAP_MS,
  playLaunchHaptic,
  resetLaunchHapticForTests,
  shouldPlayLaunchHaptic,
  stopLaunchHaptic,
} from "./launch-haptic";

const impactOccurred = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  localStorage.clear();
  resetLaunchHapticForTests();
  impactOccurred.mockReset();
  setLaunchHapticSwitch(true);
  window.Telegram = {
    WebApp: { HapticFeedback: { impactOccurred }, isVersionAtLeast: (version) => version <= "6.1" },
  };
});
afterEach(() => {
  vi.useRealTimers();
  window.Telegram = undefined;
});

test("the messenger's pulse plays once in ten minutes, and again after them", () => {
  playLaunchHaptic();
  playLaunchHaptic();
  // Two seconds lie beyond the last step at 920 ms, so the second play call would show up here as
  // extra impacts.
  vi.advanceTimersByTime(2000);
  const styles = impactOccurred.mock.calls.flat();
  expect(styles).toEqual(["light", "medium", "soft", "soft", "soft", "soft"]);

  // The reset forgets that the pulse has played but keeps the stored time, so it is the ten-minute
  // gap that refuses here.
  resetLaunchHapticForTests();
  expect(shouldPlayLaunchHaptic()).toBe(false);
  vi.advanceTimersByTime(LAUNCH_HAPTIC_GAP_MS);
  expect(shouldPlayLaunchHaptic()).toBe(true);
  setLaunchHapticSwitch(false);
  expect(shouldPlayLaunchHaptic()).toBe(false);
});

test.each<[string, () => unknown]>([
  ["a recording", acquireMicBusy],
  ["the end of the boot stage", stopLaunchHaptic],
  ["the switch", () => setLaunchHapticSwitch(false)],
])("%s stops the rest of it", (_what, happens) => {
  playLaunchHaptic();
  // By 200 ms the steps at 0 and 180 have played, and the next is due at 560; so two impacts are
  // expected in the end.
  vi.advanceTimersByTime(200);
  const release = happens();
  vi.advanceTimersByTime(2000);
  // The microphone is released only after the remaining time has passed; released earlier, it
  // would let the later steps play.
  if (typeof release === "function") release();
  expect(impactOccurred).toHaveBeenCalledTimes(2);
});
