/*
 * Checks that waits end by elapsed time even when timers or the clock misbehave. The faked clock
 * can jump without firing timers, which imitates a sleeping page, and a timer count of zero shows
 * that a finished wait has cleaned up.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { waitUntil, withDeadline } from "./wall-clock";

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

test.each([
  { event: "focus", target: window },
  { event: "pageshow", target: window },
  { event: "visibilitychange", target: document },
])("a page that slept past the deadline notices it with $event", async ({ event, target }) => {
  const wait = waitUntil(Date.now() + 8000);
  // Time goes by, but no timer runs.
  vi.setSystemTime(Date.now() + 60_000);
  // The event alone has to wake the wait: it looks again, finds 60 s gone where 8 s were asked,
  // and resolves.
  target.dispatchEvent(new Event(event));

  await expect(wait).resolves.toBeUndefined();
  expect(vi.getTimerCount()).toBe(0);
});

test("a clock that is set back makes no wait longer", async () => {
  const over = vi.fn();
  void waitUntil(Date.now() + 8000).then(over);
  vi.setSystemTime(Date.now() - 600_000);
  // By the wall clock the elapsed time is now about -592 s, so the page's own clock has to carry
  // the wait: not over at 7.9 s, over at 8.1 s.
  await vi.advanceTimersByTimeAsync(7900);
  expect(over).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(200);
  expect(over).toHaveBeenCalled();
});

test("a wait that is called off ends at once and leaves nothing behind", async () => {
  const caller = new AbortController();
  const wait = waitUntil(Date.now() + 8000, 120, caller.signal);
  caller.abort();

  await expect(wait).rejects.toMatchObject({ name: "AbortError", message: "Aborted" });
  // With a signal aborted beforehand, the wait's first look rejects and removes the timers just
  // set.
  await expect(waitUntil(Date.now() + 8000, 120, caller.signal)).rejects.toThrow("Aborted");
  expect(vi.getTimerCount()).toBe(0);
});

test("a promise has until the deadline", async () => {
  const topic = withDeadline(Promise.resolve("my holidays"), Date.now() + 8000);
  expect(await topic).toEqual({ timedOut: false, value: "my holidays" });

  const never = withDeadline(new Promise(() => {}), Date.now() + 8000);
  await vi.advanceTimersByTimeAsync(8000);
  expect(await never).toEqual({ timedOut: true });
  expect(vi.getTimerCount()).toBe(0);
});
