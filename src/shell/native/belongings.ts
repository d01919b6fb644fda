import { asRecord, stringValue } from "../../api/readers";
import { carryOnlyCopies } from "../../core/session/carry-copies";
import { type NamedAccount, namedAccount } from "../../core/session/data-owner";
import type { NativeSessionGrant } from "../../core/session/native-bridge";
import type { SessionRecord } from "../../core/session/scope";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import { carryQueuedTakes } from "../../voice/offline/offline-take-flush";
import { carryFirstRunProgress } from "./first-run-progress";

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

/** Call it before the account enters. Gives null when nobody's belongings come along. */
export function moveBelongings(
  { userId, accessToken, guestOutcome }: NativeSessionGrant,
  isRestored: boolean,
) {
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
  const account = namedAccount({ provider: "native", accountId: userId, accessToken });
  carryOnlyCopies(guest, account);
  const takes = carryQueuedTakes(guest.subject ?? "", account.subject ?? "");
  takes.catch(() => {});

  return {
    /** Once the account's own data has come. What fails is tried again at the next start. */
    async end() {
      carryFirstRunProgress(guest.accountId, userId);
      await takes;
      if (readStoredJson(KEY, readGuest)?.goesTo === userId) write(null);
    },
  };
}
