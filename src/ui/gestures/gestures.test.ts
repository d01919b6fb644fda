/*
 * Pins the limits at which a pulled sheet closes and a back swipe commits, with rows just below
 * and above them, and which host and device get the swipe.
 */
import { expect, test } from "vitest";
import { edgeShouldCommit, edgeSwipeAllowed, sheetShouldClose } from "./gestures";

test.each([
  [79, 0, false],
  [80, 0, true],
  [25, 0.6, true],
  [25, 0.5, false],
  [20, 2, false],
])("a sheet pulled by %i px at %f px/ms", (distance, speed, closes) => {
  expect(sheetShouldClose(distance, speed)).toBe(closes);
});

// 35% of 400 is 140, which must be exceeded: 141 commits.
test.each([
  [140, 0, false],
  [141, 0, true],
  [31, 0.6, true],
  [31, 0.5, false],
  [30, 2, false],
])("a back swipe by %i of 400 px at %f px/ms", (distance, speed, commits) => {
  expect(edgeShouldCommit(distance, 400, speed)).toBe(commits);
});

test("only the phone shell on iOS leaves the edge to the app", () => {
  expect(edgeSwipeAllowed("native", "ios")).toBe(true);
  expect(edgeSwipeAllowed("native", "android")).toBe(false);
  expect(edgeSwipeAllowed("telegram", "ios")).toBe(false);
});
