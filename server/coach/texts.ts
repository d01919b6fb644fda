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
  /** Of the synonyms minute: the share of the words that come to mind, and what is said between them. */
  share?: number;
  between?: string[];
  analysis: CoachAnalysis;
}

/** A text, or one that only suits answers with certain words. */
export type Line = string | { text: string; for?: string[]; unless?: string[] };

/** Lower case, "е" for "ё", one space for everything that is neither letter nor digit. */
const plainWords = (text: string) =>
  ` ${text
    .toLowerCase()
    .replaceAll("ё", "е")
    .replace(/[^\p{L}\p{N}]+/gu, " ")
    .trim()} `;

/** How often words begin with an entry of a list. An entry that ends with a space is a whole word. */
export function countHits(text: string, entries: readonly string[]): number {
  const words = plainWords(text);
  let hits = 0;
  for (const entry of entries) {
    let at = words.indexOf(` ${entry}`);
    while (at >= 0) {
      hits += 1;
      at = words.indexOf(` ${entry}`, at + 1);
    }
  }
  return hits;
}

/** A line that suits the text: one made for its words first, else one of the general ones. */
export function pickLine(lines: readonly Line[], text: string, seed: number): string | undefined {
  const fitting = lines.filter((line) => {
    if (typeof line === "string") return true;
    const isMeant = !line.for || countHits(text, line.for) > 0;
    return isMeant && !(line.unless && countHits(text, line.unless) > 0);
  });
  const special = fitting.filter((line) => typeof line !== "string" && line.for);
  const choice = special.length > 0 ? special : fitting;
  const line = choice[seed % Math.max(1, choice.length)];
  return typeof line === "object" ? line.text : line;
}

/** Puts values in place of "{name}" in every text of a record. */
export const fillTexts = <T>(record: T, values: Record<string, string>): T =>
  JSON.parse(JSON.stringify(record), (_, value) =>
    typeof value === "string"
      ? value.replace(/\{(\w+)\}/g, (gap, name: string) => values[name] ?? gap)
      : value,
  );
