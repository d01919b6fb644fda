import type { CriterionKey, CriterionScores } from "../api/schemas/criteria";
import { shownScore, TARGET_CRITERIA } from "../voice/feedback/criteria";

/** What older analyses and lists still have of their scores. */
export interface ScoredEntry {
  scores?: Partial<Record<CriterionKey, number | null>> | null;
  /** Stands for every criterion where there are no scores of their own. */
  score?: number | null;
}

const isScore = (score: unknown): score is number => Number.isFinite(score);

/** The average of many analyses; null when none of them has a score. */
export function aggregateSpeakerProfile(entries: readonly ScoredEntry[]): CriterionScores | null {
  const found = Object.fromEntries(
    TARGET_CRITERIA.map(({ key }) => [key, [] as number[]]),
  ) as Record<CriterionKey, number[]>;

  for (const { scores, score } of entries) {
    const hasOwn = TARGET_CRITERIA.some(({ key }) => isScore(scores?.[key]));
    for (const { key } of TARGET_CRITERIA) {
      const value = hasOwn ? scores?.[key] : score;
      if (isScore(value)) found[key].push(shownScore(value));
    }
  }

  if (Object.values(found).every((values) => values.length === 0)) return null;
  const average = (values: number[]) =>
    Math.round(values.reduce((sum, value) => sum + value, 0) / Math.max(1, values.length));
  return Object.fromEntries(
    Object.entries(found).map(([key, values]) => [key, average(values)]),
  ) as CriterionScores;
}
