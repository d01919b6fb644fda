/*
 * Runs the timeline on a fake clock and writes each phase down with its time, so that one
 * comparison checks order, timing and skipping together.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { runMomentTimeline } from "./timeline";

beforeEach(() => vi.useFakeTimers({ now: 0 }));
afterEach(() => vi.useRealTimers());

function run(mode: "full" | "short" | "still") {
  const phases: string[] = [];
  const timeline = runMomentTimeline({
    mode,
    onPhase: (phase, { skipped, ms }) => phases.push(`${phase} ${ms}${skipped ? " skipped" : ""}`),
    scheduler: { setTimeout, clearTimeout: (timer) => clearTimeout(timer as number) },
    now: Date.now,
  });
  return { phases, ...timeline };
}

test.each([
  ["full", ["veil 0", "reveal 760", "done 2900"]],
  ["short", ["veil 0", "reveal 450", "done 1000"]],
  ["still", ["done 0"]],
] as const)("a %s moment takes its time", (mode, expected) => {
  const { phases } = run(mode);
  vi.advanceTimersByTime(5000);
  expect(phases).toEqual(expected);
});

test("a press ends it early, and whoever leaves hears no more of it", () => {
  const skipped = run("full");
  const left = run("full");
  // At 1200 the reveal (760) has passed and the end (2900) hasn't. The first skip ends the moment
  // there and the second finds it done; disposing also marks it done, but without a report, so the
  // later skip stays silent.
  vi.advanceTimersByTime(1200);
  skipped.skip();
  skipped.skip();
  left.dispose();
  left.skip();
  vi.advanceTimersByTime(5000);
  expect(skipped.phases).toEqual(["veil 0", "reveal 760", "done 1200 skipped"]);
  expect(left.phases).toEqual(["veil 0", "reveal 760"]);
});
