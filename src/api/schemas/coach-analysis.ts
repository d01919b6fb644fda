import * as v from "valibot";
import { OWN_TEXT_MAX_CHARS } from "../../core/own-text";
import { maskTexts } from "../../core/profanity";
import { count, listOf, text, trimmedText, utcTimestamp, uuid, whole } from "./atoms";
import { criterionScoresSchema } from "./criteria";
import { speechMetricsSchema } from "./speech-metrics";
import { speechVariantsSchema } from "./speech-variants";

const percent = whole(0, 100);

export const scoreReasonSchema = v.object({
  /** Empty when what the criterion asks for is missing from the answer. */
  quote: text(0, 240),
  /** May begin with a score range ("40–69: …"), which is not meant to be shown. */
  insight: text(0, 320),
});
export type ScoreReason = v.InferOutput<typeof scoreReasonSchema>;

export const scoreReasonsSchema = v.object({
  goalFit: scoreReasonSchema,
  clarity: scoreReasonSchema,
  structure: scoreReasonSchema,
  specificity: scoreReasonSchema,
  vocabulary: scoreReasonSchema,
});
export type ScoreReasons = v.InferOutput<typeof scoreReasonsSchema>;

const modelHighlightSchema = v.object({
  kind: v.picklist(["filler", "confident"]),
  phrase: trimmedText(1, 80),
});
/** A phrase that the model marked in the transcript. */
export type ModelHighlight = v.InferOutput<typeof modelHighlightSchema>;

export const nextActionSchema = v.object({
  /** Today's practice, something to read, or a short live review with the expert. */
  kind: v.picklist(["practice", "material", "talsa"]),
  /** The material's id or slug. */
  id: v.optional(trimmedText(1, 120)),
  label: text(1, 120),
  why: text(1, 280),
});
export type NextAction = v.InferOutput<typeof nextActionSchema>;

const semanticFragmentSchema = v.object({
  quote: text(1, 160),
  role: v.picklist(["content", "topic_echo", "word_search", "off_topic"]),
});
export type SemanticFragment = v.InferOutput<typeof semanticFragmentSchema>;

const phrasingExampleSchema = v.object({ label: text(1, 24), text: text(1, 600) });
export type PhrasingExample = v.InferOutput<typeof phrasingExampleSchema>;

const topicSemanticsSchema = v.object({
  coverage: v.picklist(["full", "partial", "none"]),
  /** The core of what was said. */
  core: text(0, 120),
  /** What the answer lacked. */
  missing: text(0, 160),
  fragments: listOf(semanticFragmentSchema, 0, 6),
  /** Places that could not be understood. */
  unclear: v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(8)),
  /** The most that `goalFit` could reach with this coverage. */
  goalFitCap: v.optional(percent),
  /** True when `improvedAnswer` is an example of how to say it. */
  example: v.optional(v.boolean()),
  examples: v.optional(listOf(phrasingExampleSchema, 0, 2)),
});
/** How well the answer covers its topic. */
export type TopicSemantics = v.InferOutput<typeof topicSemanticsSchema>;

const retryExamplesSchema = v.object({
  ownImproved: v.optional(text(1, 420)),
  secondExample: v.optional(text(1, 420)),
});
/** What the retry view of the impromptu trainer shows: one's own answer improved, and another. */
export type RetryExamples = v.InferOutput<typeof retryExamplesSchema>;

const writtenAnalysisSchema = v.object({
  version: v.literal("coach-analysis-v1"),
  /** Only in voice takes. */
  speechMetrics: v.optional(speechMetricsSchema),
  relevance: v.object({ onTopic: v.boolean(), reason: text(0, 320) }),
  scores: criterionScoresSchema,
  scoreReasons: v.optional(scoreReasonsSchema),
  summary: text(1, 500),
  strengths: listOf(text(1, 280), 0, 3),
  growthPoints: listOf(text(1, 280), 1, 3),
  evidence: listOf(scoreReasonSchema, 0, 3),
  improvedAnswer: text(1, OWN_TEXT_MAX_CHARS + 500),
  nextDrill: text(1, 500),
  /** 0 to 1. */
  confidence: v.pipe(v.number(), v.minValue(0), v.maxValue(1)),
  highlights: v.optional(listOf(modelHighlightSchema, 0, 24), []),
  nextAction: v.optional(nextActionSchema),
  semantics: v.optional(topicSemanticsSchema),
  retry: v.optional(retryExamplesSchema),
  // The one field that may fail alone: the analysis is worth showing without it.
  firstRunVariants: v.fallback(v.optional(speechVariantsSchema), undefined),
});
/** What the coach makes of a take. Readers never change it. */
export type CoachAnalysis = v.InferOutput<typeof writtenAnalysisSchema>;

/**
 * Swearing is masked here, where an analysis is read, so that no screen has to. Highlights stay as
 * they are, like the transcript: they are looked up in it, and its marks count its letters.
 */
export const maskAnalysis = <T extends { highlights?: unknown }>(analysis: T): T => ({
  ...maskTexts(analysis),
  highlights: analysis.highlights,
});

export const coachAnalysisSchema = v.pipe(
  writtenAnalysisSchema,
  v.transform((analysis) => maskAnalysis(analysis)),
);

const analysisUsageSchema = v.object({
  model: v.string(),
  transcriptionModel: v.nullable(v.string()),
  inputTokens: v.nullable(count),
  outputTokens: v.nullable(count),
  costUsd: v.nullable(v.pipe(v.number(), v.finite(), v.minValue(0))),
  latencyMs: count,
});
export type AnalysisUsage = v.InferOutput<typeof analysisUsageSchema>;

const analysisPrivacySchema = v.object({
  zeroDataRetention: v.boolean(),
  // People are promised that recordings are not kept: an answer that says otherwise is refused.
  rawAudioStored: v.literal(false),
  historySaved: v.boolean(),
});
export type AnalysisPrivacy = v.InferOutput<typeof analysisPrivacySchema>;

export const coachAnalyzeResponseSchema = v.object({
  sessionId: uuid,
  mode: v.picklist(["text", "voice"]),
  transcript: v.nullable(v.string()),
  analysis: coachAnalysisSchema,
  usage: analysisUsageSchema,
  privacy: analysisPrivacySchema,
});
export type AnalysisResponse = v.InferOutput<typeof coachAnalyzeResponseSchema>;

/** The take was accepted; its analysis follows. */
export const coachQueuedAnalyzeResponseSchema = v.object({
  status: v.literal("queued"),
  sessionId: uuid,
});
export type QueuedAnalyzeResponse = v.InferOutput<typeof coachQueuedAnalyzeResponseSchema>;

const latestCoachSessionSchema = v.object({
  sessionId: uuid,
  scenarioId: v.string(),
  status: v.picklist(["queued", "succeeded", "failed"]),
  transcript: v.nullable(v.string()),
  analysis: v.nullable(coachAnalysisSchema),
});
export type LatestCoachSession = v.InferOutput<typeof latestCoachSessionSchema>;

export const coachLatestSessionResponseSchema = v.object({
  session: v.nullable(latestCoachSessionSchema),
});

const coachHistoryItemSchema = v.object({
  id: uuid,
  createdAt: utcTimestamp,
  scenarioId: v.fallback(v.optional(v.pipe(v.string(), v.minLength(1))), undefined),
  scenarioTitle: v.string(),
  mode: v.picklist(["text", "voice"]),
  score: v.nullable(percent),
  summary: text(1, 500),
  recommendations: v.optional(listOf(text(1, 280), 0, 5)),
  materialIds: v.optional(listOf(text(1, 120), 0, 8)),
  nextAction: v.optional(nextActionSchema),
  scores: v.optional(criterionScoresSchema),
  scoreReasons: v.optional(scoreReasonsSchema),
});
/** One row of the list of past sessions. */
export type CoachHistoryItem = v.InferOutput<typeof coachHistoryItemSchema>;

export const coachSessionListResponseSchema = v.object({
  items: v.pipe(
    v.array(coachHistoryItemSchema),
    v.transform((items) => maskTexts(items)),
  ),
});

export const coachSessionHistoryPatchResponseSchema = v.object({
  id: uuid,
  saveToHistory: v.boolean(),
});
