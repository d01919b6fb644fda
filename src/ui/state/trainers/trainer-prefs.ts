/*
 * Keeps the practice preferences under one storage key and turns whatever is found there into a
 * complete set. Reading hands `normalizeTrainerPrefs` to the storage reader, and writing applies
 * it before the value is stored. An update reads, merges, normalizes and writes, so limits and
 * defaults need to be kept in one place only.
 */
import { asRecord, stringValue } from "../../../api/readers";
import { readStoredJson, writeStoredJson } from "../../../core/storage";
import { clamp } from "../../../core/util/clamp";

/** How the person likes to practise. The device keeps it, and the trainers share it. */
export interface TrainerPrefs {
  /** A speech off the cuff, or one that is prepared in parts. */
  mode: "cuff" | "research";
  /** Where the topics come from. */
  categoryId: string;
  prepEnabled: boolean;
  prepSeconds: number;
  speakSeconds: number;
  researchSeconds: number;
  soundEnabled: boolean;
}

export const TRAINER_PREFS_DEFAULTS: Readonly<TrainerPrefs> = {
  mode: "cuff",
  categoryId: "general",
  prepEnabled: false,
  prepSeconds: 30,
  speakSeconds: 60,
  researchSeconds: 600,
  soundEnabled: true,
};

const KEY = "sanvel.trainer.prefs";

/** Earlier versions had other topics. */
const SUCCESSORS: Partial<Record<string, string>> = {
  public: "personality",
  personal: "personality",
  city: "subjects",
  society: "history",
  ai: "tech",
};

export function normalizeTrainerPrefs(value: unknown): TrainerPrefs {
  const stored = asRecord(value);
  const defaults = TRAINER_PREFS_DEFAULTS;
  const mode = stored.mode === "research" ? "research" : "cuff";
  const category = stringValue(stored.categoryId)?.trim();
  // Stands in only when the stored category is missing or blank. A known old name is translated
  // after trimming, so " society " becomes "history"; an unfamiliar name passes unchanged.
  const anyCategory = mode === "research" ? "cognition" : defaults.categoryId;

  return {
    mode,
    categoryId: category ? (SUCCESSORS[category] ?? category) : anyCategory,
    prepEnabled: booleanOr(defaults.prepEnabled, stored.prepEnabled),
    prepSeconds: secondsOr(defaults.prepSeconds, stored.prepSeconds, 15, 300),
    speakSeconds: secondsOr(defaults.speakSeconds, stored.speakSeconds, 60, 600),
    researchSeconds: secondsOr(defaults.researchSeconds, stored.researchSeconds, 60, 3600),
    soundEnabled: booleanOr(defaults.soundEnabled, stored.soundEnabled),
  };
}

export const readTrainerPrefs = (): TrainerPrefs => readStoredJson(KEY, normalizeTrainerPrefs);

export const writeTrainerPrefs = (prefs: TrainerPrefs): void =>
  void writeStoredJson(KEY, normalizeTrainerPrefs(prefs));

/**
 * Returns what was stored, not what was asked for: a change to `prepSeconds: 5` comes back as 15.
 * A field given as undefined overrides the stored one in the merge and so falls back to its
 * default.
 */
export function updateTrainerPrefs(change: Partial<TrainerPrefs>): TrainerPrefs {
  const prefs = normalizeTrainerPrefs({ ...readTrainerPrefs(), ...change });
  writeTrainerPrefs(prefs);
  return prefs;
}

const booleanOr = (fallback: boolean, value: unknown) =>
  typeof value === "boolean" ? value : fallback;

/**
 * `Number.isFinite` converts nothing, so the text "90", NaN and Infinity all take the fallback.
 * Real numbers are kept within the limits: 1000 with a most of 600 gives 600.
 */
const secondsOr = (fallback: number, value: unknown, least: number, most: number) =>
  clamp(Number.isFinite(value) ? (value as number) : fallback, least, most);
