import { asRecord, listOf, stringValue } from "../../../api/readers";
import { localStorageOrNull, readStoredJson, writeStoredJson } from "../../../core/storage";

/** The steps that a run logs once, however often its page is loaded. */
export function createLoggedSteps(accountId: string, startedAt: number, replay: boolean) {
  const storageKey = `sanvel.t10.afterLogged.v1:${accountId}`;
  const storage = replay ? null : localStorageOrNull();
  const stored = readStoredJson(storageKey, asRecord, storage);
  const keys = new Set(stored.startedAt === startedAt ? listOf(stored.keys, stringValue) : []);

  return {
    /** True the first time. */
    claim(key: string): boolean {
      if (keys.has(key)) return false;
      keys.add(key);
      writeStoredJson(storageKey, { startedAt, keys: [...keys] }, storage);
      return true;
    },
  };
}
