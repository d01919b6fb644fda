import { asRecord } from "../../api/readers";
import { accountScopedKey } from "../../core/session/scope";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import type { MomentKind } from "./reveal";

/** What an account has seen of these moments so far. */
export interface AnalysisReadyMomentRecord {
  seen: number;
  /** The best overall score. */
  best: number | null;
}

const KEY = "sanvel.moment.analysisReady";
/** Where nothing can be stored, the page itself remembers. */
const inMemory = new Map<string | null, AnalysisReadyMomentRecord>();

export function readMomentRecord(): AnalysisReadyMomentRecord {
  const key = accountScopedKey(KEY);
  return readStoredJson(key, readRecord) ?? inMemory.get(key) ?? { seen: 0, best: null };
}

function readRecord(stored: unknown): AnalysisReadyMomentRecord | null {
  if (stored === null) return null;
  const { seen, best } = asRecord(stored);
  return {
    seen: Number.isInteger(seen) && Number(seen) >= 0 ? Number(seen) : 0,
    best: Number.isFinite(best) ? Number(best) : null,
  };
}

export function noteMoment(score: number): void {
  const key = accountScopedKey(KEY);
  const { seen, best } = readMomentRecord();
  const record = { seen: seen + 1, best: best === null ? score : Math.max(best, score) };
  inMemory.set(key, record);
  writeStoredJson(key, record);
}

/** The first ones and every new best are celebrated in full. */
export const momentKindFor = (
  score: number,
  { seen, best }: AnalysisReadyMomentRecord,
): MomentKind => (seen < 3 || best === null || score > best ? "full" : "short");
