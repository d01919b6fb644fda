/*
 * Checks the evening watch and the threat to a streak against a faked clock, with times given in
 * Moscow time. `watch` sets the clock, starts watching a bare `EventTarget` that plays the page,
 * and gathers the states told, the immediate first one included. Tests then move the clock, the
 * page's visibility or the server's time and look at what was added.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { msUntilDayBoundary } from "../../core/app-day";
import { forgetServerTime, noteServerTime } from "../../core/server-time";
import { progressWith } from "../sample-progress";
import { type EveningState, eveningThreat, watchEveningState } from "./evening";

const HOUR = 3_600_000;
/** Moscow time */
const at = (time: string) => new Date(`${time}+03:00`);

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

function watch(from: string) {
  vi.setSystemTime(at(from));
  // Visibility is a plain property here: changing it tells nobody until the test dispatches the
  // event.
  const page = Object.assign(new EventTarget(), { visibilityState: "visible" });
  const states: EveningState[] = [];
  const stop = watchEveningState((state) => states.push(state), page as unknown as Document);
  return { page, states, stop };
}

test("the evening begins at eight and ends with the app day at five", () => {
  const { states, stop } = watch("2026-03-09T19:59:59");
  // The first wait is 1 s until eight plus the extra second, so 2000 ms just reach it, at
  // 20:00:01. The next is 8 h 59 min 59 s plus a second: the 9 hours advanced below, which setting
  // the system time doesn't shorten.
  vi.advanceTimersByTime(2000);
  vi.setSystemTime(at("2026-03-10T04:59:00"));
  vi.advanceTimersByTime(9 * HOUR);
  expect(states.slice(0, 3)).toEqual([
    { dayKey: "2026-03-09", evening: false },
    { dayKey: "2026-03-09", evening: true },
    { dayKey: "2026-03-10", evening: false },
  ]);
  stop();
  // Stopping must also clear the timer already set for the next boundary.
  expect(vi.getTimerCount()).toBe(0);
});

test("a page that slept through eight o'clock knows it as soon as it is seen", () => {
  const { page, states, stop } = watch("2026-03-09T19:00:00");
  // Only the clock jumps; the timer for eight o'clock hasn't fired.
  vi.setSystemTime(at("2026-03-09T21:00:00"));
  page.visibilityState = "hidden";
  page.dispatchEvent(new Event("visibilitychange"));
  expect(states).toHaveLength(1);
  page.visibilityState = "visible";
  page.dispatchEvent(new Event("visibilitychange"));
  expect(states.at(-1)?.evening).toBe(true);
  // The old timer was cleared before the new one was set. Otherwise each return to the page would
  // leave one more running.
  expect(vi.getTimerCount()).toBe(1);
  stop();
});

test("after a night in which the phone's steady clock stood still, the next answer brings the new day", () => {
  // Registered before the time is noted, so it runs even if an expectation fails.
  onTestFinished(forgetServerTime);
  noteServerTime(at("2026-03-09T21:00:00").getTime());
  const { page, states, stop } = watch("2026-03-09T21:00:00");
  vi.setSystemTime(at("2026-03-10T09:00:00"));
  page.dispatchEvent(new Event("visibilitychange"));
  noteServerTime(at("2026-03-10T09:00:00").getTime());
  expect(states.at(-1)).toEqual({ dayKey: "2026-03-10", evening: false });
  stop();
});

test("a streak is at risk in the evening of a day without practice", () => {
  const progress = progressWith({ streak: { current: 5, freeMissRemaining: 1 } });
  const usual = { progress, practicedToday: false, now: at("2026-03-09T21:55:00") };
  // From 21:55 to 05:00 it is 7 h 5 min, and the 5 minutes are 300,000 ms.
  expect(eveningThreat(usual)).toEqual({ streak: 5, msLeft: 7 * HOUR + 300_000, freeMiss: true });
  expect(eveningThreat({ ...usual, now: at("2026-03-10T04:59:59") })?.msLeft).toBe(1000);
  expect(eveningThreat({ ...usual, now: at("2026-03-10T05:00:00") })).toBeNull();
  expect(eveningThreat({ ...usual, practicedToday: true })).toBeNull();
  expect(eveningThreat({ ...usual, progress: progressWith() })).toBeNull();
  expect(eveningThreat({ ...usual, progress: null })).toBeNull();
  // On the boundary itself a whole day is left, not zero.
  expect(msUntilDayBoundary(at("2026-03-10T05:00:00"))).toBe(24 * HOUR);
});
