/*
 * Checks how many fillers an analysis counts and which award codes lead to a trainer. The count
 * has two sources, highlights and speech marks, so the fixtures give them different totals to show
 * which one wins.
 */
import { expect, test } from "vitest";
import type { SpeechMarkKind } from "../../api/schemas/speech-metrics";
import { analysisWith } from "../testing";
import {
  achievementTrainerCta,
  achievementTrainerRoute,
  countAnalysisFillers,
} from "./achievement-links";

test("fillers are those that the model named or those that were marked, whichever are more", () => {
  // Two fillers and three hesitations count, the hedge doesn't: five marks.
  const marks = (
    ["filler", "filler", "hesitation", "hesitation", "hesitation", "hedge"] as const
  ).map((kind: SpeechMarkKind) => ({ kind, start: 0, end: 1, source: "lexicon" as const }));
  const analysis = analysisWith({
    highlights: [
      ...Array(4).fill({ kind: "filler", phrase: "ну" }),
      ...Array(4).fill({ kind: "confident", phrase: "да" }),
    ],
  });
  const speechMetrics = {
    wordCount: 9,
    durationSec: 5,
    wordsPerMinute: 108,
    paceSource: "transcript_recording_duration" as const,
    marks,
  };
  // The larger of 5 marks and 4 named highlights, not their sum of 9, as both may describe the
  // same words.
  expect(countAnalysisFillers({ ...analysis, speechMetrics })).toBe(5);
  // Without metrics the marked count is 0, and the 4 named ones decide.
  expect(countAnalysisFillers(analysis)).toBe(4);
  expect(countAnalysisFillers(analysisWith({}))).toBe(0);
});

test("only awards for analyses lead to a trainer", () => {
  expect(achievementTrainerRoute("ai_interview")).toBe("situation__job-interview");
  expect(achievementTrainerCta("ai_fillers")).toBe("Открыть разбор речи");
  // An unlisted code gives null for both the button and the route.
  expect([achievementTrainerCta("streak_3"), achievementTrainerRoute("streak_3")]).toEqual([
    null,
    null,
  ]);
});
