/*
 * Runs pairs of screens through screenMotionKind and compares the motion; complete stands in for
 * home here, so leaving it for courses counts as a move between tabs.
 */
import { expect, test } from "vitest";
import { screenMotionKind } from "./screen-motion";

test.each([
  ["home", "home", "none"],
  ["complete", "home", "none"],
  ["profile", "home", "tab-left"],
  ["complete", "courses", "tab-right"],
  ["home", "trainer", "push"],
  ["trainer", "speech", "push"],
  ["trainer", "home", "pop"],
  ["practice", "complete", "pop"],
  ["welcome", "quiz", "push"],
  ["welcome", "home", "fade"],
  ["trainer", "welcome", "fade"],
  ["first_run", "home", "fade"],
] as const)("from %s to %s: %s", (from, to, motion) => {
  expect(screenMotionKind(from, to)).toBe(motion);
});
