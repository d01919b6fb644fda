/*
 * Checks a clock that ignores a second's difference from the server but follows it when the phone
 * is ten minutes off.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { forgetServerTime, noteServerTime, serverNow } from "./server-time";

const NOON = Date.parse("2026-03-09T12:00:00Z");
const at = (ms: number) => new Date(NOON + ms).toUTCString();

beforeEach(() => void vi.useFakeTimers({ now: NOON }));
// The noted server time outlives a test, so it is forgotten before the next.
afterEach(() => {
  vi.useRealTimers();
  forgetServerTime();
});

test("a phone that is right keeps its own time, one that is wrong gets the server's", () => {
  expect(serverNow()).toBe(NOON);
  noteServerTime(at(-1000));
  noteServerTime(null);
  expect(serverNow()).toBe(NOON);

  forgetServerTime();
  noteServerTime(at(-600_000));
  expect(serverNow()).toBe(NOON - 600_000);
  // An answer that was long under way, or lay in a cache, doesn't turn the clock back.
  vi.advanceTimersByTime(5000);
  // Taken at its word, this late answer would put the clock 605 seconds behind; the earlier 600
  // stay.
  noteServerTime(at(-600_000));
  expect(serverNow()).toBe(NOON - 595_000);
});

test("setting the phone's clock in between moves nothing", () => {
  noteServerTime(at(0));
  vi.setSystemTime(NOON + 3_600_000);
  expect(serverNow()).toBe(NOON);
});
