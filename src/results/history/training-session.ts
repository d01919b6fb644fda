import { asRecord, listOf, numberValue, oneOf, stringValue } from "../../api/readers";
import {
  type CoachAnalysis,
  maskAnalysis,
  type ScoreReasons,
} from "../../api/schemas/coach-analysis";
import { CRITERION_KEYS, type CriterionScores } from "../../api/schemas/criteria";
import type { SpeechMetrics } from "../../api/schemas/speech-metrics";
import { maskTexts } from "../../core/profanity";

const TRAINING_STATUSES = ["queued", "running", "succeeded", "failed", "cancelled"] as const;

/** A take that was kept, with its place in a training of two takes. */
export interface TrainingHistorySession {
  id: string;
  scenarioId: string;
  scenarioTitle: string;
  createdAt: string;
  status: (typeof TRAINING_STATUSES)[number];
  /** Only "voice" was spoken. */
  mode: string;
  summary: string | null;
  transcript: string | null;
  analysis: CoachAnalysis | null;
  /** The vote of before. */
  helpful: boolean | null;
  training: {
    role: "first" | "second";
    /** Only in a second take. */
    firstSessionId?: string;
    /** Only in a first take: the id that the client keeps for the second one. */
    childClientSessionId?: string;
  } | null;
  context: { scenarioPrompt?: string; targetOutcome?: string; userGoal?: string } | null;
  /** The others of the same training. A list of sessions leaves them out. */
  linkedSessions: TrainingHistorySession[];
}

export function readTrainingSession(value: unknown): TrainingHistorySession | null {
  const session = asRecord(value);
  const id = stringValue(session.id);
  if (!id) return null;
  return {
    id,
    scenarioId: stringValue(session.scenarioId) ?? "",
    scenarioTitle: stringValue(session.scenarioTitle) ?? "",
    createdAt: stringValue(session.createdAt) ?? "",
    status: oneOf(session.status, TRAINING_STATUSES) ?? "failed",
    mode: stringValue(session.mode) ?? "",
    summary: maskTexts(stringValue(session.summary) ?? null),
    transcript: stringValue(session.transcript) ?? null,
    analysis: readSavedAnalysis(session.analysis),
    helpful: typeof session.helpful === "boolean" ? session.helpful : null,
    training: readTraining(session.training),
    context: readContext(session.context),
    linkedSessions: listOf(session.linkedSessions, readTrainingSession),
  };
}

function readTraining(value: unknown): TrainingHistorySession["training"] {
  const training = asRecord(value);
  const role = oneOf(training.role, ["first", "second"]);
  if (!role) return null;
  return {
    role,
    firstSessionId: stringValue(training.firstSessionId),
    childClientSessionId: stringValue(training.childClientSessionId),
  };
}

function readContext(value: unknown): TrainingHistorySession["context"] {
  const context = asRecord(value);
  const [scenarioPrompt, targetOutcome, userGoal] = [
    stringValue(context.scenarioPrompt),
    stringValue(context.targetOutcome),
    stringValue(context.userGoal),
  ];
  return (scenarioPrompt ?? targetOutcome ?? userGoal)
    ? { scenarioPrompt, targetOutcome, userGoal }
    : null;
}

/**
 * Analyses are kept as they were made, and the older ones lack parts that all have by now. They are
 * worth reading without them.
 */
function readSavedAnalysis(value: unknown): CoachAnalysis | null {
  if (typeof value !== "object" || value === null) return null;
  const saved = asRecord(value);
  const scores = asRecord(saved.scores);
  const relevance = asRecord(saved.relevance);
  return maskAnalysis({
    // Fields that aren't checked here are passed on unchanged.
    ...(value as CoachAnalysis),
    relevance: {
      onTopic: relevance.onTopic !== false,
      reason: stringValue(relevance.reason) ?? "",
    },
    scores: Object.fromEntries(
      CRITERION_KEYS.map((key) => [key, numberValue(scores[key]) ?? 0]),
    ) as CriterionScores,
    scoreReasons: readScoreReasons(saved.scoreReasons),
    summary: stringValue(saved.summary) ?? "",
    strengths: listOf(saved.strengths, stringValue),
    growthPoints: listOf(saved.growthPoints, stringValue),
    evidence: listOf(saved.evidence, readReason),
    improvedAnswer: stringValue(saved.improvedAnswer) ?? "",
    nextDrill: stringValue(saved.nextDrill) ?? "",
    highlights: listOf(saved.highlights, (item) => {
      const kind = oneOf(asRecord(item).kind, ["filler", "confident"]);
      const phrase = stringValue(asRecord(item).phrase);
      return kind && phrase ? { kind, phrase } : null;
    }),
    speechMetrics: readMetrics(saved.speechMetrics),
  });
}

function readReason(value: unknown) {
  const reason = asRecord(value);
  const [quote, insight] = [stringValue(reason.quote) ?? "", stringValue(reason.insight) ?? ""];
  return quote || insight ? { quote, insight } : null;
}

/** All of them or none: one that is missing would read as if the answer lacked something. */
function readScoreReasons(value: unknown): ScoreReasons | undefined {
  const reasons = CRITERION_KEYS.map((key) => [key, readReason(asRecord(value)[key])] as const);
  return reasons.every(([, reason]) => reason !== null)
    ? (Object.fromEntries(reasons) as ScoreReasons)
    : undefined;
}

function readMetrics(value: unknown): SpeechMetrics | undefined {
  const { wordsPerMinute, audioFeatures } = asRecord(value);
  if (numberValue(wordsPerMinute) === undefined) return undefined;
  const metrics = value as SpeechMetrics;
  return hasPauseFigures(audioFeatures) ? metrics : { ...metrics, audioFeatures: undefined };
}

/** No quiet places at all is an answer; quiet places without their numbers are none. */
function hasPauseFigures(features: unknown): boolean {
  const { lowVolume } = asRecord(features);
  const { count, totalDurationSec } = asRecord(lowVolume);
  return !lowVolume || [count, totalDurationSec].every((n) => numberValue(n) !== undefined);
}
