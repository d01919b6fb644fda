import { detectSpeechMarks } from "../../src/voice/marks/detect";
import { countTranscriptWords } from "../../src/voice/marks/resolve";
import { countHits } from "./texts";

/* What an answer itself offers to whoever speaks about it: its sentences, quotes and fillers. */

export const sentencesOf = (text: string) =>
  (text.match(/[^.!?…\n]+[!?]*/g) ?? [])
    .map((part) => part.trim())
    .filter((part) => /\p{L}/u.test(part));

const QUOTE_CHARS = 90;

/** As many whole words as fit. */
export const firstWords = (text: string, max: number) =>
  text.length > max ? text.slice(0, Math.max(0, text.lastIndexOf(" ", max)) || max) : text;

/** The part of a sentence that has one of the words, short enough to be read at a glance. */
export function quoteOf(sentence: string, words: readonly string[] = []): string {
  if (sentence.length <= QUOTE_CHARS) return sentence;
  const clauses = sentence.split(/(?<=[,;:—])(?=\s)/);
  const found = clauses.findIndex((clause) => countHits(clause, words) > 0);
  let [quote = "", ...rest] = clauses.slice(Math.max(0, found));
  for (const next of rest) {
    if (quote.length + next.length > QUOTE_CHARS) break;
    quote += next;
  }
  // Who writes without commas has clauses without an end.
  return firstWords(quote.trim(), QUOTE_CHARS).replace(/[\s,;:—]+$/, "");
}

const DISTURBING = ["filler", "hesitation", "hedge"];

/** The word that the answer could do without most often. */
export function mostFrequentFiller(text: string): { word: string; count: number } {
  const counts = new Map<string, number>();
  for (const { kind, start, end } of detectSpeechMarks(text)) {
    if (!DISTURBING.includes(kind)) continue;
    const word = text.slice(start, end).toLowerCase();
    counts.set(word, (counts.get(word) ?? 0) + 1);
  }
  const [word = "", count = 0] = [...counts].sort((a, b) => b[1] - a[1])[0] ?? [];
  return { word, count };
}

/** Words that a comma stands before, whatever was said in between. */
const OPENS_CLAUSE =
  /^\s*(что|чтобы|как|когда|если|где|кто|который|которая|которые|потому|а|но)(?!\p{L})/iu;

/** The sentence as it sounds without its fillers and softeners, with an end of its own. */
export function polish(sentence: string): string {
  let clean = sentence;
  for (const { kind, start, end } of detectSpeechMarks(sentence).reverse()) {
    if (!DISTURBING.includes(kind)) continue;
    const before = clean.slice(0, start);
    const after = clean.slice(end);
    const rest = after.replace(/^\s*,/, "");
    // "Я, ну, повар" loses both commas, "знаю, ну, что" only one.
    const isSetOff = rest !== after && !OPENS_CLAUSE.test(rest);
    clean = (isSetOff ? before.replace(/,\s*$/, " ") : before) + rest;
  }
  clean = clean.replace(/\s+/g, " ").replace(/^[\s,]+|[\s,]+$/g, "");
  return clean && clean.charAt(0).toUpperCase() + clean.slice(1) + (/[!?]$/.test(clean) ? "" : ".");
}

const LEANS_ON_ANOTHER = ["поэтому", "например", "и ", "а ", "но ", "вот ", "так что", "если нет"];

/** Polished, with the most to hold on to first. */
export function bestSentences(
  sentences: readonly string[],
  signals: readonly { up: readonly string[]; down: readonly string[] }[],
): string[] {
  const worth = (sentence: string) => {
    const length = Math.min(4, countTranscriptWords(sentence) / 3);
    const opening = sentence.split(" ").slice(0, 2).join(" ");
    const leans = 3 * countHits(opening, LEANS_ON_ANOTHER);
    const words = signals.map(
      ({ up, down }) => countHits(sentence, up) - countHits(sentence, down),
    );
    return words.reduce((sum, one) => sum + one, length + (/\d/.test(sentence) ? 1 : 0) - leans);
  };
  return sentences.map(polish).sort((a, b) => worth(b) - worth(a));
}

/** Phrases that the app marks in an answer that has no marks of its own. */
export function highlightsOf(text: string) {
  const phrases = new Map<string, "filler" | "confident">();
  for (const { kind, start, end } of detectSpeechMarks(text)) {
    const phrase = text.slice(start, end).trim();
    if (phrase.length > 80) continue;
    if (kind === "filler" || kind === "hesitation") phrases.set(phrase.toLowerCase(), "filler");
    else if (kind === "strong") phrases.set(phrase, "confident");
  }
  return [...phrases].slice(0, 24).map(([phrase, kind]) => ({ kind, phrase }));
}
