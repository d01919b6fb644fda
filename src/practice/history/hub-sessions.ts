/*
 * Brings analyses from the coach's list and from this device's storage into one shape, HubSession,
 * and merges them newest first. mergeHubSessions converts the coach's items, reads the stored
 * results of the account, and adds those the list doesn't already contain. Stored data is treated
 * as unknown: each field is read separately, and an entry is given up only if it yields no score.
 * timeOf supplies the times for sorting, here and in other modules.
 */
import * as v from "valibot";
import { asRecord, listOf, stringValue, trimmedValue, withoutAbsent } from "../../api/readers";
import {
  type CoachAnalysis,
  type CoachHistoryItem,
  coachAnalysisSchema,
  type ScoreReasons,
  scoreReasonsSchema,
} from "../../api/schemas/coach-analysis";
import { CRITERION_KEYS, type CriterionScores } from "../../api/schemas/criteria";
import {
  IMPROMPTU_SCENARIO_ID,
  isSituationKey,
  overallScore,
  SELF_INTRO_SCENARIO_ID,
} from "../../api/trainers/trainer-constants";
import { dateOf } from "../../core/dates-ru";
import { maskTexts } from "../../core/profanity";
import { readStoredJson } from "../../core/storage";
import { textCoachResultsKey } from "../../trainers/coach/results-store";
import { fnv1aHash } from "../../ui/fnv1a";

export type CoachTrainer = "diagnosis" | "persuasion";

/** One analysis, as lists of past practice show it. */
export interface HubSession {
  id: string;
  title: string;
  score: number | null;
  createdAt?: string;
  scores?: CriterionScores;
  scoreReasons?: ScoreReasons;
  impromptu?: true;
  coachTrainer?: CoachTrainer;
  scenarioId?: string;
  mode?: "voice" | "text";
  /** Only this device has it, and with it the three fields below. */
  local?: true;
  analysis?: CoachAnalysis;
  draft?: string;
  rewrite?: string;
}

/** 0 for a time that is missing or can't be read. */
export const timeOf = (text: string | undefined) => dateOf(text)?.getTime() ?? 0;

/**
 * Undefined means that the analysis has no coach screen of its own to open.
 */
function coachTrainerOfScenario(scenarioId: string | undefined): CoachTrainer | undefined {
  if (scenarioId === SELF_INTRO_SCENARIO_ID) return "diagnosis";
  return isSituationKey(scenarioId) ? "persuasion" : undefined;
}

/** Old sessions don't say what they were; `impromptuIds` is what this device remembers of them. */
export function hubSessionFromCoachItem(
  { id, scenarioTitle, scenarioId, score, createdAt, scores, scoreReasons }: CoachHistoryItem,
  impromptuIds: ReadonlySet<string>,
): HubSession {
  // A scenario id settles the matter even if this device remembers otherwise; the remembered ids
  // count only for sessions without one.
  const isImpromptu = scenarioId ? scenarioId === IMPROMPTU_SCENARIO_ID : impromptuIds.has(id);
  return withoutAbsent<HubSession>({
    id,
    title: scenarioTitle,
    score,
    createdAt,
    scores,
    scoreReasons,
    impromptu: isImpromptu || undefined,
    coachTrainer: coachTrainerOfScenario(scenarioId),
  });
}

const readLocalTextCoachSessions = (accessToken: string): HubSession[] =>
  readStoredJson(textCoachResultsKey(accessToken), (stored) => listOf(stored, readLocalSession));

function readLocalSession(stored: unknown): HubSession | null {
  const result = asRecord(stored);
  const scores = readScores(asRecord(result.analysis).scores);
  // A complete set of criteria outranks the stored total, which is used only when the set is
  // missing or incomplete.
  const score = scores ? overallScore(scores) : result.score;
  if (typeof score !== "number") return null;

  const createdAt = stringValue(result.completedAt);
  // Reasons or an analysis that don't fit their schema are left out; the session itself stays in
  // the list with its score.
  const reasons = v.safeParse(scoreReasonsSchema, asRecord(result.analysis).scoreReasons);
  const analysis = v.safeParse(coachAnalysisSchema, result.analysis);
  // An emoji counts by its first half alone.
  const hash = fnv1aHash(Array.from(JSON.stringify(stored), (letter) => letter[0]).join(""));
  // The id is made from the date and a hash of the whole entry, so it is the same at each reading
  // as long as the entry doesn't change. Without a date it begins "local-legacy-".
  return withoutAbsent<HubSession>({
    id: `local-${createdAt ?? "legacy"}-${hash.toString(16)}`,
    local: true,
    title: trimmedValue(result.scenarioTitle) ?? "Репетиция ситуации",
    score,
    createdAt,
    scores,
    scoreReasons: reasons.success ? maskTexts(reasons.output) : undefined,
    analysis: analysis.success ? analysis.output : undefined,
    draft: stringValue(result.draft),
    rewrite: stringValue(result.rewrite),
  });
}

function readScores(stored: unknown): CriterionScores | undefined {
  const scores = CRITERION_KEYS.map((key) => [key, asRecord(stored)[key]] as const);
  // One missing criterion rejects the whole set, because CriterionScores promises a number for
  // each.
  const isWhole = scores.every(([, score]) => typeof score === "number");
  return isWhole ? (Object.fromEntries(scores) as CriterionScores) : undefined;
}

/** The coach's list and what only this device has, newest first. */
export function mergeHubSessions(
  items: readonly CoachHistoryItem[],
  accessToken: string,
  impromptuIds: ReadonlySet<string>,
): HubSession[] {
  // scenarioId and mode are added here, not in hubSessionFromCoachItem; the history needs them to
  // tell which trainer a session belongs to.
  const listed = items.map((item) => ({
    ...hubSessionFromCoachItem(item, impromptuIds),
    ...withoutAbsent({ scenarioId: item.scenarioId, mode: item.mode }),
  }));
  // Ids can't be compared, since local ones are made up on the device, so title and date stand in:
  // "Собеседование|2026-03-09". A second local attempt with that title on a day the coach lists is
  // therefore dropped too, while local entries aren't compared with each other.
  const sameness = ({ title, createdAt = "" }: HubSession) => `${title}|${createdAt.slice(0, 10)}`;
  const known = new Set(listed.map(sameness));
  const local = readLocalTextCoachSessions(accessToken).filter((one) => !known.has(sameness(one)));
  // Sessions without a readable date have time 0 and come last.
  return [...listed, ...local].sort((a, b) => timeOf(b.createdAt) - timeOf(a.createdAt));
}

/** Results that have a screen of their own. */
export interface ResultOpeners {
  onOpenImpromptuResult?: (sessionId: string, title: string) => void;
  onOpenCoachResult?: (sessionId: string, trainer: CoachTrainer) => void;
}

export const OPEN_ANALYSIS_LABEL = "Открыть разбор";
