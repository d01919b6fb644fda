import type { ScoreTrendPoint } from "../api/schemas/score-trend";
import { signedDeltaText } from "../core/numbers-ru";
import { scoreTrendStats } from "../voice/feedback/score-trend";

export interface ScoreTrendDigest {
  average: number;
  /** "+4", "−3", "0"; null where there is too little to compare. */
  delta: string | null;
  period: string;
}

/** What a trend says in words; null before the second day with an analysis. */
export function scoreTrendDigest(
  points: readonly ScoreTrendPoint[],
  days: 7 | 30,
): ScoreTrendDigest | null {
  const { average, delta, analyzedDays } = scoreTrendStats(points);
  if (analyzedDays < 2 || average === null) return null;
  return {
    average,
    delta: delta === null ? null : signedDeltaText(delta),
    period: days === 7 ? "за неделю" : "за месяц",
  };
}
