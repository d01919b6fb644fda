/*
 * Reduces a transcript to a short, tidy opening sentence with its filler words removed. Ranges to
 * remove are gathered from the speech detector, from two word lists and from variant gaps, then
 * overwritten with a mask character of the same length. The text is cleaned up around the masks,
 * cut to a word limit and closed with punctuation. Words that can carry meaning pass an extra
 * check of the punctuation around them.
 */
import { findUnprefixedMatches, variantGapRanges } from "../../../../api/schemas/speech-variants";
import { upperFirst } from "../../../../core/first-letter";
import { detectSpeechMarks } from "../../../../voice/marks/detect";
import { isFillerMark } from "../../../../voice/marks/is-filler";
import { onOneLine } from "../../run/answers";

interface Range {
  start: number;
  end: number;
}

const T10_FILLER_SOUNDS = "ну|эм+|э+(?:-э+)*|мм+|а-а+";
/** These also have a meaning: they go only where they stand apart. */
const T10_FILLER_WORDS = "короче|типа|как бы|в общем(?:-то)?|это самое|так сказать|значит";
const FILLER_WORD_ALONE = new RegExp(`^(?:${T10_FILLER_WORDS})$`, "iu");

/** A private-use character; it stands in for what is taken out. */
const MASK = "\uE000";

export const hasLetterOrDigit = (text: string) => /[\p{L}\p{N}]/u.test(text);

/**
 * The lookahead stops "ну" from matching at the start of "нужно". A plain \b would not do, since
 * JavaScript does not count Cyrillic letters as word characters.
 */
function wholeWords(text: string, words: string): Range[] {
  const pattern = new RegExp(`(?:${words})(?![\\p{L}\\p{N}])`, "iu");
  return findUnprefixedMatches(text, pattern, hasLetterOrDigit).map(({ index, 0: word }) => ({
    start: index,
    end: index + word.length,
  }));
}

/**
 * At the start of a sentence, punctuation or the end of the text after the word is enough, and
 * "короче" and "типа" need not even that. Elsewhere it must be set off on both sides: "Я, короче,
 * инженер" qualifies, "это значит много" does not.
 */
function t10FillerStandsApart(text: string, start: number, end: number): boolean {
  const before = text.slice(0, start).trimEnd();
  const isCleanAfter = /^(?:$|[,.!?;:—–…)])/.test(text.slice(end).trimStart());
  const beginsSentence = /(?:^|[.!?…])$/.test(before);
  if (beginsSentence) return isCleanAfter || /^(?:короче|типа)$/i.test(text.slice(start, end));
  return isCleanAfter && /[,—–(]$/.test(before);
}

/**
 * The ranges may overlap and come in no order. That does no harm, because filling the same
 * positions twice gives the same mask.
 */
function unwantedRanges(text: string): Range[] {
  const standsApart = ({ start, end }: Range) => t10FillerStandsApart(text, start, end);
  const mayBeMeant = ({ start, end }: Range) =>
    FILLER_WORD_ALONE.test(text.slice(start, end).trim());
  const marks = detectSpeechMarks(text)
    .filter(isFillerMark)
    .filter((mark) => !mayBeMeant(mark) || standsApart(mark));
  return [
    ...marks,
    ...wholeWords(text, T10_FILLER_SOUNDS),
    ...wholeWords(text, T10_FILLER_WORDS).filter(standsApart),
    ...variantGapRanges(text),
  ];
}

/** The opening of what was said as a sentence, without its fillers. */
export function t10SaidCore(said: string | null, maxWords: number): string | null {
  const text = onOneLine(said ?? "")
    .replaceAll(MASK, " ")
    .trim();
  // Splitting into UTF-16 units keeps positions equal to the match offsets; splitting by code
  // points would shift them after an emoji.
  const units = text.split("");
  for (const { start, end } of unwantedRanges(text)) units.fill(MASK, start, end);

  // If "Ну" and "короче" are masked in "Ну, я, короче, инженер.", the commas and spaces around
  // them collapse into single spaces, leaving "я инженер.". Pieces without a letter or digit do
  // not count as words.
  const words = units
    .join("")
    .replace(/[, ]*\uE000[\uE000, ]*/g, " ")
    .replace(/ +([,.!?;:])/g, "$1")
    .replace(/^[ ,.;:—-]+/, "")
    .replace(/ +/g, " ")
    .replace(/[.!?…] \p{Ll}/gu, (opening) => opening.toUpperCase())
    .split(" ")
    .filter(hasLetterOrDigit);
  if (words.length === 0) return null;

  const core = words
    .slice(0, Math.max(1, maxWords))
    .join(" ")
    .replace(/[,;:—-]+$/, "");
  return upperFirst(/[.!?…]$/.test(core) ? core : `${core}.`);
}
