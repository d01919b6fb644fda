import { asRecord, oneOf, withoutAbsent } from "../../api/readers";
import { DAY_MS } from "../../core/app-day";
import { localStorageOrNull, readStoredJson, writeStoredJson } from "../../core/storage";
import { subjectKey } from "../../core/token-subject";
import { shortText } from "../../ui/state/trainers/last-practice";

/** A second attempt that somebody was invited to and has not made yet; home offers it for a day. */
export interface PendingSecondAttempt {
  trainer: PendingSecondTrainer;
  topic: string | null;
  /** Its analysis costs none of the day's. */
  freeAnalysis: boolean;
  /** Milliseconds since 1970. */
  savedAt: number;
  firstSessionId?: string;
  topicId?: string;
  source?: "first_minute";
  /** What the impromptu trainer needs to compare. */
  first?: { scores: object };
}

const TRAINERS = ["trainer", "diagnosis", "situation"] as const;
export type PendingSecondTrainer = (typeof TRAINERS)[number];

const KEY = "sanvel.home.pendingSecondAttempt.v1";
const VALID_MS = DAY_MS;
/** Clocks of phones are set right now and then. */
const CLOCK_SLACK_MS = 60_000;

export function readPendingSecondAttempt(
  accessToken: string | null | undefined,
  now = Date.now(),
  storage = localStorageOrNull(),
): PendingSecondAttempt | null {
  const stored = readStoredJson(subjectKey(KEY, accessToken), asRecord, storage);
  const trainer = oneOf(stored.trainer, TRAINERS);
  if (!trainer || typeof stored.savedAt !== "number") return null;
  const ageMs = now - stored.savedAt;
  if (!(ageMs >= -CLOCK_SLACK_MS && ageMs <= VALID_MS)) return null;

  return withoutAbsent({
    trainer,
    topic: shortText(stored.topic),
    freeAnalysis: stored.freeAnalysis === true,
    savedAt: stored.savedAt,
    firstSessionId: idOf(stored.firstSessionId),
    topicId: idOf(stored.topicId),
    source: oneOf(stored.source, ["first_minute"]),
    first: digestOf(stored.first),
  });
}

const idOf = (value: unknown) =>
  typeof value === "string" && value.length >= 1 && value.length <= 80 ? value : undefined;

function digestOf(value: unknown): { scores: object } | undefined {
  const { scores } = asRecord(value);
  const isDigest = !Array.isArray(value) && typeof scores === "object" && scores !== null;
  return isDigest ? (value as { scores: object }) : undefined;
}

export function writePendingSecondAttempt(
  accessToken: string | null | undefined,
  record: PendingSecondAttempt | null,
  storage = localStorageOrNull(),
): void {
  writeStoredJson(subjectKey(KEY, accessToken), record, storage);
}

/** Once the attempt is made. It may be another one that waits: then it stays. */
export function clearPendingSecondAttempt(
  accessToken: string | null | undefined,
  made: { firstSessionId?: string; trainer?: PendingSecondTrainer } = {},
  now = Date.now(),
  storage = localStorageOrNull(),
): void {
  const pending = readPendingSecondAttempt(accessToken, now, storage);
  const isOther =
    pending &&
    ((made.firstSessionId && made.firstSessionId !== pending.firstSessionId) ||
      (made.trainer && made.trainer !== pending.trainer));
  if (!isOther) writePendingSecondAttempt(accessToken, null, storage);
}
