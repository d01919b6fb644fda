import { asRecord, oneOf, withoutAbsent } from "../../../api/readers";
import { BASE_TRAINER_KEYS, type BaseTrainerKey } from "../../../api/trainers/start-now";
import { DAY_MS } from "../../../core/app-day";
import { localStorageOrNull, readStoredJson, writeStoredJson } from "../../../core/storage";
import { subjectKey } from "../../../core/token-subject";

/** Home offers to repeat what was practised last; each account has its own. */
export interface LastPractice {
  trainer: LastPracticeTrainer;
  topicId: string | null;
  topicTitle: string | null;
  scenarioId: string | null;
  /** Milliseconds since 1970. */
  savedAt: number;
}

export type LastPracticeTrainer = BaseTrainerKey;

const KEY = "sanvel.home.lastPractice.v1";
const VALID_MS = 30 * DAY_MS;
/** Clocks of phones are set right now and then. */
const CLOCK_SLACK_MS = 60_000;
const MAX_TEXT_LENGTH = 120;

const isLastPracticeTrainer = (value: unknown): value is LastPracticeTrainer =>
  oneOf(value, BASE_TRAINER_KEYS) !== undefined;

/** Null for a record that is none, or too old to remember. */
export function normalizeLastPractice(value: unknown, now = Date.now()): LastPractice | null {
  const { trainer, savedAt, ...texts } = asRecord(value);
  if (!isLastPracticeTrainer(trainer) || typeof savedAt !== "number") return null;
  const ageMs = now - savedAt;
  if (!(ageMs >= -CLOCK_SLACK_MS && ageMs <= VALID_MS)) return null;
  return {
    trainer,
    topicId: shortText(texts.topicId),
    topicTitle: shortText(texts.topicTitle),
    scenarioId: shortText(texts.scenarioId),
    savedAt,
  };
}

/** Titles came in their quotation marks; whoever shows them sets marks of their own. */
export function shortText(value: unknown): string | null {
  const text = typeof value === "string" ? value.replace(/[«»]/g, "").trim() : "";
  return text.slice(0, MAX_TEXT_LENGTH) || null;
}

export const readLastPractice = (
  token: string | null | undefined,
  now = Date.now(),
  storage = localStorageOrNull(),
): LastPractice | null =>
  readStoredJson(subjectKey(KEY, token), (stored) => normalizeLastPractice(stored, now), storage);

type Change = Pick<LastPractice, "trainer"> & Partial<Omit<LastPractice, "savedAt">>;

/** Opening a trainer names only the trainer: what was chosen in it before stays. */
export function saveLastPractice(
  token: string | null | undefined,
  change: Change,
  now = Date.now(),
  storage = localStorageOrNull(),
): LastPractice {
  const last = readLastPractice(token, now, storage);
  const nothing = { topicId: null, topicTitle: null, scenarioId: null };
  const practice: LastPractice = {
    ...(last?.trainer === change.trainer ? last : nothing),
    ...withoutAbsent(change),
    savedAt: now,
  };
  writeStoredJson(subjectKey(KEY, token), practice, storage);
  return practice;
}
