import { adjectiveForms, verbForms } from "./word-forms";
import { isInfinitive, isReflexive, plainWord, synonymKey, synonymKeys } from "./word-keys";

/* Whether a spoken word is a form of a listed one. */

export interface SpokenWord {
  /** As it was said, to be shown. */
  heard: string;
  word: string;
  key: string;
}

export interface SynonymEntry {
  word: string;
  key: string;
  keys: ReadonlySet<string>;
  isVerb: boolean;
  isReflexive: boolean;
  /** Null where the keys are enough. */
  forms: ReadonlySet<string> | null;
}

/** Keys this short belong to too many words. */
const SHORT_KEY = 4;

const FULL_ADJECTIVE =
  /(?:ый|ий|ой|ая|яя|ое|ее|ые|ие|ого|его|ому|ему|ым|им|ом|ем|ую|юю|ою|ею|ей|ых|их|ыми|ими)$/;
const SHORT_ADJECTIVE = /(?:[бвгджзклмнпрстфхцчшщ][аоыи]|[чшжщ]е)$/;
const ABSTRACT_NOUN =
  /(?:(?:ени|ани|яни|ти)(?:е|я|ю|и|й|ем|ей|ям|ями|ях)|ост(?:ь|и|ью|ей|ям|ями|ях))$/;
const VERB =
  /(?:ть|ти|чь|[аеиоуыэюя][ую]|ешь|ишь|ет|ит|ем|им|ете|ите|ут|ют|ат|ят|л|ла|ло|ли|й|йте)(?:ся|сь)?$/;

const prepared = new Map<string, SynonymEntry>();

/** A listed synonym, worked out once for the life of the page. */
export function prepareSynonym(synonym: string): SynonymEntry {
  const known = prepared.get(synonym);
  if (known) return known;
  const word = plainWord(synonym);
  const key = synonymKey(word);
  const isVerb = isInfinitive(word);
  const entry: SynonymEntry = {
    word,
    key,
    keys: new Set(synonymKeys(word)),
    isVerb,
    isReflexive: isVerb && isReflexive(word),
    forms: isVerb ? verbForms(word) : key.length <= SHORT_KEY ? adjectiveForms(word) : null,
  };
  prepared.set(synonym, entry);
  return entry;
}

export const isFormOf = ({ forms, keys }: SynonymEntry, { word, key }: SpokenWord): boolean =>
  forms
    ? forms.has(word)
    : keys.has(key) && (FULL_ADJECTIVE.test(word) || SHORT_ADJECTIVE.test(word));

const LONG_KEY = 7;
const LONG_KEY_WITH_SLIP = 8;

/** Long words may have been heard a little differently, or be said with another ending. */
export function fuzzySynonymMatch(entry: SynonymEntry, { word, key }: SpokenWord): boolean {
  if (Math.min(key.length, entry.key.length) < LONG_KEY || ABSTRACT_NOUN.test(word)) return false;
  const isSameKind = entry.isVerb
    ? VERB.test(word) && isReflexive(word) === entry.isReflexive
    : FULL_ADJECTIVE.test(word);
  if (!isSameKind) return false;
  if (key.length >= entry.key.length && commonLength(key, entry.key) >= LONG_KEY) return true;
  return (
    Math.min(key.length, entry.key.length) >= LONG_KEY_WITH_SLIP && withinOneEdit(key, entry.key)
  );
}

function commonLength(one: string, other: string): number {
  let length = 0;
  while (length < one.length && one[length] === other[length]) length += 1;
  return length;
}

/** One letter changed, added, left out, or swapped with its neighbour. */
function withinOneEdit(one: string, other: string): boolean {
  const start = commonLength(one, other);
  const [long, short] = [one.slice(start), other.slice(start)].sort(
    (a, b) => b.length - a.length,
  ) as [string, string];
  if (long.length > short.length) return long.slice(1) === short;
  return (
    long.slice(1) === short.slice(1) ||
    (long[0] === short[1] && long[1] === short[0] && long.slice(2) === short.slice(2))
  );
}
