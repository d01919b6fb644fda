/*
 * Checks what the reader makes of saved sessions: which texts are masked, and which measurements
 * survive when parts are missing.
 */
import { expect, test } from "vitest";
import { readTrainingSession } from "./training-session";

test("the history shows no swearing, and still finds its highlights in the transcript", () => {
  const said = "Ну, сука, вот";
  const highlights = [{ kind: "filler", phrase: said }];
  const analysis = { summary: said, strengths: [said], evidence: [{ insight: said }], highlights };
  const masked = "Ну, с***, вот";
  // The transcript and the highlighted phrase both stay as they were said, because a phrase is
  // found by its wording. They are masked when shown.
  expect(readTrainingSession({ id: "7", summary: said, transcript: said, analysis })).toMatchObject(
    {
      summary: masked,
      transcript: said,
      analysis: {
        summary: masked,
        strengths: [masked],
        evidence: [{ insight: masked }],
        highlights,
      },
    },
  );
});

// An empty object claims quiet places without their numbers, so it is dropped; null says there
// were none and is kept.
test.each([
  [{}, false],
  [{ count: 2 }, false],
  [{ count: 2, totalDurationSec: 1.4 }, true],
  [null, true],
])("saved quiet places %j are read: %s", (lowVolume, isRead) => {
  const speechMetrics = { wordsPerMinute: 120, audioFeatures: { lowVolume } };
  const metrics = readTrainingSession({ id: "7", analysis: { speechMetrics } })?.analysis
    ?.speechMetrics;
  // The pace is kept even when the audio features are dropped.
  expect(metrics?.wordsPerMinute).toBe(120);
  expect(metrics?.audioFeatures !== undefined).toBe(isRead);
});
