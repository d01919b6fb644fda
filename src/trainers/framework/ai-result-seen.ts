import { readStoredText, writeStoredText } from "../../core/storage";
import { subjectKey } from "../../core/token-subject";

/* Whoever has seen an analysis of their own is no longer offered the sample. */

const KEY = "sanvel.ai.resultSeen.v1";
const SEEN = "1";

export function hasSeenAiResult(accessToken: string | null): boolean {
  const key = subjectKey(KEY, accessToken);
  return key !== null && readStoredText(key) === SEEN;
}

export function markAiResultSeen(accessToken: string | null): void {
  const key = subjectKey(KEY, accessToken);
  if (key) writeStoredText(key, SEEN);
}
