import type { CoachAnalysis } from "../../api/schemas/coach-analysis";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import { subjectKey } from "../../core/token-subject";

const MAX_RESULTS = 10;

/** Where they lie; the practice tab lists them among the analyses. */
export const textCoachResultsKey = (token: string) =>
  subjectKey("sanvel.textCoach.results.v2", token);

/** A finished training, as the device remembers it. */
export interface TextCoachResult {
  scenarioId: string;
  scenarioTitle: string;
  mode: "voice" | "text";
  draft: string;
  rewrite: string;
  activeWords: readonly string[];
  /** Null when the local check stood in for the coach. */
  analysis: CoachAnalysis | null;
  score: number;
  completedAt: string;
}

export function saveTextCoachResult(token: string, result: TextCoachResult): void {
  const key = textCoachResultsKey(token);
  const earlier = readStoredJson(key, (stored): unknown[] => (Array.isArray(stored) ? stored : []));
  writeStoredJson(key, [result, ...earlier].slice(0, MAX_RESULTS));
}
