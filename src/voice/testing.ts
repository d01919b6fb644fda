import {
  type CoachAnalysis,
  CRITERION_KEYS,
  type CriterionScores,
} from "../api/schemas/coach-analysis";

/* What tests around an analysis need. No part of the app imports it. */

/** The same score for every criterion but those named. */
export const scoresOf = (score: number, others: Partial<CriterionScores> = {}) =>
  ({
    ...Object.fromEntries(CRITERION_KEYS.map((key) => [key, score])),
    ...others,
  }) as CriterionScores;

/** A valid analysis of a take that needs an example. */
export const analysisWith = (changes: Partial<CoachAnalysis>): CoachAnalysis => ({
  version: "coach-analysis-v1",
  relevance: { onTopic: true, reason: "" },
  scores: scoresOf(60),
  summary: "Мысль понятна.",
  strengths: [],
  growthPoints: ["Добавьте пример."],
  evidence: [],
  improvedAnswer: "Я помогаю командам договариваться.",
  nextDrill: "Назовите один случай из практики.",
  confidence: 0.7,
  highlights: [],
  ...changes,
});
