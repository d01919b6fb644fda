import { asRecord } from "../../api/readers";
import { DAY_MS } from "../../core/app-day";
import { readStoredJson, sessionStorageOrNull, writeStoredJson } from "../../core/storage";

export interface FirstProgress {
  scenarioId: string;
  fillerCount: number;
}

/** A guest's first result, kept until there is an account to earn its award. */
export interface GuestProgress extends FirstProgress {
  accountId: string;
  at: number;
}

const GUEST_PROGRESS_KEY = "sanvel.first-run.guest-progress";
const GUEST_PROGRESS_MS = DAY_MS;

export function parkGuestProgress(record: GuestProgress | null): void {
  writeStoredJson(GUEST_PROGRESS_KEY, record, sessionStorageOrNull());
}

/** Another account's record stays where it is. */
export function takeGuestProgress(accountId: string, now: number): GuestProgress | null {
  function readFresh(stored: unknown) {
    const { at, ...rest } = asRecord(stored);
    return typeof at === "number" && now - at < GUEST_PROGRESS_MS ? { at, rest } : null;
  }
  const parked = readStoredJson(GUEST_PROGRESS_KEY, readFresh, sessionStorageOrNull());
  if (parked?.rest.accountId !== accountId) return null;

  parkGuestProgress(null);
  const { scenarioId, fillerCount } = parked.rest;
  const isWhole = typeof scenarioId === "string" && typeof fillerCount === "number";
  return isWhole ? { scenarioId, fillerCount, accountId, at: parked.at } : null;
}

/** The guest has signed in to another account, which gets the award. */
export function carryGuestProgress(fromAccountId: string, toAccountId: string): void {
  const parked = takeGuestProgress(fromAccountId, Date.now());
  if (parked) parkGuestProgress({ ...parked, accountId: toAccountId });
}
