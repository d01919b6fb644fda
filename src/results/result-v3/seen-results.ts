import { asRecord, numberValue } from "../../api/readers";
import { readStoredJson, writeStoredJson } from "../../core/storage";

const KEY = "sanvel.resultV3.seen";
/** From this result on, somebody knows the score well enough to be shown more points at once. */
const AT_HOME_FROM = 5;

export type ResultV3Variant = "a" | "b";

export const resultV3Variant = (count: number): ResultV3Variant =>
  count >= AT_HOME_FROM ? "b" : "a";

/** How many results of the trainer were seen on this device. The same one again doesn't count. */
export function countResultV3View(
  storage: Storage | null,
  trainer: string,
  sessionId: string | null,
): number {
  if (!storage) return 1;
  const seen = readStoredJson(KEY, asRecord, storage);
  const { count: stored, last } = asRecord(seen[trainer]);
  const count = numberValue(stored) ?? 0;
  if (sessionId !== null && sessionId === last) return Math.max(1, count);
  writeStoredJson(KEY, { ...seen, [trainer]: { count: count + 1, last: sessionId } }, storage);
  return count + 1;
}
