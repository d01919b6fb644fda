import * as v from "valibot";
import { maskProfanity } from "../../core/profanity";
import { positive, text, timestamp, utcTimestamp, uuid } from "./atoms";
import { coachAnalysisSchema } from "./coach-analysis";

const maskedText = (max: number) => v.pipe(text(1, max), v.transform(maskProfanity));

const coachSessionProgressSchema = v.object({
  stage: v.picklist(["queued", "transcribing", "analyzing", "ready", "failed", "unknown"]),
  createdAt: utcTimestamp,
  updatedAt: v.nullable(utcTimestamp),
  completedAt: v.nullable(utcTimestamp),
  totalElapsedMs: v.pipe(v.number(), v.finite(), v.minValue(0)),
  /** The first words that were understood: a sign of life while people wait. */
  firstHeard: v.optional(maskedText(120)),
  wordsPerMinute: v.optional(positive),
});
/** How far the analysis of a take has come. */
export type CoachSessionProgress = v.InferOutput<typeof coachSessionProgressSchema>;

const coachTrainingLinkSchema = v.object({
  role: v.picklist(["first", "second"]),
  /** Only in a second attempt. */
  firstSessionId: v.optional(uuid),
  /** Only in a first attempt: the id that the client gave to the second one. */
  childClientSessionId: v.optional(uuid),
  repeatOfSessionId: v.optional(uuid),
  firstMinute: v.optional(v.literal(true)),
});
/** A take's place in a training of two attempts. */
export type CoachTrainingLink = v.InferOutput<typeof coachTrainingLinkSchema>;

const advice = v.nullable(maskedText(500));

/** The short result of the first minute of all. */
export const firstMinuteResultSchema = v.object({
  status: v.literal("summary"),
  sessionId: uuid,
  summary: v.object({ strength: advice, focus: advice, advice }),
});
export type FirstMinuteResult = v.InferOutput<typeof firstMinuteResultSchema>;

const coachSessionSchema = v.object({
  sessionId: uuid,
  scenarioId: v.string(),
  scenarioTitle: v.optional(v.string()),
  status: v.picklist(["queued", "running", "succeeded", "failed", "cancelled"]),
  progress: v.optional(coachSessionProgressSchema),
  training: v.optional(coachTrainingLinkSchema),
  transcript: v.nullable(v.string()),
  analysis: v.nullable(coachAnalysisSchema),
  firstMinuteResult: v.optional(firstMinuteResultSchema),
});
/** What the coach knows of one take, from its arrival to its analysis. */
export type CoachSession = v.InferOutput<typeof coachSessionSchema>;

/** Null when the coach doesn't know the take yet. */
export const nativeAiSessionResponseSchema = v.object({ session: v.nullable(coachSessionSchema) });
export type CoachSessionReply = v.InferOutput<typeof nativeAiSessionResponseSchema>;

const analysisRatingVoteSchema = v.object({
  helpful: v.boolean(),
  ratedAt: timestamp,
  reasons: v.optional(v.array(v.string())),
  comment: v.nullish(v.string()),
});
/** Whether an analysis helped, and why it didn't. */
export type AnalysisRatingVote = v.InferOutput<typeof analysisRatingVoteSchema>;

export const analysisRatingResponseSchema = v.object({ rating: analysisRatingVoteSchema });
