/*
 * Samples the pose functions at chosen seconds instead of running an animation, so neither a clock
 * nor a page is needed. Most moments lie where a picture holds still, which leaves the checks
 * untouched by small changes to a fade.
 */
import { expect, test } from "vitest";
import { STEP_ART_REST, stepArtPose } from "./step-art-pose";
import { tickRedness, tickStrokeTransform } from "./tick";

const seenAt = (step: number, second: number) =>
  stepArtPose(step, second * 1000).map(({ opacity }) => Number(opacity.toFixed(2)));

test("the bulb is lit twice, and the question becomes three dots", () => {
  // 11.5 s is 4 s into the second half of 7.5 s, so the bulb shows the same as at 4.
  expect([0, 4, 7.4, 11.5].map((second) => seenAt(0, second))).toEqual([
    [1, 0],
    [0, 1],
    [1, 0],
    [0, 1],
  ]);
  expect(seenAt(1, 1)).toEqual([1, 1, 0, 0, 0]);
  expect(seenAt(1, 4)).toEqual([0, 0, 1, 1, 1]);
});

test("one card after the other comes forward, and they lie as before in the end", () => {
  const largest = (second: number) => {
    const sizes = stepArtPose(2, second * 1000).map(({ scale }) => scale);
    return sizes.indexOf(Math.max(...sizes));
  };
  expect([3, 5.5, 8].map(largest)).toEqual([0, 1, 2]);
  expect(stepArtPose(2, 14_000)).toEqual(STEP_ART_REST[2]);
  // 1.5 s is the middle between the keyframes at 0.6 and 2.4, where the easing gives exactly a
  // half: a scale of 0.77.
  const between = stepArtPose(2, 1500)[0];
  expect(between?.scale).toBeCloseTo((0.66 + 0.88) / 2);
});

test("the tick falls into its strokes, and is red when it is whole again", () => {
  const assemblyAt = (second: number) => stepArtPose(3, second * 1000)[0]?.scale ?? 0;
  expect([0, 3.7, 12].map(assemblyAt)).toEqual([1, 0, 1]);
  expect([0.6, 1].map(tickRedness)).toEqual([0, 1]);
  expect(tickStrokeTransform(0, 1)).toBe("none");
  // From its loose place, upright in the air, back to the middle of the tick.
  expect(tickStrokeTransform(1, 0)).toMatch(/^translate\(50px, 13px\) rotate\(2\.35\d*rad\)/);
});
