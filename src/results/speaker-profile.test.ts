/*
 * Pins how scores of several analyses become one profile, including mixed, missing and unusable
 * ones.
 */
import { expect, test } from "vitest";
import { aggregateSpeakerProfile } from "./speaker-profile";

test("a profile is the average of what each analysis has", () => {
  const profile = aggregateSpeakerProfile([
    { scores: { goalFit: 104, clarity: 40 }, score: 10 },
    { scores: { goalFit: null }, score: 61 },
    { score: 50 },
    {},
  ]);
  // For goalFit, 104 counts as 100: (100 + 61 + 50) / 3 is 70. The first entry has scores of its
  // own, so its 10 is ignored, and structure is (61 + 50) / 2 = 55.5, rounded to 56.
  expect(profile).toEqual({
    goalFit: 70,
    clarity: 50,
    structure: 56,
    specificity: 56,
    vocabulary: 56,
  });
});

test("what was never scored is 0, but without any score there is no profile", () => {
  expect(aggregateSpeakerProfile([{ scores: { clarity: 80 } }])).toMatchObject({
    clarity: 80,
    structure: 0,
  });
  expect(aggregateSpeakerProfile([{ score: Number.NaN }, { scores: {} }])).toBeNull();
});
