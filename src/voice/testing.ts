import { type CoachAnalysis, maskAnalysis } from "../api/schemas/coach-analysis";
import { CRITERION_KEYS, type CriterionScores } from "../api/schemas/criteria";
import { randomUuid } from "../core/util/random-uuid";
import type { TextAnalyzeRequest, VoiceAnalyzeRequest } from "./send/analyze-request";

/* What tests around an analysis need. No part of the app imports it. */

/** The same score for every criterion but those named. */
export const scoresOf = (score: number, others: Partial<CriterionScores> = {}) =>
  ({
    ...Object.fromEntries(CRITERION_KEYS.map((key) => [key, score])),
    ...others,
  }) as CriterionScores;

/** A valid analysis of a take that needs an example, as the client has read it. */
export const analysisWith = (changes: Partial<CoachAnalysis>): CoachAnalysis =>
  maskAnalysis({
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

/** What the coach answers at once to a written answer. */
export const writtenAnalysisAnswer = (analysis: CoachAnalysis) => ({
  sessionId: randomUuid(),
  mode: "text",
  transcript: null,
  analysis,
  usage: {
    model: "m",
    transcriptionModel: null,
    inputTokens: null,
    outputTokens: null,
    costUsd: null,
    latencyMs: 900,
  },
  privacy: { zeroDataRetention: true, rawAudioStored: false, historySaved: true },
});

const TASK = {
  scenarioId: "impromptu",
  scenarioTitle: "Город или деревня",
  scenarioPrompt: "Город или деревня",
  targetOutcome: "Раскрыть тему за минуту",
  saveToHistory: true,
};

/** An impromptu take on its way to the coach. */
export const recordedRequest = (
  changes: Partial<VoiceAnalyzeRequest> = {},
): VoiceAnalyzeRequest => ({
  ...TASK,
  mode: "voice",
  clientSessionId: randomUuid(),
  audioBase64: "GkXfo59ChoEBQveBAULygQ",
  audioFormat: "webm",
  audioDurationSec: 24,
  consentVersion: "voice-ai-v1",
  training: {},
  ...changes,
});

export const writtenRequest = (changes: Partial<TextAnalyzeRequest> = {}): TextAnalyzeRequest => ({
  ...TASK,
  mode: "text",
  clientSessionId: randomUuid(),
  text: "Я за город, потому что там театр.",
  ...changes,
});
