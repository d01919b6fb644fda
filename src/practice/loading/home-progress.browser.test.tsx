/*
 * Runs useHomeProgress in a browser against a faked network and checks what home gets on its first
 * render and after each load. Each test fills `answers` by a part of the path, opens the hook for
 * a new person and polls the result, since loads end later. Copies from an earlier visit are
 * written straight into localStorage. Swapping `answers` and then sending a window event, a saved
 * practice or a retry plays a change on the server or in the connection.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import type { PracticeProgress } from "../../api/schemas/progress";
import { invalidateCache, notifyPracticeSaved } from "../../core/api/cache";
import { fakeNetwork, type Outcome } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import { type HomeProgressWishes, useHomeProgress } from "./home-progress";
import { markNetworkOk } from "./network-state";

const DAY_MS = 24 * 60 * 60 * 1000;

/**
 * Ticks the first `days` of the week from 2026-03-02 to 2026-03-08: practised(2) ticks the 2nd and
 * the 3rd. The goal of 5 is never met by the 2 to 4 days used here, which fits the fixed
 * `goalMet`.
 */
const practised = (days: number): PracticeProgress => ({
  week: {
    days: Array.from({ length: 7 }, (_, index) => ({
      dayKey: `2026-03-0${index + 2}`,
      practiced: index < days,
      minutes: 0,
    })),
    practicedDays: days,
    goalDays: 5,
    goalMet: false,
  },
  streak: { current: days, longest: days, freeMissRemaining: 1, carriedFrom: null },
  minutesThisWeek: 0,
  weeksGoalStreak: 0,
});

const SESSION = {
  id: "8a1b7a5e-0000-4000-8000-000000000001",
  createdAt: "2026-03-09T12:00:00Z",
  scenarioTitle: "Экспромт",
  mode: "voice",
  score: 66,
  summary: "Мысль понятна.",
};
/**
 * goalFit and clarity tie at 40, and the tests expect goalFit to win. Once a test lifts goalFit to
 * 70, clarity is the lowest.
 */
const SCORES = { goalFit: 40, clarity: 40, structure: 80, specificity: 90, vocabulary: 85 };

/** What the server says, by a part of the path; no connection for the rest. */
let answers: Record<string, () => Outcome> = {};
/**
 * A new name for each test gives a new token and new storage keys, so that what modules hold in
 * memory for one person doesn't reach the next test. Clearing localStorage wouldn't do that.
 */
let people = 0;
let name = "";

beforeEach(() => {
  people += 1;
  name = `person ${people}`;
  localStorage.clear();
  invalidateCache();
  // The network flag is one store for the whole module; a test that ends offline would leave it
  // raised for the next.
  markNetworkOk();
  answers = {};
  fakeNetwork(({ url }) => {
    // `answers` is read at the time of each request, so a test can replace it halfway. The first
    // key found in the address wins, and a request that matches none goes offline.
    const path = Object.keys(answers).find((part) => url.includes(part)) ?? "";
    return answers[path]?.() ?? "offline";
  });
});

const openHome = (wishes: Partial<HomeProgressWishes> = {}) => {
  // Signed in once, outside the rendered callback, so that every render gets the same token.
  const accessToken = signIn(name);
  return renderHook(() =>
    useHomeProgress({
      accessToken,
      enabled: true,
      firstMinuteAi: false,
      wantsWeakest: false,
      refreshNonce: 0,
      ...wishes,
    }),
  );
};

/**
 * Must match the key and the `savedAt` and `value` shape that the hook reads, or the tests would
 * find no copy at all.
 */
const keepOnDevice = (what: string, savedAt: number, value: unknown) =>
  localStorage.setItem(
    `sanvel.home.${what}.v1:${encodeURIComponent(name)}`,
    JSON.stringify({ savedAt, value }),
  );

test("without a network home shows what it kept and says since when, until the network is back", async () => {
  const savedAt = Date.now() - 2 * DAY_MS;
  keepOnDevice("progress", savedAt, practised(2));
  const { result } = await openHome();
  // The copy is there on the first render, before any request has ended. Its date comes only after
  // the load has failed for want of a network, so that is polled.
  expect(result.current).toMatchObject({ progressSettled: true, progress: practised(2) });
  await expect.poll(() => result.current.progressSavedAt).toBe(savedAt);
  expect(result.current).toMatchObject({ networkFailed: true, progressFailed: false });

  answers = { "/progress": () => Response.json(practised(3)) };
  window.dispatchEvent(new Event("online"));
  await expect.poll(() => result.current.progress?.week.practicedDays).toBe(3);
  expect(result.current).toMatchObject({ networkFailed: false, progressSavedAt: null });

  // A saved practice starts another round without any retry, and 3 days become 4.
  answers = { "/progress": () => Response.json(practised(4)) };
  notifyPracticeSaved();
  await expect.poll(() => result.current.progress?.week.practicedDays).toBe(4);
});

test("a network that goes is noticed, however fresh the progress is, and a short gap is not", async () => {
  answers = { "/progress": () => Response.json(practised(3)) };
  const { result } = await openHome();
  await expect.poll(() => result.current.progress).toEqual(practised(3));
  // Faked before the events, because the timer that measures the gap must start on the fake clock.
  // Date stays real.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  onTestFinished(() => void vi.useRealTimers());

  const online = answers;
  answers = {};
  window.dispatchEvent(new Event("offline"));
  // 4 seconds are less than the 10 that count as offline, and going online clears the timer, so
  // the 20 seconds after it bring no new load.
  await vi.advanceTimersByTimeAsync(4000);
  expect(result.current.networkFailed).toBe(false);
  answers = online;
  window.dispatchEvent(new Event("online"));
  await vi.advanceTimersByTimeAsync(20_000);
  expect(result.current.networkFailed).toBe(false);

  // This time nothing clears the timer: after 10 seconds the tick grows and a forced load fails.
  // The progress heard before stays on the screen.
  answers = {};
  window.dispatchEvent(new Event("offline"));
  await vi.advanceTimersByTimeAsync(20_000);
  await expect.poll(() => result.current.networkFailed).toBe(true);
  expect(result.current).toMatchObject({ progress: practised(3), progressFailed: false });
});

test("a copy of more than a week ago is none", async () => {
  // One second past the limit; a copy of exactly seven days would still be taken.
  keepOnDevice("progress", Date.now() - 7 * DAY_MS - 1000, practised(2));
  const { result } = await openHome();
  expect(result.current).toMatchObject({ progressSettled: false, progress: null });
});

// Both answers end the wait without progress, and neither counts as a network failure, because the
// server did answer. Only the first is a failure to show: a feature that is switched off is
// nothing to retry.
test.each([
  ["refuses", { error: "BROKEN" }, 400, true],
  ["has progress switched off", { error: "FEATURE_DISABLED" }, 404, false],
])("when the server %s, home settles", async (_, body, status, progressFailed) => {
  answers = { "/progress": () => Response.json(body, { status }) };
  const { result } = await openHome();
  await expect.poll(() => result.current.progressSettled).toBe(true);
  expect(result.current).toMatchObject({ progress: null, progressFailed, networkFailed: false });
});

test("the latest scored analysis tells what is weakest, for this time and the next", async () => {
  // The first session has no scores and must be passed over for the second.
  const items = [SESSION, { ...SESSION, scores: SCORES }, { ...SESSION, scores: SCORES }];
  answers = { "/speech/sessions": () => Response.json({ items }) };
  const { result, unmount } = await openHome({ wantsWeakest: true });
  const weakest = { criterion: "goalFit", score: 40, trainerId: "situation" };
  await expect.poll(() => result.current.weakest).toEqual(weakest);
  await unmount();

  // The list gives no answer this time, so the value and the settled flag can only come from the
  // copy kept by the first visit.
  answers = { "/speech/sessions": () => "silent" };
  const next = await openHome({ wantsWeakest: true });
  expect(next.result.current).toMatchObject({ weakest, weakestSettled: true });
});

test("home quotes the latest analysis, also one that came while it was open", async () => {
  const analysed = (scores: object) => () =>
    Response.json({ items: [{ ...SESSION, scores: { ...SCORES, ...scores } }] });
  // With goalFit at 70 the lowest is clarity, at 40. Below, clarity rises to 55 and is still the
  // lowest, so the new score shows that the list was read again.
  answers = { "/speech/sessions": analysed({ goalFit: 70 }) };
  const { result } = await openHome({ wantsWeakest: true });
  await expect.poll(() => result.current.weakest?.score).toBe(40);

  answers = { "/speech/sessions": analysed({ goalFit: 70, clarity: 55 }) };
  notifyPracticeSaved();
  await expect.poll(() => result.current.weakest?.score).toBe(55);
});

test("a slow list of analyses doesn't hold home back", async () => {
  answers = { "/speech/sessions": () => "silent" };
  const { result } = await openHome({ wantsWeakest: true });
  expect(result.current.weakestSettled).toBe(false);
  // Settles by the hook's own limit of 2500 ms, with nothing to show.
  await expect.poll(() => result.current.weakestSettled).toBe(true);
  expect(result.current.weakest).toBeNull();
});

test("a first minute that can't be asked for is not offered", async () => {
  answers = { "/first-minute": () => Response.json({ eligible: true, reason: "ok" }) };
  const { result, act } = await openHome({ firstMinuteAi: true });
  await expect.poll(() => result.current.firstMinuteEligible).toBe(true);

  // A refusal takes back the earlier yes. A lost network would have left it standing.
  answers = { "/first-minute": () => 400 };
  await act(() => result.current.retry());
  await expect.poll(() => result.current.firstMinuteEligible).toBe(false);
  expect(result.current.firstMinuteSettled).toBe(true);
});

test("for a guest who is asked to sign in nothing is loaded", async () => {
  const calls = fakeNetwork(() => "offline");
  const { result } = await openHome({ enabled: false, firstMinuteAi: true, wantsWeakest: true });
  expect(result.current).toMatchObject({ progressSettled: false, weakestSettled: false });
  // Gives a request that shouldn't be made the time to show up in `calls`.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(calls).toEqual([]);
});

test.each([
  { programRepeatDay: null, isOffered: true },
  { programRepeatDay: 7, isOffered: false },
])("a minute that the program repeats is nobody's first: $programRepeatDay", async (row) => {
  // `isOffered` is the expectation and must not travel in the server's answer. Both rows say
  // `eligible: true`, so the repeat day alone decides.
  const { isOffered, ...answer } = row;
  answers = { "first-minute": () => Response.json({ eligible: true, reason: "ok", ...answer }) };
  const { result } = await openHome({ firstMinuteAi: true });
  // Waited for first, because `firstMinuteEligible` is false before the answer too and the second
  // row would pass too early.
  await expect.poll(() => result.current.firstMinuteSettled).toBe(true);
  expect(result.current.firstMinuteEligible).toBe(isOffered);
});
