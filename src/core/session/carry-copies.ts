import { readStoredText, storedKeys, writeStoredText } from "../storage";
import {
  bothStorages,
  isUnnamed,
  moveKey,
  type NamedAccount,
  renamedKey,
  renamedSubject,
  scopedKey,
} from "./data-owner";

/**
 * What else goes along with a guest who signs in, under the name of their token: what they chose, and
 * what leads to takes that the account has by then.
 */
const GUEST_MARKS = [
  "sanvel.home.pinnedTrainers.v1:",
  "sanvel.home.lastPractice.v1:",
  "sanvel.home.pendingSecondAttempt.v1:",
  "sanvel.coach.attempt.v1:",
  "sanvel.impromptu.pending.v1:",
  "sanvel.impromptu.sessions.v1:",
];

/**
 * A guest signs in to an account that they have already: call it before that account enters. What the
 * account has here itself stays; of two lists it gets one.
 */
export function carryOnlyCopies(guest: NamedAccount, account: NamedAccount): void {
  for (const storage of bothStorages()) {
    for (const key of storedKeys(storage)) {
      // What was written before anybody had entered is the guest's, too.
      const ownKey = isUnnamed(key) ? scopedKey(key, account) : keyAfterSignIn(key, guest, account);
      if (!ownKey || ownKey === key) continue;
      if (joinLists(storage, key, ownKey)) moveKey(storage, key, ownKey);
    }
  }
}

function keyAfterSignIn(key: string, guest: NamedAccount, account: NamedAccount): string | null {
  const mark = GUEST_MARKS.find((prefix) => key.startsWith(prefix));
  return mark ? renamedSubject(key, mark, guest, account) : renamedKey(key, guest, account);
}

/**
 * Adds to the account's list what the guest's has more; anything else stays as it is. False: a full
 * storage refuses it, and the guest's list is all there is.
 */
function joinLists(storage: Storage | null, key: string, ownKey: string): boolean {
  const own = readList(readStoredText(ownKey, storage));
  const added = readList(readStoredText(key, storage));
  if (!own || !added) return true;
  const known = new Set(own.items.map(nameOf));
  const items = [...own.items, ...added.items.filter((item) => !known.has(nameOf(item)))];
  return writeStoredText(ownKey, JSON.stringify(own.wrap(items)), storage);
}

interface Item {
  id?: unknown;
}

const nameOf = (item: Item) => item.id ?? JSON.stringify(item);

/** Of things with fields, as it stands or in a kept draft. */
function readList(text: string | null): { items: Item[]; wrap: (items: Item[]) => unknown } | null {
  const isItem = (item: unknown) =>
    typeof item === "object" && item !== null && !Array.isArray(item);
  const isList = (value: unknown): value is Item[] => Array.isArray(value) && value.every(isItem);
  try {
    const stored = JSON.parse(text ?? "null");
    if (isList(stored)) return { items: stored, wrap: (items) => items };
    if (!isList(stored?.value)) return null;
    return { items: stored.value, wrap: (value) => ({ ...stored, value }) };
  } catch {
    return null;
  }
}
