/*
 * Checks how long answers live, in the page's memory and as copies on the device, and what ends
 * them: time, a write, another account or a new app day. The cache keeps its maps and the day it
 * last saw in the module, so each test begins by setting the clock, the day, the account and the
 * maps anew. Loads that are answered by hand let a test put a change between the asking and the
 * answer.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { clearCurrentSession } from "../session/scope";
import { memoryStorage, signIn, slowAnswer } from "../util/testing";
import {
  cachedFetch,
  invalidateCache,
  maybeInvalidateOnDayChange,
  peekCached,
  persistResponseCopy,
  putCached,
  readPersistedCopy,
} from "./cache";

beforeEach(() => {
  vi.useFakeTimers();
  vi.setSystemTime("2026-03-09T12:00:00Z");
  vi.stubGlobal("localStorage", memoryStorage());
  // Has to follow the clock: it moves the remembered day to the faked one. Otherwise the first
  // call inside a test could see a change of day and empty the cache there.
  maybeInvalidateOnDayChange();
  signIn("anna");
  invalidateCache();
});

test("an answer is shared while it is asked for, and kept for a while", async () => {
  const load = vi.fn(async () => "stats");
  const both = [cachedFetch("me:stats:1", load), cachedFetch("me:stats:1", load)];
  expect(await Promise.all(both)).toEqual(["stats", "stats"]);
  // One millisecond short of the default 90,000, so the entry still counts. The step of 1 below
  // makes its end equal to now, and an entry is fresh only while its end lies later.
  vi.setSystemTime(Date.now() + 89_999);
  await cachedFetch("me:stats:1", load);
  expect(load).toHaveBeenCalledOnce();

  vi.setSystemTime(Date.now() + 1);
  expect(peekCached("me:stats:1")).toBeUndefined();
  await cachedFetch("me:stats:1", load);
  expect(load).toHaveBeenCalledTimes(2);
});

test("a failure is not kept", async () => {
  const load = vi.fn(async () => "stats").mockRejectedValueOnce(new Error("offline"));
  await expect(cachedFetch("me:stats:1", load)).rejects.toThrow("offline");
  expect(await cachedFetch("me:stats:1", load)).toBe("stats");
});

test("an answer from before a change reaches its caller, but not the cache", async () => {
  const { answer, give } = slowAnswer<string>();
  const before = cachedFetch("me:stats:1", () => answer);
  putCached("quotas:1", 3, 1000);
  // Takes the running load out of the map as well. The next call therefore starts its own, and the
  // old load, no longer the one listed under its key, leaves the cache alone when it ends.
  invalidateCache("me:");
  const after = cachedFetch("me:stats:1", async () => "new");
  give("old");

  expect(await Promise.all([before, after])).toEqual(["old", "new"]);
  expect([peekCached("me:stats:1"), peekCached("quotas:1")]).toEqual(["new", 3]);
});

test("what was loaded for one account is nobody else's", async () => {
  const { answer, give } = slowAnswer<string>();
  const load = cachedFetch("me:stats:1", () => answer);
  putCached("quotas:1", 3, 1000);
  // Signing in again with the same account keeps what is cached.
  signIn("anna");
  expect(peekCached("quotas:1")).toBe(3);

  clearCurrentSession();
  give("hers");
  // Unlike a load dropped by a write, one whose session has ended fails for its caller too: the
  // session is checked before the value is handed on.
  await expect(load).rejects.toThrow("SESSION_RETIRED");
  expect([peekCached("me:stats:1"), peekCached("quotas:1")]).toEqual([undefined, undefined]);
});

// With nobody signed in there is no owner to compare, so the token's end alone decides. With
// somebody signed in, both have to match.
test.each<{ what: string; meanwhile: () => void; tail?: string; found: unknown }>([
  { what: "its owner", meanwhile: () => signIn("anna"), found: [1] },
  { what: "anybody with its token's end", meanwhile: () => clearCurrentSession(), found: [1] },
  { what: "another token", meanwhile: () => {}, tail: "other", found: null },
  { what: "another account", meanwhile: () => signIn("boris"), found: null },
  {
    what: "its owner on the next app day",
    // The copy is only a minute old by then, far below the greatest age, so it's the day key that
    // rules it out: the app day turns at 02:00 UTC.
    meanwhile: () => vi.setSystemTime("2026-03-10T02:00:00Z"),
    found: null,
  },
])("a copy on the device for $what: $found", ({ meanwhile, tail = "tail", found }) => {
  vi.setSystemTime("2026-03-10T01:59:00Z");
  persistResponseCopy("sanvel.courses.v1", "tail", [1]);
  const stored = localStorage.getItem("sanvel.courses.v1") ?? "";
  meanwhile();
  // Another account finds the device wiped; this one looks at the copy's own mark.
  localStorage.setItem("sanvel.courses.v1", stored);

  expect(readPersistedCopy("sanvel.courses.v1", tail, (stored) => stored)).toEqual(found);
});

test("a new app day begins with nothing of yesterday", () => {
  localStorage.setItem("sanvel.bootstrap.v2", "{}");
  // Kept for 24 hours from noon, so its own end can't be what removes it at 02:00.
  putCached("quotas:1", 3, 86_400_000);
  vi.setSystemTime("2026-03-10T01:59:59Z");
  expect([maybeInvalidateOnDayChange(), peekCached("quotas:1")]).toEqual([false, 3]);

  vi.setSystemTime("2026-03-10T02:00:00Z");
  expect([maybeInvalidateOnDayChange(), peekCached("quotas:1")]).toEqual([true, undefined]);
  expect(localStorage.getItem("sanvel.bootstrap.v2")).toBeNull();
  // The first call has already remembered the new day, so a change is told only once.
  expect(maybeInvalidateOnDayChange()).toBe(false);
});
