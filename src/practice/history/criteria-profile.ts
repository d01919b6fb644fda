/*
 * Averages the scores of past analyses by criterion, sets them against the 30 days before, and
 * derives what to train next. buildCriteriaProfile chooses sessions by date and computes the
 * means; weakestCriterionStep takes that finished profile and turns its first weakest criterion
 * into a trainer, a title and a text. The profile and the series both read scores through
 * scoresOf, so they drop and clamp values alike. Nothing is kept between calls, and `now` can be
 * passed in to fix the periods.
 */
import { CRITERION_KEYS, type CriterionKey } from "../../api/schemas/criteria";
import type { BaseTrainerKey } from "../../api/trainers/start-now";
import {
  CRITERION_LABELS,
  CRITERION_TRAINERS,
  TRAINER_ADVICE,
} from "../../api/trainers/trainer-constants";
import { DAY_MS } from "../../core/app-day";
import { clamp } from "../../core/util/clamp";
import { timeOf } from "./hub-sessions";

export interface ScoredSession {
  createdAt?: string;
  scores?: Partial<Record<CriterionKey, number>>;
}

export interface ProfileCriterion {
  key: CriterionKey;
  label: string;
  score: number;
  /** Against the 30 days before; null when they have no such score. */
  delta: number | null;
  /** False for all when all are equal. */
  weakest: boolean;
}

export interface CriteriaProfile {
  criteria: ProfileCriterion[];
  weakestKeys: CriterionKey[];
  weakestScore: number;
  analyses: number;
  /** "all" when the last 30 days have no analysis. */
  period: "30d" | "all";
}

const WINDOW_MS = 30 * DAY_MS;

const scoresOf = (sessions: readonly ScoredSession[], key: CriterionKey): number[] =>
  sessions.flatMap(({ scores }) => {
    // A missing score becomes NaN and is left out, so it doesn't pull a mean down as a 0 would.
    // One of 120 counts as 100.
    const score = scores?.[key] ?? Number.NaN;
    return Number.isFinite(score) ? [clamp(score, 0, 100)] : [];
  });

/** Without the criteria that none of the sessions has. */
function meanCriterionScores(sessions: readonly ScoredSession[]): Map<CriterionKey, number> {
  const means = new Map<CriterionKey, number>();
  for (const key of CRITERION_KEYS) {
    const scores = scoresOf(sessions, key);
    // Besides leaving the criterion out, this protects the reduce below, which has no starting
    // value and would throw on an empty list.
    if (scores.length === 0) continue;
    means.set(key, Math.round(scores.reduce((sum, score) => sum + score) / scores.length));
  }
  return means;
}

export function buildCriteriaProfile(
  sessions: readonly ScoredSession[],
  now = Date.now(),
): CriteriaProfile | null {
  // Sessions without one usable score go before the dates are looked at, so they neither add to
  // `analyses` nor make the last 30 days look filled.
  const scored = sessions.filter((one) =>
    CRITERION_KEYS.some((key) => scoresOf([one], key).length),
  );
  if (scored.length === 0) return null;

  const within = (isMeant: (at: number) => boolean) =>
    scored.filter(({ createdAt }) => isMeant(timeOf(createdAt)));
  // A session without a readable date has time 0, so it falls in neither period and counts only
  // when the profile covers everything.
  const start = now - WINDOW_MS;
  // A day ahead, for a device whose clock is behind.
  const recent = within((at) => at >= start && at <= now + DAY_MS);
  const hasRecent = recent.length > 0;
  const counted = hasRecent ? recent : scored;
  const earlier = hasRecent ? within((at) => at >= start - WINDOW_MS && at < start) : [];

  const earlierMeans = meanCriterionScores(earlier);
  const means = [...meanCriterionScores(counted)].map(([key, score]) => {
    const before = earlierMeans.get(key);
    // Both means are already rounded, so the change agrees with the scores shown: 74 against 70
    // gives 4, although the exact mean was 73.5.
    const delta = before === undefined ? null : score - before;
    return { key, label: CRITERION_LABELS[key], score, delta };
  });
  // There is at least one mean here, because every session in `counted` has a usable score. Of an
  // empty list Math.min would give Infinity.
  const weakestScore = Math.min(...means.map(({ score }) => score));
  const weakestKeys = means.filter(({ score }) => score === weakestScore).map(({ key }) => key);
  const areEqual = weakestKeys.length === means.length;
  return {
    criteria: means.map((one) => ({ ...one, weakest: !areEqual && one.score === weakestScore })),
    weakestKeys,
    weakestScore,
    analyses: counted.length,
    period: hasRecent ? "30d" : "all",
  };
}

/** One criterion's scores of the last 30 days, oldest first. */
export function criterionSeries30d(
  sessions: readonly ScoredSession[],
  key: CriterionKey,
  now = Date.now(),
): number[] {
  // filter makes a new array, so the sort below doesn't reorder the caller's list.
  const recent = sessions.filter(({ createdAt }) => timeOf(createdAt) >= now - WINDOW_MS);
  return scoresOf(
    recent.sort((a, b) => timeOf(a.createdAt) - timeOf(b.createdAt)),
    key,
  );
}

/**
 * Translates the trainer names of CRITERION_TRAINERS into the keys that practice uses; only
 * trainer_research differs.
 */
const PRACTICE_TRAINER = {
  speech: "speech",
  trainer_research: "trainer",
  situation: "situation",
  diagnosis: "diagnosis",
} as const;

export const trainerForCriterion = (key: CriterionKey): BaseTrainerKey =>
  PRACTICE_TRAINER[CRITERION_TRAINERS[key]];

export interface HubNextStep {
  trainer: BaseTrainerKey;
  criterion: CriterionKey;
  score: number;
  title: string;
  body: string;
}

/** What to train next; nothing when the trainer for it is off. */
export function weakestCriterionStep(
  profile: CriteriaProfile | null,
  enabledTrainerIds: ReadonlySet<BaseTrainerKey>,
): HubNextStep | null {
  // The keys keep the order of CRITERION_KEYS, so among equally weak criteria the first decides
  // the trainer and the advice, while the title names them all.
  const criterion = profile?.weakestKeys[0];
  if (!profile || !criterion) return null;
  const trainer = trainerForCriterion(criterion);
  if (!enabledTrainerIds.has(trainer)) return null;
  const body = TRAINER_ADVICE[CRITERION_TRAINERS[criterion]];
  return { trainer, criterion, score: profile.weakestScore, title: stepTitle(profile), body };
}

function stepTitle({ criteria, weakestKeys, weakestScore: score }: CriteriaProfile): string {
  if (weakestKeys.length === criteria.length) return `Все критерии — по ${score}`;
  const names = joinRussianList(weakestKeys.map((key) => CRITERION_LABELS[key]));
  return weakestKeys.length === 1
    ? `${names} — ${score}, ниже других`
    : `${names} — по ${score}, ниже других`;
}

/** "Цель, Ясность и Словарь" */
const joinRussianList = (names: readonly string[]) =>
  names.length < 2 ? names.join("") : `${names.slice(0, -1).join(", ")} и ${names.at(-1)}`;
