/*
 * Finds phrases in a text without regard to case and cuts the text into lit and plain pieces. One
 * generator yields the places of a phrase, and its callers decide whether a place inside a longer
 * word will do. `highlightSegments` relies on ranges that are sorted and apart, as
 * `highlightRanges` gives them.
 */
import type { ModelHighlight } from "../../api/schemas/coach-analysis";
import { lowerCaseInPlace } from "../../core/lower-case";
import { claimCharacters, type TextRange } from "./ranges";

/* Phrases that the model names, found in the transcript. */

export interface HighlightRange extends TextRange {
  kind: ModelHighlight["kind"];
}

const hasWordChar = (character: string) => /[\da-zа-яё]/i.test(character);

/**
 * At either edge of the text `charAt` gives an empty string, which counts as a border.
 */
const standsAlone = (text: string, { start, end }: TextRange) =>
  !hasWordChar(text.charAt(start - 1)) && !hasWordChar(text.charAt(end));

/** Short phrases count as whole words only: "ну" is not in "нужно". */
export function findPhraseRange(text: string, phrase: string, from: number): TextRange | null {
  // From four characters on, a place inside a word will do, so "нужно" is found in "ненужного".
  const mayBePart = phrase.trim().length > 3;
  for (const range of occurrences(text, phrase, from)) {
    if (mayBePart || standsAlone(text, range)) return range;
  }
  return null;
}

/** Every place where the phrase stands as whole words. */
export function findWholePhraseRanges(text: string, phrase: string): TextRange[] {
  const found: TextRange[] = [];
  for (const range of occurrences(text, phrase, 0)) {
    const isFree = range.start >= (found.at(-1)?.end ?? 0);
    if (isFree && standsAlone(text, range)) found.push(range);
  }
  return found;
}

function* occurrences(text: string, phrase: string, from: number): Generator<TextRange> {
  // Offsets found in the lowered copy are used on the text itself, so lowering must not change its
  // length.
  const lower = lowerCaseInPlace(text);
  const sought = lowerCaseInPlace(phrase.trim());
  // An empty phrase would match at the end of the text again and again, and the loop would not
  // stop.
  if (sought === "") return;
  let start = lower.indexOf(sought, from);
  while (start >= 0) {
    yield { start, end: start + sought.length };
    // A step of one also finds places that overlap a refused one: in "ода да да", "да да" is part
    // of a word at 1 but whole at 4.
    start = lower.indexOf(sought, start + 1);
  }
}

const fillerHighlightsFromList = (text: string, words: readonly string[]): ModelHighlight[] =>
  words
    .map((word) => word.trim())
    .filter((word) => word !== "" && text.toLowerCase().includes(word.toLowerCase()))
    .map((phrase) => ({ kind: "filler", phrase }));

/** The first place of each phrase; without phrases, of those words that the text has. */
export function highlightRanges(
  text: string,
  highlights: readonly ModelHighlight[],
  fallbackWords: readonly string[],
): HighlightRange[] {
  const claim = claimCharacters(text.length);
  return (highlights.length > 0 ? highlights : fillerHighlightsFromList(text, fallbackWords))
    .flatMap(({ kind, phrase }) => {
      // Just the first place is tried; if it is taken, the phrase is not looked for further on.
      const range = findPhraseRange(text, phrase, 0);
      return range && claim(range) ? [{ ...range, kind }] : [];
    })
    .sort((a, b) => a.start - b.start);
}

/** The text in pieces; those without a kind are plain. */
export function highlightSegments(text: string, ranges: readonly HighlightRange[]) {
  const segments: { text: string; kind: HighlightRange["kind"] | null }[] = [];
  let end = 0;
  for (const range of ranges) {
    segments.push({ text: text.slice(end, range.start), kind: null });
    segments.push({ text: text.slice(range.start, range.end), kind: range.kind });
    end = range.end;
  }
  segments.push({ text: text.slice(end), kind: null });
  // Ranges that touch, or lie at an edge of the text, leave empty plain pieces, which go here.
  return segments.filter((segment) => segment.text !== "");
}
