import { asRecord } from "../../api/readers";
import { readStoredJson, writeStoredJson } from "../../core/storage";

/**
 * One record in a storage of the browser that counts until its time is up. `texts` are the fields that it
 * can't do without; a record that lacks one is left alone, since a newer version may have written it.
 */
export function createKeptRecord<Kept extends { expiresAt: number }>(
  key: string,
  storage: () => Storage | null,
  texts: (keyof Kept & string)[],
) {
  const write = (record: Kept | null) => void writeStoredJson(key, record, storage());
  return {
    write,
    read(now = Date.now()): Kept | null {
      const record = readStoredJson(key, asRecord, storage());
      const isWhole = texts.every((name) => typeof record[name] === "string");
      if (!isWhole || typeof record.expiresAt !== "number") return null;
      if (record.expiresAt > now) return record as Kept;
      write(null);
      return null;
    },
  };
}
