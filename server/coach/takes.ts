import type { CoachAnalysis } from "../../src/api/schemas/coach-analysis";
import type { CoachSession, CoachTrainingLink } from "../../src/api/schemas/coach-session";
import type { CriterionScores } from "../../src/api/schemas/criteria";
import { DAY_MS } from "../../src/core/app-day";
import type { AnalyzeRequest } from "../../src/voice/send/analyze-request";
import type { TakeStage } from "../state";

/** What the coach keeps of a take. Its sound is not among it. */
export interface CoachTake {
  sessionId: string;
  clientSessionId: string;
  mode: AnalyzeRequest["mode"];
  scenarioId: string;
  scenarioTitle: string;
  context: { scenarioPrompt: string; targetOutcome: string; userGoal?: string };
  entrySetting?: AnalyzeRequest["entrySetting"];
  training?: CoachTrainingLink;
  firstRunAttempt?: 1 | 2 | 3;
  /** Whose prepared answer stands in for the recording. */
  speaker?: string;
  arrivedAt: number;
  /** How long it waits before the first stage. */
  queuedMs: number;
  stages: TakeStage[];
  /** Why nothing comes of it. */
  failure?: { status: number; code: string };
  saveToHistory: boolean;
  /** What it will count as. */
  practice?: { trainer: string; seconds: number };
  transcript: string | null;
  /** They stay for the trend when the rest is forgotten. */
  scores: CriterionScores;
  /** Numbers alone: a level challenge is judged by them also when the words are forgotten. */
  delivery?: TakeDelivery;
  /** Without the speaker's words when the take stays out of the history. */
  analysis: CoachAnalysis;
  vote?: { helpful: boolean; ratedAt: string; reasons?: string[]; comment?: string | null };
}

export interface TakeDelivery {
  seconds: number;
  fillersPerMinute: number;
  hedges: number;
  figures: number;
  longestPauseSec: number | null;
}

export const readyAt = ({ arrivedAt, queuedMs, stages }: CoachTake) =>
  stages.reduce((time, { ms }) => time + ms, arrivedAt + queuedMs);

export function statusOf(take: CoachTake, now: number): CoachSession["status"] {
  if (now < take.arrivedAt + take.queuedMs) return "queued";
  if (now < readyAt(take)) return "running";
  return take.failure ? "failed" : "succeeded";
}

function stageAt({ arrivedAt, queuedMs, stages }: CoachTake, now: number): TakeStage | undefined {
  let end = arrivedAt + queuedMs;
  return stages.find(({ ms }) => {
    end += ms;
    return now < end;
  });
}

export function sessionOf(take: CoachTake, now: number): CoachSession {
  const status = statusOf(take, now);
  const isOver = status === "succeeded" || status === "failed";
  const { ms: _, ...underWay } = stageAt(take, now) ?? { ms: 0 };
  // Out of the history, it is there for the result alone.
  const isKept = take.saveToHistory || now < readyAt(take) + DAY_MS;
  const time = (ms: number) => new Date(ms).toISOString();
  return {
    sessionId: take.sessionId,
    scenarioId: take.scenarioId,
    scenarioTitle: take.scenarioTitle,
    status,
    progress: {
      stage: status === "succeeded" ? "ready" : status === "failed" ? "failed" : "queued",
      ...(status === "running" && underWay),
      createdAt: time(take.arrivedAt),
      updatedAt: time(Math.min(now, readyAt(take))),
      completedAt: isOver ? time(readyAt(take)) : null,
      totalElapsedMs: Math.min(now, readyAt(take)) - take.arrivedAt,
    },
    training: take.training,
    transcript: status === "succeeded" ? take.transcript : null,
    analysis: status === "succeeded" && isKept ? take.analysis : null,
  };
}

/** What may be kept of a take that stays out of the history, for its result. */
export function keepOutOfHistory(take: CoachTake): void {
  take.saveToHistory = false;
  take.transcript = null;
  const { scoreReasons: _reasons, speechMetrics: _metrics, ...analysis } = take.analysis;
  take.analysis = { ...analysis, evidence: [], highlights: [] };
}

/** For who hides a take later: also what was made of its words goes. */
export function forgetWords(take: CoachTake): void {
  keepOutOfHistory(take);
  const {
    semantics: _semantics,
    retry: _retry,
    firstRunVariants: _variants,
    ...analysis
  } = take.analysis;
  // The app shows no text that is only a dash.
  take.analysis = { ...analysis, improvedAnswer: "—" };
}
