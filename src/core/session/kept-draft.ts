import { DAY_MS } from "../app-day";
import { readStoredJson, writeStoredJson } from "../storage";
import { accountScopedKey } from "./scope";

interface Stored {
  at: number;
  value: unknown;
}

const isStored = (stored: unknown): stored is Stored =>
  typeof (stored as Stored | null)?.at === "number";

/**
 * What somebody is writing outlasts a reload, since phones drop pages in the background: it lies on
 * the device for a day, under their account's name. Save at every change, null once it was sent or
 * thrown away by its author. Signing out removes it, a sign-in that ran out doesn't. `read` checks it like a server's answer, and gives null for what it refuses.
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
    writeStoredJson(keyOf(), value === null ? null : { at: Date.now(), value });

  function load(): Value | null {
    const key = keyOf();
    const now = Date.now();
    const stored = readStoredJson(key, (found) => {
      if (!isStored(found) || now - found.at > DAY_MS) return null;
      const value = read(found.value);
      return value == null ? null : { at: found.at, value };
    });
    if (!stored) return null;
    // The phone's clock was set back: its day begins anew.
    if (stored.at > now) save(stored.value);
    return stored.value;
  }

  return { load, save };
}
