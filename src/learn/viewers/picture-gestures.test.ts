/*
 * Feeds presses by hand into the gesture code and checks the view and callbacks that come out.
 * `openPicture` wraps one instance with helpers for taps and pinches, and fake timers let a test
 * step through the wait for a second tap. Fingers stay down until `up` names their id, so a test's
 * steps build on one another.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { PictureGestures } from "./picture-gestures";

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => vi.useRealTimers());

/** A picture of 400 × 800 in the corner of the window. */
function openPicture(goesOnWithOneFinger = true) {
  const [onTap, onPinchEnd, onDragEnd] = [vi.fn(), vi.fn(), vi.fn()];
  const gestures = new PictureGestures({
    box: () => ({ left: 0, top: 0, width: 400, height: 800 }),
    ...{ tapZoom: 2, goesOnWithOneFinger, onView: () => {}, onTap, onPinchEnd, onDragEnd },
  });
  const press = (pointerId: number, clientX: number, clientY: number) => ({
    ...{ pointerId, clientX, clientY },
  });
  const down = (...at: [number, number, number]) => gestures.down(press(...at));
  const move = (...at: [number, number, number]) => gestures.move(press(...at));
  const up = (...at: [number, number, number]) => gestures.up(press(...at));
  const tap = (x: number, y: number) => {
    down(1, x, y);
    up(1, x, y);
  };
  /** Two fingers about the middle, from 100 pixels apart to so many. */
  const pinch = (distance: number) => {
    down(1, 150, 400);
    down(2, 250, 400);
    move(1, 200 - distance / 2, 400);
    move(2, 200 + distance / 2, 400);
  };
  return { gestures, onTap, onPinchEnd, onDragEnd, down, move, up, tap, pinch };
}

test("two fingers zoom up to four times, and the one that stays moves the picture on", () => {
  const { gestures, onTap, onPinchEnd, move, up, pinch } = openPicture();
  // The fingers go from 100 to 200 pixels apart about the picture's centre, so the zoom is 200 /
  // 100 = 2 without any pan.
  pinch(200);
  expect(gestures.view).toEqual({ zoom: 2, x: 0, y: 0 });
  up(2, 300, 400);
  expect(onPinchEnd).toHaveBeenCalledOnce();

  move(1, 130, 410);
  expect(gestures.view).toEqual({ zoom: 2, x: 30, y: 10 });
  // A move of 800 is held at (400 * 2 - 400) / 2 = 200, where the picture's edge meets the box.
  move(1, 900, 410);
  expect(gestures.view).toEqual({ zoom: 2, x: 200, y: 10 });
  up(1, 900, 410);
  vi.runAllTimers();
  expect(onTap).not.toHaveBeenCalled();

  pinch(900);
  expect(gestures.view.zoom).toBe(4);
});

test("fingers that hardly zoomed leave the picture as it was", () => {
  const { gestures, onDragEnd, move, up, pinch } = openPicture(false);
  pinch(104);
  expect(gestures.view.zoom).toBeCloseTo(1.04);
  up(2, 252, 400);
  expect(gestures.view).toEqual({ zoom: 1, x: 0, y: 0 });

  // In this viewer, the finger that stays does nothing until it is pressed again.
  move(1, 20, 400);
  up(1, 20, 400);
  expect(onDragEnd).not.toHaveBeenCalled();
});

test("two taps zoom about their place and back, and are no single ones", () => {
  const { gestures, onTap, onDragEnd, down, move, up, tap } = openPicture();
  tap(100, 400);
  vi.advanceTimersByTime(299);
  tap(100, 400);
  // The tap lies 100 left of the centre at 200, so the pan that keeps it in place is -100 - (-100
  // * 2) = 100.
  expect(gestures.view).toEqual({ zoom: 2, x: 100, y: 0 });

  // A zoomed picture is moved, never turned like a page.
  down(1, 300, 400);
  move(1, 200, 400);
  up(1, 200, 400);
  expect(gestures.view).toEqual({ zoom: 2, x: 0, y: 0 });
  expect(onDragEnd).not.toHaveBeenCalled();

  tap(100, 400);
  tap(100, 400);
  expect(gestures.view.zoom).toBe(1);
  // A single tap still waiting would fire here, so the check below can't pass merely because its
  // timer hadn't run.
  vi.runAllTimers();
  expect(onTap).not.toHaveBeenCalled();

  tap(100, 400);
  vi.advanceTimersByTime(300);
  expect(onTap).toHaveBeenCalledOnce();
});
