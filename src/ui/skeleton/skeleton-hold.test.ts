/*
 * Drives the skeleton's state with plain numbers for the clock, without rendering or timers. A
 * helper runs one load to its end and returns the changed hold. Later steps on that object must go
 * forward in time, since each builds on what the earlier ones left there.
 */
import { expect, test } from "vitest";
import { newSkeletonHold, stepSkeletonHold } from "./skeleton-hold";

const SKELETON = { show: true, reveal: false };
const REVEAL = { show: false, reveal: true };
const CONTENT = { show: false, reveal: false, remainingMs: 0 };

/** Loads from 0 to `loadedAt`, with the skeleton visible since `shownAt`. */
function holdAfterLoad(shownAt: number | null, loadedAt: number) {
  const hold = newSkeletonHold();
  stepSkeletonHold(hold, true, 0);
  // Set by hand in place of the animation event, before the step that turns it into a deadline and
  // clears it.
  hold.shownAt = shownAt;
  return { hold, first: stepSkeletonHold(hold, false, loadedAt) };
}

test("a load that ends before its skeleton shows goes straight to the content", () => {
  expect(holdAfterLoad(null, 250).first).toEqual(CONTENT);
});

test("a skeleton that has just appeared stays for 400 ms in all, then the content fades in for 400 ms", () => {
  const { hold, first } = holdAfterLoad(300, 400);
  // Visible since 300, so held until 300 + 400 = 700, which is 300 away from 400.
  expect(first).toEqual({ ...SKELETON, remainingMs: 300 });
  expect(stepSkeletonHold(hold, false, 699)).toEqual({ ...SKELETON, remainingMs: 1 });
  expect(stepSkeletonHold(hold, false, 700)).toEqual({ ...REVEAL, remainingMs: 400 });
  expect(stepSkeletonHold(hold, false, 1099)).toEqual({ ...REVEAL, remainingMs: 1 });
  expect(stepSkeletonHold(hold, false, 1100)).toEqual(CONTENT);
});

test("a skeleton that was long enough on the screen hands over at once", () => {
  expect(holdAfterLoad(300, 2300).first).toEqual({ ...REVEAL, remainingMs: 400 });
});

test("a second load during the hold keeps the skeleton, and its end shows the content at once", () => {
  const { hold } = holdAfterLoad(300, 400);
  expect(stepSkeletonHold(hold, true, 500)).toMatchObject(SKELETON);
  // The first end cleared `shownAt` and the second load cleared the deadline, so nothing is left
  // to hold.
  expect(stepSkeletonHold(hold, false, 600)).toEqual(CONTENT);
});
