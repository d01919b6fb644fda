import { DAY_MS, moscowDayKey } from "../app-day";
import { holdSession } from "../session/hold-session";
import { currentSession, onGenerationChange } from "../session/scope";
import { readStoredJson, writeStoredJson, writeStoredText } from "../storage";

/**
 * Answers that several screens ask for, kept in the page for a moment. Keys begin with their area,
 * "me:stats:", and end with whose answer it is, so that a write can drop the areas it changes.
 */
const values = new Map<string, { value: unknown; expiresAt: number }>();
const loads = new Map<string, Promise<unknown>>();

/** Callers that ask at the same moment share one load. Failures are not kept. */
export function cachedFetch<T>(key: string, load: () => Promise<T>, ttlMs = 90_000): Promise<T> {
  maybeInvalidateOnDayChange();
  const kept = freshEntry(key);
  if (kept) return Promise.resolve(kept.value as T);
  const running = loads.get(key);
  if (running) return running as Promise<T>;

  const sameSession = holdSession();
  // A load that was dropped meanwhile still answers its callers, but no longer fills the cache.
  const isWanted = () => loads.get(key) === loading;
  const loading: Promise<T> = load()
    .then((value) => {
      sameSession();
      if (isWanted()) putCached(key, value, ttlMs);
      return value;
    })
    .finally(() => {
      if (isWanted()) loads.delete(key);
    });
  loads.set(key, loading);
  return loading;
}

export function peekCached<T>(key: string): T | undefined {
  maybeInvalidateOnDayChange();
  return freshEntry(key)?.value as T | undefined;
}

export function putCached(key: string, value: unknown, ttlMs: number): void {
  values.set(key, { value, expiresAt: Date.now() + ttlMs });
  loads.delete(key);
}

/** Drops everything whose key begins with the prefix; without one, everything. Says whether there was any. */
export function invalidateCache(prefix = ""): boolean {
  let isDropped = false;
  for (const entries of [values, loads]) {
    for (const key of [...entries.keys()]) {
      if (key.startsWith(prefix)) isDropped = entries.delete(key);
    }
  }
  return isDropped;
}

function freshEntry(key: string) {
  const entry = values.get(key);
  if (!entry || entry.expiresAt > Date.now()) return entry;
  values.delete(key);
  return undefined;
}

onGenerationChange(() => invalidateCache());

/** An answer kept on the device, with which the next start can paint at once. */
interface PersistedCopy {
  /** The end of the token it was loaded with. */
  tokenTail: string;
  owner?: string;
  savedAt: number;
  dayKey: string;
  value: unknown;
}

function currentOwner(): string | undefined {
  const session = currentSession();
  return session ? `${session.provider}:${session.accountId}` : undefined;
}

/** Where the day's copies of answers lie. A new one is added here, so that it goes with the others. */
const COPY_KEYS = [
  "sanvel.bootstrap.v2",
  "sanvel.homeLayout.v1",
  "sanvel.courses.v1",
  "sanvel.knowledge.v1",
  "sanvel.visitStreak.v1",
] as const;
type CopyKey = (typeof COPY_KEYS)[number];

export function dropPersistedCopies(): void {
  for (const key of COPY_KEYS) writeStoredText(key, null);
}

export function persistResponseCopy(key: CopyKey, tokenTail: string, value: unknown): void {
  const copy: PersistedCopy = {
    tokenTail,
    owner: currentOwner(),
    savedAt: Date.now(),
    dayKey: moscowDayKey(),
    value,
  };
  writeStoredJson(key, copy);
}

function readEnvelope(stored: unknown): Partial<Record<keyof PersistedCopy, unknown>> | null {
  return stored instanceof Object && "tokenTail" in stored && "savedAt" in stored ? stored : null;
}

/**
 * Null unless the copy is today's and belongs to whoever is signed in. One that `read` makes nothing
 * of, or throws at, is dropped.
 */
export function readPersistedCopy<Value>(
  key: CopyKey,
  tokenTail: string,
  read: (stored: unknown) => Value | null | undefined,
  maxAgeMs = DAY_MS,
): Value | null {
  const copy = readStoredJson(key, (stored) => {
    const envelope = readEnvelope(stored);
    const value = envelope && read(envelope.value);
    return value == null ? null : { ...envelope, value };
  });
  if (typeof copy?.savedAt !== "number" || Date.now() - copy.savedAt > maxAgeMs) return null;
  const owner = currentOwner();
  if (owner && copy.owner !== owner) return null;
  if (copy.tokenTail !== tokenTail) return null;
  if (copy.dayKey && copy.dayKey !== moscowDayKey()) return null;
  return copy.value;
}

let seenDay = moscowDayKey();

/** True when the app day has changed since the last call: what was loaded before is yesterday's. */
export function maybeInvalidateOnDayChange(): boolean {
  const today = moscowDayKey();
  if (today === seenDay) return false;
  seenDay = today;
  invalidateCache();
  writeStoredText("sanvel.bootstrap.v2", null);
  return true;
}

const PRACTICE_SAVED_EVENT = "sanvel:practice-saved";

/** What every practice changes. */
const PRACTICE_AREAS = ["me:gamification:", "me:stats:", "me:year:", "progress:", "quotas:"];

/** For trainers, after a round or a warm-up was saved, and again when its analysis is there. */
export function notifyPracticeSaved(): void {
  for (const area of PRACTICE_AREAS) invalidateCache(area);
  globalThis.window?.dispatchEvent(new Event(PRACTICE_SAVED_EVENT));
}

export function onPracticeSaved(listener: () => void): () => void {
  const page = globalThis.window;
  page?.addEventListener(PRACTICE_SAVED_EVENT, listener);
  return () => page?.removeEventListener(PRACTICE_SAVED_EVENT, listener);
}
