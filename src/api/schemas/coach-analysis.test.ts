/*
 * Checks the limits of the coach's analysis, of the answer around it and of the list of past
 * sessions. Tests lay changes over the valid ANALYSIS, so a refusal comes from the change. Two
 * faults are forgiven and read as an absent field: broken firstRunVariants and an unusable
 * scenarioId.
 */
import * as v from "valibot";
import { expect, test } from "vitest";
import {
  coachAnalysisSchema,
  coachAnalyzeResponseSchema,
  coachSessionListResponseSchema,
} from "./coach-analysis";

const SCORES = { goalFit: 70, clarity: 60, structure: 55, specificity: 40, vocabulary: 80 };
const SAID_NOTHING = { quote: "", insight: "" };
const REASONS = {
  goalFit: SAID_NOTHING,
  clarity: SAID_NOTHING,
  structure: SAID_NOTHING,
  specificity: SAID_NOTHING,
  vocabulary: SAID_NOTHING,
};
/**
 * Leaves out the optional fields. growthPoints has an item because it needs at least one, while
 * strengths and evidence may be empty.
 */
const ANALYSIS = {
  version: "coach-analysis-v1",
  relevance: { onTopic: true, reason: "" },
  scores: SCORES,
  summary: "Мысль понятна, но ей не хватает примера.",
  strengths: [],
  growthPoints: ["Добавьте пример."],
  evidence: [],
  improvedAnswer: "Я помогаю командам договариваться. Например, на прошлой неделе…",
  nextDrill: "Назовите один случай из практики.",
  confidence: 0.8,
};
const phrase = (text: string) => ({ kind: "filler", phrase: text });

test("an analysis without highlights reads as one with none", () => {
  // The unknown field is dropped, not refused, so the server can add fields without breaking the
  // reader.
  expect(v.parse(coachAnalysisSchema, { ...ANALYSIS, addedLater: 1 })).toEqual({
    ...ANALYSIS,
    highlights: [],
  });
});

test("only the variants of a first run may fail without the rest", () => {
  // A source alone is no full set of variants, so the fallback turns the field into undefined and
  // the rest is still read.
  const analysis = { ...ANALYSIS, firstRunVariants: { source: "ai" } };
  expect(v.parse(coachAnalysisSchema, analysis).firstRunVariants).toBeUndefined();
});

// The longest improved speech is OWN_TEXT_MAX_CHARS plus 500, here 16,000 + 500. The padded
// highlight has 82 characters, but it is trimmed to 80 before its length is checked.
test.each<[string, object, boolean]>([
  ["the longest improved speech", { improvedAnswer: "я".repeat(16_500) }, true],
  ["one too long", { improvedAnswer: "я".repeat(16_501) }, false],
  ["no growth point", { growthPoints: [] }, false],
  ["four growth points", { growthPoints: ["1", "2", "3", "4"] }, false],
  ["a padded highlight", { highlights: [phrase(` ${"э".repeat(80)} `)] }, true],
  ["25 highlights", { highlights: Array(25).fill(phrase("ну")) }, false],
  ["empty reasons", { scoreReasons: REASONS }, true],
  ["a missing reason", { scoreReasons: { ...REASONS, clarity: undefined } }, false],
  ["a score above 100", { scores: { ...SCORES, clarity: 101 } }, false],
  ["a blank id", { nextAction: { kind: "material", id: " ", label: "1", why: "1" } }, false],
  ["impossible metrics", { speechMetrics: { wordCount: 1 } }, false],
])("an analysis with %s", (_, changes, valid) => {
  expect(v.is(coachAnalysisSchema, { ...ANALYSIS, ...changes })).toBe(valid);
});

const ID = "3f2b8c1e-5d4a-4c6b-9e7f-0a1b2c3d4e5f";

test("an answer that says the recording was kept is refused", () => {
  // The two answers differ in one field only, so the refusal can have no other cause.
  const answer = (rawAudioStored: boolean) => ({
    sessionId: ID,
    mode: "voice",
    transcript: null,
    analysis: ANALYSIS,
    usage: {
      model: "m",
      transcriptionModel: null,
      inputTokens: null,
      outputTokens: 12,
      costUsd: 0.01,
      latencyMs: 900,
    },
    privacy: { zeroDataRetention: true, rawAudioStored, historySaved: true },
  });
  expect(v.is(coachAnalyzeResponseSchema, answer(false))).toBe(true);
  expect(v.is(coachAnalyzeResponseSchema, answer(true))).toBe(false);
});

test("a past session keeps its row when its scenario is not known", () => {
  const row = {
    id: ID,
    createdAt: "2026-03-07T09:30:00.000Z",
    scenarioTitle: "Случайная тема",
    mode: "voice",
    score: null,
    summary: "Мысль понятна.",
  };
  // The row put before these has no scenarioId at all, and the first four here have one that
  // cannot be used. That makes the five undefined ones expected below.
  const items = ["", 7, null, undefined, "impromptu"].map((scenarioId) => ({ ...row, scenarioId }));
  const list = v.parse(coachSessionListResponseSchema, { items: [row, ...items] }).items;
  const unknown = Array(5).fill(undefined);
  expect(list.map((item) => item.scenarioId)).toEqual([...unknown, "impromptu"]);
});
