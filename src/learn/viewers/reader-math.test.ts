/*
 * Checks the viewers' arithmetic with plain numbers, mostly at the limits where an answer changes.
 * Swipes, pans, drawing sharpness and scroll progress need no page to be shown. Only the
 * remembered page touches storage, which is replaced by one in memory.
 */
import { expect, test, vi } from "vitest";
import { memoryStorage } from "../../core/util/testing";
import {
  clampPage,
  clampPan,
  isScrolledToEnd,
  isSwipeDownClose,
  readingProgressFraction,
  readRememberedPage,
  renderResolutionFactor,
  swipeDirection,
  writeRememberedPage,
  zoomAboutPoint,
} from "./reader-math";

// The third finger went 60 across but 45 down, and 60 is less than 1.5 * 45 = 67.5. The fourth
// falls one short of the 56 pixels a swipe needs.
test.each([
  [-60, 10, 1],
  [60, 10, -1],
  [-60, 45, 0],
  [55, 0, 0],
])("a finger that went (%d, %d) turns %d pages", (dx, dy, pages) => {
  expect(swipeDirection(dx, dy)).toBe(pages);
});

test("only a quick or a long pull down closes", () => {
  expect(isSwipeDownClose(100, 0, 0.1)).toBe(true);
  expect(isSwipeDownClose(80, 0, 0.7)).toBe(true);
  expect(isSwipeDownClose(80, 0, 0.5)).toBe(false);
  expect(isSwipeDownClose(80, 90, 1)).toBe(false);
});

test("a zoom leaves the point under the fingers in its place, and the edge at the edge", () => {
  const centre = { x: 100, y: 100 };
  const focus = { x: 150, y: 100 };
  const pan = zoomAboutPoint({ x: 0, y: 0 }, 1, 2, focus, centre);
  // What lay 50 to the right of the centre lies twice as far from the moved one.
  expect(centre.x + pan.x + 2 * 50).toBe(focus.x);
  // At zoom 2 a side of 300 overhangs by (600 - 300) / 2 = 150; at zoom 1 nothing overhangs, so
  // the pan is 0.
  expect(clampPan({ x: 500, y: 0 }, 2, { width: 300, height: 300 })).toEqual({ x: 150, y: 0 });
  expect(clampPan({ x: 500, y: 0 }, 1, { width: 300, height: 300 })).toEqual({ x: 0, y: 0 });
});

test("a zoomed page is drawn as sharp as a phone's canvas allows", () => {
  // Zoom 3.2 asks for factor 4, but 16 and 9 times 2,000,000 pass the cap of 12,000,000. Factor 2
  // takes 8,000,000 and fits.
  expect(renderResolutionFactor(3.2, 2_000_000)).toBe(2);
  expect(renderResolutionFactor(3.2, 500_000)).toBe(4);
  expect(renderResolutionFactor(0.5, 50_000_000)).toBe(1);
});

test.each([
  [Number.NaN, 1, 10, 1],
  [12.4, 1, 10, 10],
  [3.6, 1, 0, 1],
])("page %d of %d to %d is %d", (value, first, last, page) => {
  expect(clampPage(value, first, last)).toBe(page);
});

test("a text that fits its window shows full progress, and counts as read only when scrolled to its end", () => {
  expect(readingProgressFraction(0, 500, 500)).toBe(1);
  expect(isScrolledToEnd({ scrollTop: 0, clientHeight: 500, scrollHeight: 540 })).toBe(false);
  // The margin is 48: 452 + 500 reaches 1000 - 48 = 952 exactly, and one pixel less doesn't.
  expect(isScrolledToEnd({ scrollTop: 452, clientHeight: 500, scrollHeight: 1000 })).toBe(true);
  expect(isScrolledToEnd({ scrollTop: 451, clientHeight: 500, scrollHeight: 1000 })).toBe(false);
});

test("the page is remembered for each book", () => {
  vi.stubGlobal("localStorage", memoryStorage());
  writeRememberedPage("book", 12);
  expect(readRememberedPage("book")).toBe(12);
  for (const text of ["0", "2.5", "abc"]) {
    localStorage.setItem("sanvel.materials.reader.page.book", text);
    expect(readRememberedPage("book")).toBeUndefined();
  }
});
