/*
 * Runs the count-up on a hand-driven clock, so that each frame comes at an exact millisecond and
 * no test waits for real time. It covers the run itself, stopping, the cases that skip the run,
 * and the check whether a run makes sense.
 */
import { expect, test, vi } from "vitest";
import { countUp, type FrameScheduler, shouldCountUp } from "./count-up";

/**
 * Keeps just the last requested frame. `frameAt` adds its time to the same 1000 that `now`
 * returns, and does nothing once the frame is cancelled.
 */
function handFrames() {
  let frame: ((now: number) => void) | null = null;
  const scheduler: FrameScheduler = {
    request(next) {
      frame = next;
      return 1;
    },
    cancel: () => (frame = null),
    now: () => 1000,
  };
  return { scheduler, frameAt: (ms: number) => frame?.(1000 + ms) };
}

test("a number runs up to its value in 600 ms at most", () => {
  const { scheduler, frameAt } = handFrames();
  const shown: number[] = [];
  const onDone = vi.fn();
  const onUpdate = (value: number) => void shown.push(value);
  // The 2000 ms are cut to the default limit of 600. At 200 ms a third has passed, eased to 19/27,
  // so 68 is shown.
  countUp({ from: 40, to: 80, durationMs: 2000, scheduler, instant: false, onUpdate, onDone });
  for (const ms of [0, 200, 400, 599]) frameAt(ms);
  expect(onDone).not.toHaveBeenCalled();
  frameAt(600);

  // Equal to its own sorted copy: the number never steps back.
  expect(shown).toEqual([...shown].sort((a, b) => a - b));
  expect(shown.every(Number.isInteger)).toBe(true);
  expect([shown[0], shown.at(-1)]).toEqual([40, 80]);
  expect(onDone).toHaveBeenCalledOnce();
});

test("a stopped number stays where it is", () => {
  const { scheduler, frameAt } = handFrames();
  const onUpdate = vi.fn();
  const onDone = vi.fn();
  const stop = countUp({ from: 0, to: 9, scheduler, instant: false, onUpdate, onDone });
  stop();
  frameAt(600);
  expect(onUpdate).not.toHaveBeenCalled();
  expect(onDone).not.toHaveBeenCalled();
});

test.each([
  { from: 3, to: 3 },
  { from: 0, to: 3, instant: true },
  { from: 0, to: 3, durationMs: 0 },
])("%j is there at once", (options) => {
  const { scheduler } = handFrames();
  const onUpdate = vi.fn();
  const onDone = vi.fn();
  // No frame is ever fired here, so the value must arrive within the call itself.
  countUp({ instant: false, scheduler, onUpdate, onDone, ...options });
  expect(onUpdate).toHaveBeenCalledExactlyOnceWith(3);
  expect(onDone).toHaveBeenCalledOnce();
});

test("only two different numbers are worth a run", () => {
  expect(shouldCountUp(1, 2)).toBe(true);
  expect(shouldCountUp(2, 2)).toBe(false);
  // Null is refused rather than counted as 0.
  expect(shouldCountUp(null, 2)).toBe(false);
  expect(shouldCountUp(1, Number.NaN)).toBe(false);
});
