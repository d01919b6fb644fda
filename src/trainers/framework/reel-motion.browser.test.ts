/*
 * Runs the strip in a real page, because its place is read from computed styles. Both ways of
 * moving must end alike: the page's own animation, and steps by frames or timers. Each test gets a
 * fresh strip, and the body's classes are emptied afterwards, since they decide which way is
 * taken.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { animateReel, type ReelMotionOptions, reelOffset } from "./reel-motion";

let strip: HTMLElement;
beforeEach(() => {
  strip = document.createElement("div");
  strip.textContent = "Тема";
  document.body.append(strip);
});
afterEach(() => {
  strip.remove();
  document.body.className = "";
});

/**
 * The vertical shift in pixels, negative when moved up. Computed style also shows a running
 * animation, which the inline style does not.
 */
const place = () => new DOMMatrix(getComputedStyle(strip).transform).m42;

/** Moves the strip by ten rows in a fifth of a second. */
function move(change: Partial<ReelMotionOptions> = {}) {
  const [onStart, onComplete] = [vi.fn(), vi.fn()];
  const motion = { distancePx: reelOffset(11), durationMs: 200, onStart, onComplete, ...change };
  return { stop: animateReel(strip, motion), onStart, onComplete };
}

test("a row comes to stand in the middle of the window", () => {
  // Row 11 moves by 52 * (11 - 1) = 520. Row 0 would have to move down, so it is held at 0. With
  // five rows in view, row 4 moves by 52 * (4 - 2) = 104.
  expect([reelOffset(0), reelOffset(1), reelOffset(11), reelOffset(4, 5)]).toEqual([
    0, 0, 520, 104,
  ]);
});

test.each([
  { look: "", byPhone: 1 },
  { look: "ui-lite", byPhone: 0 },
  { look: "ios-webview", byPhone: 0 },
  { look: "ios-webview native-shell", byPhone: 1 },
])("the strip moves and arrives, in a page that is «$look»", async ({ look, byPhone }) => {
  document.body.className = look;
  const animate = vi.spyOn(strip, "animate");
  // Long enough to be seen on its way by a machine that stands still for a moment.
  const { onStart, onComplete } = move({ durationMs: 2000 });
  await vi.waitFor(() => expect(place()).toBeLessThan(0));
  expect(place()).toBeGreaterThan(-520);
  await vi.waitFor(() => expect(onComplete).toHaveBeenCalledOnce());
  expect([place(), onStart.mock.calls.length]).toEqual([-520, 1]);
  expect(animate).toHaveBeenCalledTimes(byPhone);
});

/** An animation of the phone's that begins and ends when the test says so. */
function holdAnimation() {
  // Running at time 0 is how an animation looks that was taken but never played. animateReel puts
  // its own onfinish here, which a test can then call.
  const animation = { playState: "running", currentTime: 0, onfinish() {}, cancel() {} };
  vi.spyOn(strip, "animate").mockReturnValue(animation as unknown as Animation);
  return animation;
}

test("the phone's own animation is used where it runs", async () => {
  const frames = vi.spyOn(window, "requestAnimationFrame");
  const animation = holdAnimation();
  animation.currentTime = 20;
  const { onStart, onComplete } = move();
  await vi.waitFor(() => expect(onStart).toHaveBeenCalledOnce());
  animation.onfinish();
  expect(onComplete).toHaveBeenCalledOnce();
  expect([place(), frames.mock.calls.length]).toEqual([-520, 0]);
});

test("an animation that stands still gives way, also when the page gets no frames", async () => {
  holdAnimation();
  const frames = vi.spyOn(window, "requestAnimationFrame");
  const { onStart, onComplete } = move();
  await vi.waitFor(() => expect(onStart).toHaveBeenCalledOnce());
  // From here a newly requested frame never comes, so the 34 ms timers have to carry the strip to
  // its end.
  frames.mockReturnValue(0);
  await vi.waitFor(() => expect(onComplete).toHaveBeenCalledOnce());
  expect(place()).toBe(-520);
});

test("a strip with no way to go is there at once, and a stopped one tells nobody", async () => {
  const there = move({ durationMs: 0 });
  expect([place(), there.onStart.mock.calls.length]).toEqual([-520, 0]);
  expect(there.onComplete).toHaveBeenCalledOnce();

  strip.style.transform = "";
  const { stop, onStart, onComplete } = move();
  stop();
  // Longer than the 200 ms of the move, so an onComplete that stop() failed to prevent would show.
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect([onStart, onComplete].flatMap(({ mock }) => mock.calls)).toEqual([]);
  expect(place()).toBe(0);
});
