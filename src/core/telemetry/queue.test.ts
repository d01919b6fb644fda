/*
 * Follows events from `track` through the queue to a mocked `recordUserBehaviors`, with a fake
 * clock and a storage in memory. Without a token events only gather; a token, a full batch, the
 * two-second timer or a hidden page sends them. The mock keeps its calls for the whole test, so
 * later expectations count earlier batches too.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { memoryStorage } from "../util/testing";
import { telemetryCalls } from "./calls";
import {
  type AnalyticsEvent,
  filterEventParams,
  isCatalogueEvent,
  sanitizeEventMetadata,
} from "./events";
import {
  enqueueBehaviorEvent,
  flushAnalytics,
  resetAnalytics,
  setAnalyticsToken,
  track,
  trackOnboarding,
} from "./queue";

const recordUserBehaviors =
  vi.fn<(token: string, events: AnalyticsEvent[], options?: object) => Promise<void>>();

/**
 * Built from local time, so that "the evening before" falls on the previous calendar day in
 * whatever time zone the tests run.
 */
const NOON = new Date(2026, 4, 20, 12).getTime();
const DAY_MS = 24 * 60 * 60 * 1000;

beforeEach(() => {
  vi.useFakeTimers({ now: NOON });
  vi.resetAllMocks();
  vi.stubGlobal("localStorage", memoryStorage());
  telemetryCalls.plugIn(async () => ({ recordUserBehaviors, recordClientIssue: vi.fn() }));
  // Writes to the storage and clears a timer, so the stubs above have to be there first.
  resetAnalytics();
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** The batches that have left so far. */
async function sent(): Promise<AnalyticsEvent[][]> {
  // Lets pending promises finish without moving the clock, so the two-second timer stays where it
  // is.
  await vi.advanceTimersByTimeAsync(0);
  return recordUserBehaviors.mock.calls.map(([, events]) => events);
}
const sentActions = async () => (await sent()).flat().map(({ action }) => action);

test("the newest 24 events from before the sign-in leave in requests of 20 and 4", async () => {
  // Without a token the queue is cut to its newest 24, which leaves 7 to 30.
  for (let n = 1; n <= 30; n += 1) track("trainer_spin", { n });
  expect(await sent()).toEqual([]);
  setAnalyticsToken("token");

  const batches = await sent();
  expect(batches.map((events) => events.length)).toEqual([20, 4]);
  const numbers = batches.flat().map(({ metadata }) => metadata.n);
  expect(numbers).toEqual(Array.from({ length: 24 }, (_, index) => index + 7));
});

test("afterwards twenty leave at once, fewer after two seconds", async () => {
  setAnalyticsToken("token");
  // The twentieth event flushes and clears the timer; the twenty-first starts a new one and waits
  // its full two seconds.
  for (let n = 1; n <= 21; n += 1) track("trainer_spin");
  expect((await sent()).map((events) => events.length)).toEqual([20]);
  await vi.advanceTimersByTimeAsync(1999);
  expect(await sent()).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(1);
  expect(await sent()).toHaveLength(2);
});

test("a page that hides sends the rest with a request that outlives it", async () => {
  const page = Object.assign(new EventTarget(), { visibilityState: "visible" });
  // The page must exist before the first event with a token: that is when the queue begins to
  // watch it, and `resetAnalytics` doesn't undo the watching.
  vi.stubGlobal("document", page);
  vi.stubGlobal("window", page);
  resetAnalytics();
  setAnalyticsToken("token");
  for (let n = 1; n <= 3; n += 1) track("trainer_spin");

  page.dispatchEvent(new Event("visibilitychange"));
  expect(await sent()).toEqual([]);
  page.visibilityState = "hidden";
  page.dispatchEvent(new Event("visibilitychange"));
  // The queue is empty by now, so no second request follows.
  page.dispatchEvent(new Event("pagehide"));
  expect(await sent()).toHaveLength(1);
  expect(recordUserBehaviors).toHaveBeenCalledWith("token", expect.anything(), { keepalive: true });
});

test("the same view counts once for each account, and every event only with its own details", async () => {
  track("home_block_view", { block: "program", place: 1 });
  // Names are sorted before views are compared, so this equals the one above and is dropped.
  track("home_block_view", { place: 1, block: "program" });
  track("home_block_view", { block: "courses", place: 1 });
  // Goes past the memory of sent views and counts again, which makes three.
  enqueueBehaviorEvent("home_block_view", { block: "courses", place: 1 });
  track("trainer_spinning" as "trainer_spin");
  setAnalyticsToken("token");
  expect(await sentActions()).toEqual(Array(3).fill("home_block_view"));

  resetAnalytics();
  track("home_block_view", { block: "program", place: 1 });
  setAnalyticsToken("next token");
  expect(await sentActions()).toHaveLength(4);
});

test("the first day and the return on the second are each noted once, before what shows them", async () => {
  // Has to equal `FIRST_RUN_ARM_KEY`, or `dueReturnStep` finds no record.
  const KEY = "sanvel.first-run-quiz.arm.v1";
  const finishFirstRun = (finishedAt: unknown) =>
    localStorage.setItem(KEY, JSON.stringify({ finishedAt, on: true, platform: "telegram" }));

  // Late in the evening before: the calendar counts, not the hours.
  finishFirstRun(NOON - 13 * 60 * 60 * 1000);
  track("trainer_open");
  track("app_open", { entry: "direct", platform: "telegram" });
  track("app_open", { entry: "direct", platform: "telegram" });
  setAnalyticsToken("token");
  const [events = []] = await sent();
  expect(events.map(({ action }) => action)).toEqual([
    "trainer_open",
    "first_run_step",
    "app_open",
    "app_open",
  ]);
  expect(events[1]?.metadata).toEqual({ step: "return_day2", platform: "telegram", quiz: "on" });

  // The new record carries no marks, so the first sign of practice today is due its step and the
  // second isn't.
  finishFirstRun(NOON);
  track("trainer_open");
  track("hub_tile_open");
  flushAnalytics();
  expect((await sentActions()).slice(4)).toEqual([
    "first_run_step",
    "trainer_open",
    "hub_tile_open",
  ]);

  finishFirstRun("yesterday");
  track("app_open");
  expect(localStorage.getItem(KEY)).toBeNull();
});

test("the time to the first practice runs from the first start on this device", async () => {
  setAnalyticsToken("token");
  // No start is stored yet, so this attempt gives no time and doesn't use up the single one.
  trackOnboarding("first_attempt_start", { mode: "voice" });
  trackOnboarding("onboarding_boot_ready");
  await vi.advanceTimersByTimeAsync(DAY_MS);
  // The stored start isn't overwritten, so the time still runs from the boot a day ago.
  trackOnboarding("onboarding_welcome_viewed");
  trackOnboarding("first_attempt_start", { mode: "voice" });
  trackOnboarding("first_attempt_start", { mode: "voice" });
  flushAnalytics();

  const events = (await sent()).flat();
  const times = events.filter(({ action }) => action === "time_to_first_practice");
  expect(times).toEqual([
    { action: "time_to_first_practice", metadata: { ms: DAY_MS, source: "voice" } },
  ]);
});

test("details are few, flat and without free text", () => {
  expect(isCatalogueEvent("trainer_spinning")).toBe(false);
  // Names fall out for a leading digit, a hyphen or 33 characters. Numbers are capped at 1e9 and
  // rounded to hundredths, and words are trimmed before they are judged.
  expect(
    sanitizeEventMetadata({
      "1st": 1,
      "a-b": 1,
      [`k${"x".repeat(32)}`]: 1,
      big: 2e9,
      fine: 1.234,
      nan: Number.NaN,
      word: " ok ",
      blank: "not ok",
      russian: "привет",
      long: "x".repeat(65),
      nested: { text: "ok" },
      none: null,
      yes: true,
    }),
  ).toEqual({ big: 1e9, fine: 1.23, word: "ok", yes: true });

  const thirteen = Object.fromEntries("abcdefghijklm".split("").map((name) => [name, 1]));
  expect(Object.keys(sanitizeEventMetadata(thirteen)).join("")).toBe("abcdefghijkl");
  expect(sanitizeEventMetadata([1])).toEqual({});
});

// The day counts as text only: the number 3 is dropped where "3" stays.
test.each([
  [{ day: 3, kind: "steps" }, { kind: "steps" }],
  [
    { day: "3", kind: "steps" },
    { day: "3", kind: "steps" },
  ],
  [{ day: "15", extra: "x" }, {}],
])("a finished day with %j is sent with %j", (params, metadata) => {
  expect(filterEventParams("program_day_complete", params)).toEqual(metadata);
});
