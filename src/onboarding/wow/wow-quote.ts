import { cutShort, wordsOf } from "../first-take/result-lines";

const MIN_WORDS = 6;
const MAX_WORDS = 12;
/** The quote is looked for near the beginning, where people say who they are. */
const SEARCHED_WORDS = 30;

const ENDS_SENTENCE = /[.!?…]$/;

/** No quote ends on one of these. */
const FUNCTION_WORDS = new Set(
  wordsOf(`и а но или либо да что чтобы как когда если потому который которая которые в во на с со
    к ко по о об от до из у за для при про без над под же ну то это`),
);

const plain = (word: string) => word.toLowerCase().replace(/[^\p{L}\d-]/gu, "");

/** A few of the speaker's own words: from the sentence that the tip quotes, or else the first. */
export function wowQuote(transcript: string, tip: string | null): string | null {
  const words = wordsOf(transcript);
  const rest = words.slice(startOfQuoted(words, tip));
  const window = rest.slice(0, MAX_WORDS);

  const end = window.findLastIndex((word) => ENDS_SENTENCE.test(word)) + 1;
  if (rest.length <= MAX_WORDS) return rest.join(" ") || null;
  if (end >= MIN_WORDS) return window.slice(0, end).join(" ");

  const last = window.findLastIndex((word) => !FUNCTION_WORDS.has(plain(word)));
  return last < 0 ? null : cutShort(window.slice(0, last + 1));
}

function startOfQuoted(words: readonly string[], tip: string | null): number {
  const quoted = wordsOf(tip?.match(/«([^»]+)»/)?.[1] ?? "").map(plain);
  if (quoted.length === 0) return 0;
  const found = words
    .slice(0, SEARCHED_WORDS)
    .findIndex((_, at) => quoted.every((word, index) => plain(words[at + index] ?? "") === word));
  const before = words.slice(0, Math.max(0, found));
  const start = before.findLastIndex((word) => ENDS_SENTENCE.test(word)) + 1;
  return found - start + quoted.length <= MAX_WORDS ? start : Math.max(0, found);
}
