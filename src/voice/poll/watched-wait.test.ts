/*
 * Runs watchedWaitMs on a fake clock; the module remembers the last disturbance, so the order of
 * the checks matters.
 */
import { expect, test, vi } from "vitest";
import { disturbWait, watchedWaitMs } from "./watched-wait";

test("the time of an analysis is known only to those who waited for it without a break", () => {
  vi.useFakeTimers({ now: 1_000_000 });
  expect(watchedWaitMs(995_800)).toBe(4200);
  expect(watchedWaitMs(1_000_000 - 1_204_000), "the line was gone for long").toBeNull();
  disturbWait();
  expect(watchedWaitMs(995_800), "somebody left and came back").toBeNull();
  vi.advanceTimersByTime(5000);
  // The clock reads 1_005_000 and this start follows the disturbance at 1_000_000.
  expect(watchedWaitMs(1_001_000), "the next take").toBe(4000);
  vi.useRealTimers();
});
