import { isNumber } from "../../core/speech-tokens";
import { EMPHASIS_WORDS, PHRASE_REPEAT_STOP_WORDS, STUTTER_WORDS } from "./lexicon";
import { singly, type TokenSpan, type TokenView } from "./token-view";

const HYPHEN = /-/;

/** "я, я, я" and "я-я" */
export function wordRepeatMarks(view: TokenView): TokenSpan[] {
  const repeats: TokenSpan[] = [];
  view.words.forEach((places, word) => {
    if (isStuttered(word)) repeats.push(...singly(places));
    else if (places.length > 1 && !isNumber(word) && !EMPHASIS_WORDS.has(word)) {
      repeats.push(...inRow(view, places));
    }
  });
  return repeats.filter(({ first }) => !view.hesitations.has(first) && !view.profane.has(first));
}

function isStuttered(word: string): boolean {
  if (!HYPHEN.test(word)) return false;
  const [part = "", ...others] = word.split("-");
  return STUTTER_WORDS.has(part) && others.every((other) => other === part);
}

/** Where places follow each other with nothing but a comma between. */
function inRow(view: TokenView, places: readonly number[]): TokenSpan[] {
  const rows: TokenSpan[] = [];
  let before = -2;
  for (const index of places) {
    if (index === before + 1 && view.adjacent(index, true)) {
      const row = rows.at(-1);
      if (row?.last === before) row.last = index;
      else rows.push({ first: before, last: index });
    }
    before = index;
  }
  return rows;
}

/** From the second time on, when two or three words come together three times or more. */
export function phraseRepeatMarks(view: TokenView): TokenSpan[] {
  const stems = frequentStems(view);

  /** Different words in a row, by their stems. */
  function phraseAt(first: number, length: number): string | null {
    let phrase = "";
    for (let index = first; index < first + length; index += 1) {
      const stem = stems[index];
      const goesOn = index === first || view.adjacent(index);
      if (!stem || !goesOn || stems.indexOf(stem, first) < index) return null;
      phrase += `${stem} `;
    }
    return phrase;
  }

  return [3, 2].flatMap((length) => {
    const found = new Map<string, TokenSpan[]>();
    for (let first = 0; first < stems.length; first += 1) {
      const phrase = phraseAt(first, length);
      if (!phrase) continue;
      const spans = found.get(phrase) ?? [];
      spans.push({ first, last: first + length - 1 });
      found.set(phrase, spans);
    }
    return [...found.values()].flatMap((spans) => (spans.length >= 3 ? spans.slice(1) : []));
  });
}

/** The stem of each word, or null where it comes less than three times: so do its phrases. */
function frequentStems(view: TokenView): (string | null)[] {
  const counts = new Map<string, number>();
  view.words.forEach((places, word) => {
    const stem = stemOf(word);
    if (stem) counts.set(stem, (counts.get(stem) ?? 0) + places.length);
  });

  const stems = Array<string | null>(view.tokens.length).fill(null);
  view.words.forEach((places, word) => {
    const stem = stemOf(word);
    if (!stem || (counts.get(stem) ?? 0) < 3) return;
    for (const index of places) {
      if (!view.hesitations.has(index) && !view.profane.has(index)) stems[index] = stem;
    }
  });
  return stems;
}

/** Five letters stand for all forms of a word; null for one too common to count. */
function stemOf(word: string): string | null {
  const letters = HYPHEN.test(word) ? word.replaceAll("-", "") : word;
  const isCommon = letters.length < 3 || isNumber(word) || PHRASE_REPEAT_STOP_WORDS.has(word);
  return isCommon ? null : letters.slice(0, 5);
}
