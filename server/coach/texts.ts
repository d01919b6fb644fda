import type { CoachAnalysis } from "../../src/api/schemas/coach-analysis";
import type { CriterionKey } from "../../src/api/schemas/criteria";
import type coachTexts from "../content/coach.json";

/** What the coach says; see content/coach.json. */
export type CoachTexts = typeof coachTexts;

export type Scores = Record<CriterionKey, number>;

/** A transcript for a recording that nobody listens to, and what the coach makes of it. */
export interface PreparedTake {
  speaker: string;
  attempt: number;
  score: number;
  /** The speaker's words per minute. */
  pace: number;
  /** Missing where the answer depends on the version that was suggested: see `byVariant`. */
  transcript?: string;
  byVariant?: Record<string, string>;
  /** For the synonyms minute: the share of the words that come to mind, and what is said between them. */
  share?: number;
  between?: string[];
  analysis: CoachAnalysis;
}

/** Spelled out: with \p{L} at every entry, a list takes tenths of a second to compile. */
const LETTER = "[а-яёa-z\\d]";
const patterns = new WeakMap<readonly string[], RegExp>();

function patternOf(entries: readonly string[]): RegExp {
  const each = entries.map((entry) => {
    const words = entry.match(/[\p{L}\p{N}]+/gu) ?? [];
    const ending = entry.endsWith(" ") ? `(?!${LETTER})` : `${LETTER}*`;
    return words.join("[\\s,‑-]+").replaceAll("е", "[её]") + ending;
  });
  return new RegExp(`(?<!${LETTER})(?:${each.join("|") || "(?!)"})`, "gi");
}

/** The words that begin with an entry of a list, as written. An entry that ends with a space is a whole word. */
export function findWords(text: string, entries: readonly string[]): string[] {
  const pattern = patterns.get(entries) ?? patternOf(entries);
  patterns.set(entries, pattern);
  return text.match(pattern) ?? [];
}

export const countHits = (text: string, entries: readonly string[]) =>
  findWords(text, entries).length;

/** Puts values in place of "{name}" in every text of a record. */
export const fillTexts = <T>(record: T, values: Record<string, string>): T =>
  JSON.parse(JSON.stringify(record), (_, value) =>
    typeof value === "string"
      ? value.replace(/\{(\w+)\}/g, (gap, name: string) => values[name] ?? gap)
      : value,
  );
