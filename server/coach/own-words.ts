import { detectSpeechMarks } from "../../src/voice/marks/detect";
import { countTranscriptWords } from "../../src/voice/marks/resolve";
import { type CoachTexts, countHits } from "./texts";

/* What an answer itself offers to whoever speaks about it: its sentences, quotes and fillers. */

/** Each once, however often it was written. The point in "4.5" or "т. е." ends none. */
export const sentencesOf = (text: string) => [
  ...new Set(
    text
      .split(/\n|(?<=[!?][»“"]?)\s+|(?<!(?:^|[\s.])[тгедп])[.…]+(?=\s|$|\p{Lu})/u)
      .map((part) => part.trim())
      .filter((part) => /\p{L}/u.test(part)),
  ),
];

const QUOTE_CHARS = 90;
/** The app takes no longer quote. */
const LONGEST_QUOTE_CHARS = 240;

/** As many whole words as fit. */
export const firstWords = (text: string, max: number) =>
  text.length > max ? text.slice(0, Math.max(0, text.lastIndexOf(" ", max)) || max) : text;

const BEFORE_CONJUNCTION = /(?=\s(?:и|а|но|потому что|так как|поэтому|когда|если|чтобы)\s)/i;
const LAST_PHRASE = /\s(?:в|на|с|до|по|за|к|у|о|из|от)(?:\s\S+){0,4}$/i;

/**
 * The part of a sentence that has the word, short enough to be read at a glance. It ends where a
 * clause ends, or else before a preposition, so that no number loses its noun.
 */
export function quoteOf(sentence: string, word = ""): string {
  if (sentence.length <= QUOTE_CHARS) return sentence;
  const clauses = sentence
    .split(/(?<=[,;:])(?=\s)/)
    .flatMap((clause) => (clause.length > QUOTE_CHARS ? clause.split(BEFORE_CONJUNCTION) : clause));
  const found = clauses.findIndex((clause) => word && countHits(clause, [`${word} `]) > 0);
  let [quote = "", ...rest] = clauses.slice(Math.max(0, found));
  for (const next of rest) {
    const isStub = countTranscriptWords(quote) < 4;
    if (quote.length + next.length > QUOTE_CHARS && !isStub) break;
    quote += next;
  }
  if (quote.length > LONGEST_QUOTE_CHARS) {
    quote = firstWords(quote, LONGEST_QUOTE_CHARS).replace(LAST_PHRASE, "");
  }
  return quote.trim().replace(/[\s,;:—]+$/, "");
}

const DISTURBING = ["filler", "hesitation", "hedge"];

/** The words that the answer could do without, as they are written. */
export const fillersOf = (text: string) =>
  detectSpeechMarks(text)
    .filter(({ kind }) => DISTURBING.includes(kind))
    .map(({ start, end }) => text.slice(start, end));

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
  { wish, opinion, reason, example, number, date }: CoachTexts["patterns"]["words"],
): string[] {
  const worth = (sentence: string) => {
    const length = Math.min(4, countTranscriptWords(sentence) / 3);
    const opening = sentence.split(" ").slice(0, 2).join(" ");
    const leans = 3 * countHits(opening, LEANS_ON_ANOTHER);
    const holds = [wish, opinion, reason, example, number, date].map((words) =>
      countHits(sentence, words),
    );
    return holds.reduce((sum, one) => sum + one, length - leans);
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
