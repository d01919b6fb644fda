/*
 * Drives the stopwatch with a made-up page and clock to check that hidden time isn't counted and
 * that the result is capped.
 */
import { afterEach, expect, test, vi } from "vitest";
import { cappedSpeakSeconds, ReadingStopwatch, runStopwatchOnScreen } from "./reading-time";

vi.mock("../../../core/host/host", () => ({
  // Always active, so only the page's visibility starts and stops the stopwatch.
  getHost: () => ({ isActive: true, subscribeActivity: () => () => {} }),
}));

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test("a minute with the page hidden adds nothing to the reading time", () => {
  const page = Object.assign(new EventTarget(), { hidden: false });
  vi.stubGlobal("document", page);
  const clock = vi.spyOn(performance, "now").mockReturnValue(0);
  function at(now: number, hidden: boolean) {
    clock.mockReturnValue(now);
    page.hidden = hidden;
    page.dispatchEvent(new Event("visibilitychange"));
  }
  const stopwatch = new ReadingStopwatch();
  runStopwatchOnScreen(stopwatch);
  at(40_000, true);
  at(100_000, false);

  // 40 s before hiding plus 25 s after the return.
  expect(cappedSpeakSeconds(stopwatch.elapsedMs(125_000), 56)).toBe(65);
  // 40 + 800 = 840 s, cut to the cap of 3 × 60.
  expect(cappedSpeakSeconds(stopwatch.elapsedMs(900_000), 60)).toBe(180);
});
