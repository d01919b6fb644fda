/*
 * Keeps one stored record of the last resumable screen, bound to an account and a time, and gives
 * it back for up to half an hour. Each save overwrites the record. The readers for the screen and
 * for its back tab share one check of shape, owner and age, so both are accepted or refused
 * together; after a refusal they give null and "home".
 */
import { asRecord } from "../../api/readers";
import { type ScreenKey, TAB_KEYS, type TabKey } from "../../core/screen-key";
import { readStoredJson, writeStoredJson } from "../../core/storage";

/**
 * Where the user was. A phone may end the page of an app in the background; whoever comes back soon
 * should not notice.
 */
interface ResumePlace {
  account: string;
  tab: ScreenKey;
  /** Milliseconds since 1970. */
  at: number;
  /** The tab to return to from a screen that is none. */
  back?: ScreenKey;
}

const KEY = "sanvel.native.resume-place.v1";
const VALID_MS = 30 * 60_000;

const RESUMABLE: ReadonlySet<unknown> = new Set<ScreenKey>([
  ...TAB_KEYS,
  "ai_mentor",
  "tongue_deck",
  "support",
  "trainer",
  "speech",
  "situation",
]);

export const isRootTab = (screen: unknown): screen is TabKey =>
  (TAB_KEYS as readonly unknown[]).includes(screen);

export const isResumableScreen = (screen: unknown): screen is ScreenKey => RESUMABLE.has(screen);

export function saveResumePlace(account: string | null, screen: ScreenKey, back?: TabKey): void {
  // A screen outside the set leaves the earlier record as it was, with its old time.
  if (!account || !isResumableScreen(screen)) return;
  const place: ResumePlace = { account, tab: screen, at: Date.now() };
  if (back && !isRootTab(screen)) place.back = back;
  writeStoredJson(KEY, place);
}

export const readResumePlace = (account: string | null): ScreenKey | null =>
  readValidPlace(account)?.tab ?? null;

export function resumeBackTab(account: string | null): TabKey {
  const back = readValidPlace(account)?.back;
  return isRootTab(back) ? back : "home";
}

export const clearResumePlace = (): void => void writeStoredJson(KEY, null);

function readPlace(stored: unknown): ResumePlace | null {
  const { account, tab, at, back } = asRecord(stored);
  // Stored text may hold anything, so the types are established here and not assumed.
  if (typeof account !== "string" || typeof at !== "number" || !isResumableScreen(tab)) return null;
  return { account, tab, at, ...(isRootTab(back) && { back }) };
}

function readValidPlace(account: string | null): ResumePlace | null {
  const place = readStoredJson(KEY, readPlace);
  if (!account || place?.account !== account) return null;
  // A clock that was set back gives a negative age, which counts as expired. Exactly 1,800,000 ms
  // is still valid, one more is not.
  const age = Date.now() - place.at;
  return age >= 0 && age <= VALID_MS ? place : null;
}
