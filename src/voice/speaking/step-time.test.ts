/*
 * Checks the pure time arithmetic of a take and the smoothing of its glow. Moments are passed in
 * as plain numbers, so no test waits for a real clock. The glow test is one sequence: every push
 * depends on the ones before it, until the reset.
 */
import { expect, test } from "vitest";
import { formatDurationWords } from "./duration-words";
import { createGlowSmoother } from "./record-glow";
import { formatStepSpan, recordElapsedMs, stepAtElapsed, stepSpan } from "./step-time";

test.each([
  [60, 4, "0:00–0:15 0:15–0:30 0:30–0:45 0:45–1:00"],
  [50, 3, "0:00–0:17 0:17–0:33 0:33–0:50"],
  [0, 1, "0:00–0:00"],
])("%i seconds in %i steps", (totalSec, count, spans) => {
  const steps = Array.from({ length: count }, (_, index) => stepSpan(index, totalSec, count));
  expect(steps.map(formatStepSpan).join(" ")).toBe(spans);
});

test("each moment of a take has its step", () => {
  const stepAt = (seconds: number) => stepAtElapsed(seconds, 60, 4);
  expect(stepAt(30)).toEqual({ index: 2, fromSec: 30, toSec: 45 });
  // 75 seconds would be step 5 by division and is held at 3; a negative or NaN time counts as 0.
  expect([14.9, 15, 75, -3, Number.NaN].map((seconds) => stepAt(seconds).index)).toEqual([
    0, 1, 3, 0, 0,
  ]);
  expect(stepAtElapsed(10, 0, 4)).toEqual({ index: 0, fromSec: 0, toSec: 0 });
});

test("a timed take knows how much of it is over", () => {
  const endsAt = 100_000;
  expect(recordElapsedMs(60, endsAt, endsAt - 45_000)).toBe(15_000);
  expect(recordElapsedMs(60, endsAt, endsAt + 5)).toBe(60_000);
  expect(recordElapsedMs(60, endsAt, endsAt - 90_000)).toBe(0);
  expect(recordElapsedMs(60, null, endsAt)).toBe(0);
});

test.each([
  [120, "2 минуты"],
  [300, "5 минут"],
  [1260, "21 минута"],
  [60, "60 секунд"],
  [150, "150 секунд"],
  [0.6, "1 секунда"],
  [Number.NaN, "0 секунд"],
])("%d seconds in words: %s", (seconds, words) => {
  expect(formatDurationWords(seconds)).toBe(words);
});

test("the glow opens for a voice, stays for its softer places and fades in a quiet room", () => {
  const smoother = createGlowSmoother();
  // A level of 0.13 is -53.5 dB: too low to open the glow (-48), yet enough to hold it open (-54),
  // as the third push shows.
  expect(smoother.push(0.13, 1000)).toBe(0);
  const opened = smoother.push(0.25, 1016);
  expect(opened).toBeGreaterThan(0);
  expect(smoother.push(0.13, 1032)).toBeGreaterThan(0);
  const last = smoother.push(0.9, 5000);
  // 0.11 is -54.5 dB, which closes it: 35 ms of a 350 ms release leave exp(-0.1) of the light.
  expect(smoother.push(0.11, 5035)).toBeCloseTo(last * Math.exp(-0.1));

  // However long the page was away, the light comes and goes softly.
  smoother.reset();
  const first = smoother.push(1, 7000);
  expect(first).toBeCloseTo(1 - Math.exp(-16 / 120));
  // The 92 seconds between the pushes count as 100 ms.
  expect(smoother.push(1, 99_000)).toBeCloseTo(1 - (1 - first) * Math.exp(-100 / 120));
});
