/*
 * Mounts `useNews` in a browser and checks how far its number grows on saved practice, a returning
 * line and a new day. The first mounted reader starts the watching, so each test renders the hook
 * before it fires events. With a faked clock nights and gaps take no time, and cached entries show
 * whether old answers were dropped.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import {
  maybeInvalidateOnDayChange,
  notifyPracticeSaved,
  peekCached,
  putCached,
} from "./api/cache";
import { notingWhyItFails } from "./api/server-busy";
import { useNews } from "./news";
import { forgetServerTime, noteServerTime } from "./server-time";

const HOUR_MS = 60 * 60 * 1000;

beforeEach(() => {
  // `setTimeout` and promises stay real, so that awaited renders can still finish.
  vi.useFakeTimers({ toFake: ["Date", "setInterval", "clearInterval"] });
  vi.setSystemTime("2026-03-09T20:00:00Z");
  onTestFinished(() => void vi.useRealTimers());
  maybeInvalidateOnDayChange();
});

function hidePage(isHidden: boolean) {
  vi.spyOn(document, "hidden", "get").mockReturnValue(isHidden);
  document.dispatchEvent(new Event("visibilitychange"));
}

test.each([
  ["practice was saved", notifyPracticeSaved],
  ["the line is back", () => window.dispatchEvent(new Event("online"))],
  [
    "a day begins under somebody's eyes",
    () => {
      // Setting the clock fires no timer; the page notices the new day at its next look, which
      // comes within 60 seconds.
      vi.setSystemTime("2026-03-10T02:00:00Z");
      vi.advanceTimersByTime(60_000);
    },
  ],
  [
    "the server says that it is tomorrow, to a phone that slept or has a wrong clock",
    () => {
      onTestFinished(forgetServerTime);
      noteServerTime("2026-03-10T02:00:00Z");
    },
  ],
])("figures are loaded again when %s", async (_, happens) => {
  const { result, act } = await renderHook(useNews);
  const before = result.current;
  await act(happens);
  expect(result.current).toBe(before + 1);
});

test("what happens out of sight is told once, on the way back", async () => {
  putCached("progress:1", "yesterday's", 24 * HOUR_MS);
  const { result, act } = await renderHook(useNews);
  const before = result.current;
  await act(() => {
    hidePage(true);
    // No "offline" came before, so the gap counts as long and the cache is dropped at once; only
    // the telling waits until the page is seen.
    window.dispatchEvent(new Event("online"));
    notifyPracticeSaved();
    vi.advanceTimersByTime(9 * HOUR_MS);
  });
  expect(result.current).toBe(before);

  await act(() => hidePage(false));
  // A night and a gap in the line are two reasons, and one load.
  expect(result.current).toBe(before + 1);
  await act(() => hidePage(false));
  expect(result.current).toBe(before + 1);
  expect(peekCached("progress:1")).toBeUndefined();
});

test.each([
  ["a short gap in the line", 5000, "heard"],
  ["a long one", 15_000, undefined],
])("%s decides whether the answers from before it still count", async (_, gapMs, kept) => {
  await renderHook(useNews);
  putCached("courses:list:1", "heard", HOUR_MS);
  window.dispatchEvent(new Event("offline"));
  // The limit is 10 seconds: 5000 ms keeps the answer, 15,000 ms drops it, long before its hour is
  // up.
  vi.setSystemTime(Date.now() + gapMs);
  window.dispatchEvent(new Event("online"));
  expect(peekCached("courses:list:1")).toBe(kept);
});

test("after a short gap figures are loaded again only if an answer is missing", async () => {
  const { result, act } = await renderHook(useNews);
  const before = result.current;
  // The faked clock stands still between the two events, so the gap is never long and only a
  // missing answer can count.
  const loseLine = (happens = async () => {}) =>
    act(async () => {
      window.dispatchEvent(new Event("offline"));
      await happens();
      window.dispatchEvent(new Event("online"));
    });
  await loseLine();
  expect(result.current).toBe(before);

  const call = () => notingWhyItFails(Promise.reject(new TypeError("Failed to fetch")));
  await loseLine(() => call().then(undefined, () => {}));
  expect(result.current).toBe(before + 1);
  // The loss was noted when the line came back, so `unanswered.lost` no longer exceeds
  // `knownLost`.
  await loseLine();
  expect(result.current).toBe(before + 1);
});
