import type { ScoreTrendPoint } from "../../api/schemas/score-trend";
import { mean } from "../../core/util/mean";

/** What stands under the trend: the average, and the last days against the first ones. */
export function scoreTrendStats(points: readonly ScoreTrendPoint[]) {
  const scores = points.flatMap(({ score }) => score ?? []);
  const atEachEnd = Math.min(3, Math.floor(scores.length / 2));
  return {
    average: scores.length > 0 ? Math.round(mean(scores)) : null,
    delta:
      atEachEnd > 0
        ? Math.round(mean(scores.slice(-atEachEnd)) - mean(scores.slice(0, atEachEnd)))
        : null,
    analyzedDays: scores.length,
  };
}
