/*
 * Runs fetchWithTimeout against a faked network on a faked clock, and checks which limit ends a
 * call and with which error. The network's answer is set first, then the call starts and the clock
 * is moved. The recorded calls show whether the request was broken off, and the timer count shows
 * what still runs afterwards.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { clearCurrentSession, currentSession } from "../session/scope";
import { signIn } from "../util/testing";
import { endOf, fakeNetwork, slowBody } from "./testing";
import { fetchWithTimeout, RouteStallError } from "./timed-fetch";

const ADDRESS = "https://api.sanvel.example/v1/courses";
const HEALTH = "https://api.sanvel.example/live";

beforeEach(() => {
  vi.useFakeTimers();
});

test("a long answer may take longer than the time-out, as long as it keeps coming", async () => {
  // Three pieces 6 s apart take 18 s, well over the 8 s time-out. That one stops counting once the
  // headers are in; from then on a gap must stay under 7 s.
  fakeNetwork(() => slowBody(["a", "long", "answer"], 6000));
  const onProgress = vi.fn();
  const response = await endOf(
    fetchWithTimeout(ADDRESS, {}, 8000, { bodyStallMs: 7000, onProgress }),
  );

  expect(await (response as Response).text()).toBe("alonganswer");
  expect(onProgress).toHaveBeenCalledTimes(3);
  expect(vi.getTimerCount()).toBe(0);
});

test("an answer that stops halfway is given up", async () => {
  fakeNetwork(() => slowBody(["half an"], 100, { isEndless: true }));
  // The one piece comes after 100 ms, so the stall limit ends the call about 4 s later, long
  // before the 25 s are over.
  const end = await endOf(fetchWithTimeout(ADDRESS, {}, 25_000, { bodyStallMs: 4000 }));

  expect(end).toBeInstanceOf(RouteStallError);
  expect(end).toMatchObject({ name: "AbortError", message: "ROUTE_STALL" });
  expect(vi.getTimerCount()).toBe(0);
});

test.each([
  { what: "the time-out", limits: {}, at: 8000 },
  { what: "the wait for its beginning", limits: { headerTimeoutMs: 6000 }, at: 6000 },
])("a call without an answer ends with $what", async ({ limits, at }) => {
  const calls = fakeNetwork(() => "silent");
  const start = Date.now();
  const call = fetchWithTimeout(ADDRESS, {}, 8000, limits).catch((error: Error) => error);
  // One millisecond short of the limit the call must still be open. Without headerTimeoutMs, the
  // wait for the headers gets the full 8 s.
  await vi.advanceTimersByTimeAsync(at - 1);
  expect(calls).toMatchObject([{ isAborted: false }]);
  await vi.advanceTimersByTimeAsync(1);

  expect(calls).toMatchObject([{ isAborted: true }]);
  expect(await call).toMatchObject({ name: "AbortError" });
  expect(Date.now() - start).toBe(at);
  expect(vi.getTimerCount()).toBe(0);
});

test("a call ends with its session, and with its caller", async () => {
  signIn("anna");
  const calls = fakeNetwork(() => "silent");
  const caller = new AbortController();
  const session = currentSession();
  const ends = Promise.allSettled([
    fetchWithTimeout(ADDRESS, {}, 8000, { session }),
    fetchWithTimeout(ADDRESS, { signal: caller.signal }, 8000, { session: null }),
  ]);

  signIn("anna");
  expect(calls).toMatchObject([{ isAborted: false }, { isAborted: false }]);
  // The second call has a null session, so it outlives the sign-out until its caller aborts.
  clearCurrentSession();
  expect(calls).toMatchObject([{ isAborted: true }, { isAborted: false }]);
  caller.abort();
  expect(calls).toMatchObject([{ isAborted: true }, { isAborted: true }]);
  await ends;
  expect(vi.getTimerCount()).toBe(0);
});

test.each([
  { health: "offline", stalls: true },
  { health: "silent", stalls: true },
  { health: 500, stalls: false },
] as const)("while an answer takes long, a health path that says $health decides", async (row) => {
  const calls = fakeNetwork(({ url }) => (url === HEALTH ? row.health : "silent"));
  const end = await endOf(fetchWithTimeout(ADDRESS, {}, 70_000, { probeUrl: HEALTH }));

  // A plain time-out is named AbortError too, so the class decides. After a 500 the watch ends and
  // the call runs its 70 s; two silent probes of 5 s end it at 10 s.
  expect(end instanceof RouteStallError).toBe(row.stalls);
  expect(calls.filter(({ url }) => url === HEALTH)).toHaveLength(row.stalls ? 2 : 1);
});
