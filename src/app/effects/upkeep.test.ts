/*
 * Runs the watchers for awards, visits and the new day, and the handling of support and pushes,
 * against a real root with a faked network, clock, storage and page. A test puts its replies into
 * `answers`, starts what it examines, then moves the clock or sends an event. It reads the outcome
 * from the root's state, from `celebrated` or from the number of requests. `beforeEach` renews
 * what the tests share, and a watcher is stopped at the end of its test.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { SAFE_FEATURE_DEFAULTS } from "../../api/start/flags";
import {
  invalidateCache,
  maybeInvalidateOnDayChange,
  notifyPracticeSaved,
} from "../../core/api/cache";
import { fakeNetwork, type SentCall } from "../../core/api/testing";
import { forgetServerTime, noteServerTime } from "../../core/server-time";
import { memoryStorage, signIn } from "../../core/util/testing";
import type { ProgressRitual } from "../../ui/state/practice/rewards";
import { createRoot, type Root } from "../root/root";
import { watchAchievements } from "./achievements";
import { followPush } from "./push";
import { refreshSupportTickets } from "./support-tickets";
import { watchNewDay } from "./today";
import { watchVisits } from "./visits";

/** The page, which can be out of sight. */
const page = Object.assign(new EventTarget(), { hidden: false });

/**
 * Sends the event even if the value stays the same, so calling it with false on a page already in
 * sight still plays a return. Several tests rely on that.
 */
function hidePage(isHidden: boolean) {
  page.hidden = isHidden;
  page.dispatchEvent(new Event("visibilitychange"));
}

/**
 * Keyed by the end of the URL. A path without an entry is answered with 503, so leaving one out is
 * how a test plays a dead network.
 */
const answers: Record<string, (call: SentCall) => unknown> = {};
let calls: SentCall[];
const countOf = (path: string) => calls.filter(({ url }) => url.endsWith(path)).length;
/**
 * Moving the clock by 0 ms lets pending promises and timers already due run, without bringing
 * later ones forward.
 */
const settle = () => vi.advanceTimersByTimeAsync(0);

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal("document", page);
  vi.stubGlobal("window", new EventTarget());
  vi.stubGlobal("requestAnimationFrame", (draw: () => void) => setTimeout(draw, 16));
  vi.stubGlobal("cancelAnimationFrame", clearTimeout);
  vi.stubGlobal("localStorage", memoryStorage());
  vi.stubGlobal("sessionStorage", memoryStorage());
  page.hidden = false;
  invalidateCache();
  for (const path of Object.keys(answers)) delete answers[path];
  calls = fakeNetwork(async (call) => {
    const [, answer] = Object.entries(answers).find(([path]) => call.url.endsWith(path)) ?? [];
    return answer ? Response.json(await answer(call)) : 503;
  });
});
afterEach(() => {
  forgetServerTime();
  vi.useRealTimers();
});

function openRoot(flags: Partial<typeof SAFE_FEATURE_DEFAULTS> = {}) {
  const root = createRoot();
  const accessToken = signIn("anna");
  const profile = { id: "anna", status: "active", locale: "ru" };
  root.boot.set({ session: { accessToken, expiresIn: 3600, profile } });
  root.data.set({ flags: { ...SAFE_FEATURE_DEFAULTS, ...flags } });
  const celebrated: ProgressRitual[] = [];
  root.upkeep.celebrate = (ritual) => void (ritual && celebrated.push(ritual));
  return { root, token: accessToken, celebrated };
}

const AWARDS = "/v1/me/achievement-events";
const award = (id: string) => ({
  id,
  code: `streak_${id}`,
  title: `${id} дней`,
  description: "Подряд",
  unlockedAt: "2026-03-09T12:00:00Z",
});

test("awards are looked for now and then, after a practice, and never out of sight", async () => {
  const { root, token } = openRoot();
  answers[AWARDS] = () => ({ events: [] });
  page.hidden = true;
  const stop = watchAchievements(root, token);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(countOf(AWARDS)).toBe(0);

  hidePage(false);
  await settle();
  expect(countOf(AWARDS)).toBe(1);
  // The half minute and the saved practice add two looks between them, which makes three.
  await vi.advanceTimersByTimeAsync(30_000);
  notifyPracticeSaved();
  await settle();
  expect(countOf(AWARDS)).toBe(3);

  stop();
  hidePage(false);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(countOf(AWARDS)).toBe(3);
});

test("what happens during a look leads to one more, and only one", async () => {
  const { root, token } = openRoot();
  // The look takes 500 ms, so both notices below fall into it. They lead to a single further look:
  // 1 + 1 = 2 within the five seconds.
  answers[AWARDS] = () => new Promise((resolve) => setTimeout(resolve, 500, { events: [] }));
  const stop = watchAchievements(root, token);
  await settle();
  notifyPracticeSaved();
  notifyPracticeSaved();
  await vi.advanceTimersByTimeAsync(5000);
  expect(countOf(AWARDS)).toBe(2);
  stop();
});

test("an award that was celebrated before is only confirmed", async () => {
  const { root, token, celebrated } = openRoot();
  // One entry goes by event id, the other by achievement code: `event:7` covers award 7, and
  // `achievement:streak_3` covers award 3, whose code is `streak_3`. Award 14 matches neither, so
  // it is celebrated and not yet confirmed.
  localStorage.setItem(
    "sanvel.reward-seen.v1:anna",
    JSON.stringify(["event:7", "achievement:streak_3"]),
  );
  answers[AWARDS] = () => ({ events: [award("3"), award("7"), award("14")] });
  const stop = watchAchievements(root, token);
  await settle();
  expect(celebrated).toMatchObject([{ eventId: "14", headline: "Новое достижение" }]);
  expect(["/3/ack", "/7/ack", "/14/ack"].map(countOf)).toEqual([1, 1, 0]);
  stop();
});

const VISIT = "/v1/me/visit";

test("coming back counts as a visit once a day", async () => {
  const { root, celebrated } = openRoot();
  let visits = 0;
  answers[VISIT] = () => {
    visits += 1;
    return {
      streak: 3,
      isNewDay: visits === 1,
      pendingRitualAchievementCode: "visit_3",
      pendingRitual: visits === 1 && { achievementsUnlocked: [{ code: "visit_3", title: "Три" }] },
    };
  };
  const stop = watchVisits(root);
  // Read before the server has answered: the cache was emptied, so this 1 comes from the
  // optimistic streak that `watchVisits` sets at once.
  expect(root.data.get().visitStreak?.streak).toBe(1);
  await settle();
  expect(root.data.get().visitStreak?.streak).toBe(3);
  expect(celebrated).toMatchObject([
    { headline: "Серия сохранена", visitAchievementCode: "visit_3" },
  ]);

  // The first answer has `isNewDay: true`, so `isCounted` is false and the first return asks
  // again. The second answer has it false with a streak of 3, and the other two returns send
  // nothing.
  for (let time = 0; time < 3; time += 1) {
    hidePage(true);
    hidePage(false);
    await settle();
  }
  // The first return makes sure that the new day is known.
  expect(countOf(VISIT)).toBe(2);

  vi.setSystemTime(Date.now() + 24 * 60 * 60 * 1000);
  hidePage(false);
  await settle();
  expect(countOf(VISIT)).toBe(3);
  stop();
});

test("a visit counts also when the phone slept, and the page's own clock with it", async () => {
  const { root } = openRoot();
  noteServerTime(Date.now());
  answers[VISIT] = () => ({ streak: 3, isNewDay: false });
  const stop = watchVisits(root);
  await settle();
  hidePage(false);
  expect(countOf(VISIT)).toBe(1);

  // Only the phone's date jumps; no timer runs, as in a sleep. The known visit would still pass as
  // counted, so the second request hangs on `isDaySure`, which compares `moscowDayKey()` with the
  // key of the phone's own date.
  vi.setSystemTime(Date.now() + 24 * 60 * 60 * 1000);
  hidePage(false);
  await settle();
  expect(countOf(VISIT)).toBe(2);
  stop();
});

test("a visit that began without a line counts as soon as there is one", async () => {
  const { root } = openRoot();
  const stop = watchVisits(root);
  await vi.advanceTimersByTimeAsync(3000);
  // Taken as it stands, because how often a failed visit is tried is not the matter here. The
  // first `online` then sends one request and clears `isMissed`, and the second finds nothing to
  // make up for.
  const missed = countOf(VISIT);
  answers[VISIT] = () => ({ streak: 3, isNewDay: true });
  for (const _ of [1, 2]) {
    window.dispatchEvent(new Event("online"));
    await settle();
  }
  expect(countOf(VISIT)).toBe(missed + 1);
  expect(root.data.get().visitStreak?.streak).toBe(3);
  stop();
});

test("a new day gives back what yesterday used up, also when home or a dead network was first", async () => {
  const { root } = openRoot();
  const stop = watchNewDay(root);
  const spin = () => root.data.get().quotas?.counters.spin;
  vi.setSystemTime(Date.now() + 24 * 60 * 60 * 1000);
  // Lets the day change be noticed before the watcher hears of it, as when home asks first.
  maybeInvalidateOnDayChange();
  hidePage(false);
  await vi.advanceTimersByTimeAsync(30_000);
  expect(spin()).toBeUndefined();

  answers["/v1/bootstrap"] = () => ({
    me: {
      profile: {
        id: "3f1f4a52-8f5e-4c39-9d4e-000000000001",
        status: "active",
        locale: "ru",
        createdAt: "2026-03-09T10:00:00Z",
      },
      telegram: { id: 1, first_name: "Анна" },
      onboarding: null,
    },
    quotas: { counters: { spin: { allowed: true, used: 0, limit: 3 } } },
  });
  // The first return makes up for the owed day, and the second finds `isOwed` false and sends
  // nothing.
  for (const _ of [1, 2]) {
    hidePage(false);
    await settle();
  }
  expect(spin()).toMatchObject({ allowed: true, used: 0, limit: 3 });
  // Three tries without a network, and one that got through.
  expect(countOf("/v1/bootstrap")).toBe(4);
  stop();
});

const TICKETS = "/v1/support/tickets";

test("support is asked at most every five seconds, unless something has changed", async () => {
  const { root } = openRoot({ support_chat: true });
  const ticket = {
    id: "1",
    kind: "idea",
    message: "Тише",
    createdAt: "2026",
    lastMessageAt: "2026",
    unread: true,
    canReply: true,
  };
  answers[TICKETS] = () => ({ tickets: [ticket] });
  await refreshSupportTickets(root);
  await refreshSupportTickets(root);
  expect(root.recent.get().supportTickets).toMatchObject([ticket]);
  expect(countOf(TICKETS)).toBe(1);
  await refreshSupportTickets(root, { force: true });
  expect(countOf(TICKETS)).toBe(2);
  // Exactly 5000 ms after the forced request, which had renewed the mark: 5000 < 5000 is false, so
  // the call goes through.
  vi.advanceTimersByTime(5000);
  await refreshSupportTickets(root);
  expect(countOf(TICKETS)).toBe(3);
});

// Each row gives the open screen, the pushed route and the screen it ends on. On the trainer the
// push changes nothing, while the other three screens are left.
test.each([
  ["home", "practice", "practice_hub"],
  ["courses", "today", "home"],
  ["profile", "support", "home"],
  ["trainer", "practice", "trainer"],
] as const)("a push tapped on %s for %s leads to %s", (screen, route, expected) => {
  const { root } = openRoot();
  root.screen.set({ screen });
  followPush(root, route);
  expect(screenOf(root)).toBe(expected);
});

const screenOf = (root: Root) => root.screen.get().screen;
