import { lowerCaseInPlace } from "./lower-case";

/** One word or number of a text. Offsets count UTF-16 units; the end is exclusive. */
export interface SpeechToken {
  norm: string;
  start: number;
  end: number;
  number: boolean;
  /** The letter of a sound that is nothing but this letter: "э", "м-м". */
  run?: string;
}

const PLAIN_TOKEN = /[a-zа-я]+(?:-[a-zа-я]+)*|\d+(?:[.,]\d+)*/g;
const NOT_PLAIN = /[^\s!-~а-я«»\u2012-\u206F₽№]/;
// Some transcripts write sounds and words with stress marks, soft hyphens and three kinds of hyphen. Only
// they ask for all letters of the world: to prepare those takes a browser longer than to read a speech.
const ANY_TOKEN =
  /[\p{L}\p{M}][\p{L}\p{M}\u00AD]*(?:[-\u2010\u2011][\p{L}\p{M}][\p{L}\p{M}\u00AD]*)*|\d+(?:[.,]\d+)*/gu;
const NUMBER = /^\d/;
const PLAIN_WORD = /^[а-я-]+$/;
const ONE_LETTER_SOUND = /^([эма])\1*(?:-\1+)*$/;

/** Tells the numbers among normalised words. */
export const isNumber = (norm: string) => NUMBER.test(norm);

function normalizeWord(text: string): string {
  if (PLAIN_WORD.test(text)) return text;
  return text
    .normalize("NFC")
    .toLowerCase()
    .replaceAll("ё", "е")
    .replace(/[\p{M}\u00AD]/gu, "")
    .replace(/[\u2010\u2011]/g, "-");
}

export function tokenizeSpeech(text: string): SpeechToken[] {
  const tokens: SpeechToken[] = [];
  // What most words need is done for all at once.
  const lower = lowerCaseInPlace(text).replaceAll("ё", "е");
  const isPlain = !NOT_PLAIN.test(lower);
  let end = 0;
  // `matchAll` would know the places, and make an object for each of thousands of words.
  lower.match(isPlain ? PLAIN_TOKEN : ANY_TOKEN)?.forEach((written) => {
    const start = lower.indexOf(written, end);
    end = start + written.length;
    const norm = isPlain ? written : normalizeWord(written);
    const run = ONE_LETTER_SOUND.exec(norm)?.[1];

    // "Э—э" is one sound, though a dash is no hyphen.
    const before = run && tokens.at(-1);
    if (before && before.run === run && /^[–—]$/.test(text.slice(before.end, start))) {
      before.norm += `-${norm}`;
      before.end = end;
    } else {
      tokens.push({ norm, start, end, number: isNumber(norm), run });
    }
  });
  return tokens;
}
