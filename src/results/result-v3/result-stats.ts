/*
 * Gathers the speech figures of an analysis, or gives null if it has no speech metrics.
 */
import type { CoachAnalysis } from "../../api/schemas/coach-analysis";
import { countAnalysisFillers } from "../../voice/feedback/achievement-links";
import { longPauseCount } from "../../voice/feedback/delivery-line";

/** How somebody spoke, in figures. Null stands for what nobody measured. */
export function resultStats(analysis: CoachAnalysis) {
  const metrics = analysis.speechMetrics;
  if (!metrics) return null;
  // A pace of zero or less counts as not measured, while 131.6 becomes 132.
  return {
    wordsPerMinute: metrics.wordsPerMinute > 0 ? Math.round(metrics.wordsPerMinute) : null,
    fillers: countAnalysisFillers(analysis),
    longPauses: longPauseCount(metrics.audioFeatures),
  };
}
