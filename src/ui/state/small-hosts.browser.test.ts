/*
 * Covers several small pieces of screen state that have no view of their own: the choice of
 * overlay, the system bars, requests to open support or the program, and the rotation guard.
 * Several keep their state in module variables, so a test has to release or use up what it took.
 * Fake time drives the limits that are measured with the clock.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { pickHomeOverlay } from "./home/home-overlays";
import {
  onProgramOpen,
  openProgram,
  saveProgramStep,
  takeProgramStep,
} from "./practice/program-requests";
import { rotationGuardActive, startRotationGuard } from "./rotation-guard";
import { onSupportEntryRequest, requestSupportEntry } from "./support/support-entry";
import { holdLightSystemBars } from "./system-bars";

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
  delete window.phoneShell;
});

test("one celebration at a time, the most important first", () => {
  // Each case adds a flag of higher rank to a lower one: ritual goes before level, and level
  // before the lead stories.
  const none = { ritualPending: false, levelPending: false, leadStoriesPending: false };
  expect(pickHomeOverlay(none)).toBeNull();
  expect(pickHomeOverlay({ ...none, leadStoriesPending: true })).toBe("lead_stories");
  expect(pickHomeOverlay({ ...none, levelPending: true, leadStoriesPending: true })).toBe("level");
  expect(pickHomeOverlay({ ...none, ritualPending: true, levelPending: true })).toBe("ritual");
});

test("the system bars stay light until the last dark screen has gone", () => {
  const setSystemBars = vi.fn(async () => undefined);
  window.phoneShell = {
    isNativePlatform: () => true,
    Plugins: { SanvelNativeShell: { setSystemBars } },
  };
  const [releaseStage, releaseSheet] = [holdLightSystemBars(), holdLightSystemBars()];
  releaseStage();
  // A second release by the same holder must not count. Two holds drop to one and stay there, so
  // the bars are still light; only the sheet's release brings them to zero.
  releaseStage();
  expect(setSystemBars).toHaveBeenLastCalledWith({ style: "light" });
  releaseSheet();
  expect(setSystemBars).toHaveBeenLastCalledWith({ style: "dark" });
});

test("a bell that appears in time still opens, and one is enough", () => {
  requestSupportEntry();
  // The request is 9 of its 10 seconds old when the bells appear. The busy one declines and leaves
  // it open, the next takes it, and the third is not asked.
  vi.advanceTimersByTime(9000);
  const [busy, bell, another] = [vi.fn(() => false), vi.fn(() => true), vi.fn(() => true)];
  const remove = [busy, bell, another].map((open) => onSupportEntryRequest(open));
  expect([busy, bell, another].map(({ mock }) => mock.calls.length)).toEqual([1, 1, 0]);

  // With listeners in place they are asked at once, in the order they were added, up to the first
  // that answers true.
  requestSupportEntry();
  expect([busy, bell, another].map(({ mock }) => mock.calls.length)).toEqual([2, 2, 0]);

  for (const removeOne of remove) removeOne();
  requestSupportEntry();
  // One millisecond past the limit, so a listener that comes now is not called.
  vi.advanceTimersByTime(10_001);
  const late = vi.fn(() => true);
  onSupportEntryRequest(late)();
  expect(late).not.toHaveBeenCalled();
});

test("a step of the program is gone on with once, if it was kept whole", () => {
  const step = { programId: "p", day: 2, index: 0 };
  saveProgramStep(step);
  expect([takeProgramStep(), takeProgramStep()]).toEqual([step, null]);
  // A day that is not a whole number doesn't come back as a step.
  saveProgramStep({ ...step, day: 2.5 });
  expect(takeProgramStep()).toBeNull();
});

test("whoever opens the program says from where", () => {
  const open = vi.fn();
  const stop = onProgramOpen(open);
  openProgram({ source: "profile" });
  // An event without details must not reach the listener, nor may the call after `stop`.
  window.dispatchEvent(new CustomEvent("sanvel:program:open"));
  stop();
  openProgram({ source: "profile" });
  expect(open).toHaveBeenCalledExactlyOnceWith({ source: "profile" });
});

test("the rotation guard holds for 700 ms", () => {
  startRotationGuard();
  // The end is exclusive: at 699 ms the guard holds, at 700 it is over.
  vi.advanceTimersByTime(699);
  expect(rotationGuardActive()).toBe(true);
  vi.advanceTimersByTime(1);
  expect(rotationGuardActive()).toBe(false);
});
