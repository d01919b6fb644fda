import { asRecord, stringValue } from "../../api/readers";
import { carryOnlyCopies } from "../../core/session/carry-copies";
import { type NamedAccount, namedAccount } from "../../core/session/data-owner";
import type { NativeSessionGrant } from "../../core/session/native-bridge";
import type { SessionRecord } from "../../core/session/scope";
import { readStoredJson, writeStoredJson } from "../../core/storage";

/*
 * What a guest has on this phone goes along into the account that they sign in to. The phone may know
 * the account before the page does, and the page can be closed in between: so the guest is kept here
 * from their first moment on, until everything has arrived.
 */

const KEY = "sanvel.native.guest";

interface KnownGuest extends NamedAccount {
  /** From the press on a way to sign in: the account that it led to, null until that is known. */
  goesTo?: string | null;
}

function readGuest(stored: unknown): KnownGuest | null {
  const { accountId: storedId, subject, goesTo } = asRecord(stored);
  const accountId = stringValue(storedId);
  if (!accountId) return null;
  const guest = { provider: "native", accountId, subject: stringValue(subject) ?? null } as const;
  return goesTo === undefined ? guest : { ...guest, goesTo: stringValue(goesTo) ?? null };
}

const write = (guest: KnownGuest | null) => void writeStoredJson(KEY, guest);

export const rememberGuest = (guest: SessionRecord) => write(namedAccount(guest));

/** The phone is asked to put another account in this one's place, or has done so. */
export const beginMove = (leaver: SessionRecord) =>
  write({ ...namedAccount(leaver), goesTo: null });

/** Call it before the account enters. Gives whose belongings came along, if anybody's did. */
export function moveBelongings(
  { userId, accessToken, guestOutcome }: NativeSessionGrant,
  isRestored: boolean,
): NamedAccount | null {
  const guest = readStoredJson(KEY, readGuest);
  if (!guest) return null;
  const isKept = guestOutcome === "merged" || guestOutcome === "promoted";
  // The phone tells what became of a guest only once.
  const isFoundLater = guest.goesTo === null && isRestored && guestOutcome !== "kept";
  if (!isKept && !isFoundLater && guest.goesTo !== userId) {
    write(null);
    return null;
  }
  write({ ...guest, goesTo: userId });
  const account = { provider: "native", accountId: userId, accessToken } as const;
  carryOnlyCopies(guest, namedAccount(account));
  return guest;
}

export const endMove = () => write(null);
