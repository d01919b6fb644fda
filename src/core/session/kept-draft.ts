import { readStoredJson, readStoredText, writeStoredJson } from "../storage";
import { keptAtNow, readKeptAt } from "./kept-time";
import { accountScopedKey } from "./scope";

interface Stored {
  at: number;
  value: unknown;
}

const isStored = (stored: unknown): stored is Stored =>
  typeof (stored as Stored | null)?.at === "number";

/**
 * What somebody is writing outlasts a reload, since phones drop pages in the background: it lies on
 * the device under their account's name, as `data-owner.ts` says of an only copy. Save at every change,
 * null once it was sent or thrown away by its author. `read` checks it like a server's answer, and gives
 * null for what it refuses.
 *
 *     const situationDraft = createKeptDraft("mentor.situation", stringValue);
 */
export function createKeptDraft<Value>(
  name: string,
  read: (stored: unknown) => Value | null | undefined,
) {
  const keyOf = () => accountScopedKey(`sanvel.draft.${name}`);

  /** False: the device has no room, so don't promise that it stays. */
  const save = (value: Value | null): boolean =>
    writeStoredJson(keyOf(), value === null ? null : { at: keptAtNow(), value });

  function load(): Value | null {
    let isOfFuture = false;
    const value = readStoredJson(keyOf(), (found) => {
      const at = isStored(found) ? readKeptAt(found.at) : null;
      if (!isStored(found) || at === null) return null;
      isOfFuture = at < found.at;
      return read(found.value) ?? null;
    });
    if (isOfFuture && value !== null) save(value);
    return value;
  }

  /** False also once another page has removed it. */
  const isThere = () => readStoredText(keyOf()) !== null;

  return { load, save, isThere };
}
