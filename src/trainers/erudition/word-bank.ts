import {
  ERUDITION_WORDS,
  MORE_SYNONYM_WORDS,
  type SynonymWordEntry,
} from "../../api/trainers/synonym-words";
import { practiceContentMoreEnabled } from "../../ui/switches/switches";

/* What the synonyms minute draws from. */

const LARGER_BANK = [...ERUDITION_WORDS, ...MORE_SYNONYM_WORDS];

/** It grows while the server offers more to practise with. */
export const eruditionBank = (): readonly SynonymWordEntry[] =>
  practiceContentMoreEnabled() ? LARGER_BANK : ERUDITION_WORDS;

export const lettersOfEntry = ({ byLetter }: SynonymWordEntry): string[] =>
  Object.keys(byLetter).sort((a, b) => a.localeCompare(b, "ru"));

export const eruditionLetters = (): string[] =>
  [...new Set(eruditionBank().flatMap(lettersOfEntry))].sort((a, b) => a.localeCompare(b, "ru"));

export const synonymsFor = (
  entry: SynonymWordEntry | null | undefined,
  letter: string,
): readonly string[] => entry?.byLetter[letter] ?? [];

export const findEruditionWord = (word: string): SynonymWordEntry | null =>
  eruditionBank().find((entry) => entry.word === word) ?? null;

/** Tasks that have synonyms on the letter. */
export const wordsOn = (letter: string) => wordsForLetter(letter).map(({ word }) => word);

const wordsForLetter = (letter: string): SynonymWordEntry[] =>
  eruditionBank().filter((entry) => synonymsFor(entry, letter).length > 0);

/** Gives a whole number from 0 up to the count, without it. */
export type PickIndex = (count: number) => number;

export const pickAtRandom: PickIndex = (count) => Math.floor(Math.random() * count);

/** Another one than the current, where there is another. */
function pickOther<Item>(items: readonly Item[], current: Item | null, pick: PickIndex) {
  const others = items.filter((item) => item !== current);
  const pool = others.length > 0 ? others : items;
  return pool[pick(pool.length)];
}

export function pickLetter(current: string | null, pick: PickIndex = pickAtRandom): string {
  return pickOther(eruditionLetters(), current, pick) ?? "";
}

export function pickWord(
  letter: string,
  current: string | null,
  pick: PickIndex = pickAtRandom,
): SynonymWordEntry {
  const entries = wordsForLetter(letter);
  const entry = pickOther(entries, entries.find(({ word }) => word === current) ?? null, pick);
  if (!entry) throw new Error(`No word plays on ${letter}`);
  return entry;
}
