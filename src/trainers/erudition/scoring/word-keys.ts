import { normalizeRu } from "../../../core/stem-ru";

/* Forms of a word share a key; a few verbs need a second one, where their last consonant changes. */

const words = (text: string) => text.split(/\s+/);

/** The first that fits is taken off, where at least so many letters remain. */
const KEY_ENDINGS: readonly (readonly [leastStem: number, endings: readonly string[]])[] = [
  [2, words("ыми ими ого его ому ему")],
  [3, words("ешь ишь ете ите йте ьте")],
  [2, words("ая яя ое ее ые ие ый ий ой ей ую юю ою ею ым им ом ем ых их")],
  [3, words("ет ит ут ют ат ят ть ти чь ла ло ли")],
  [3, words("л а я о е у ю ы и й ь")],
];

/** летать, лечу */
export const CONSONANT_ALTERNATIONS: Readonly<Record<string, readonly string[]>> = {
  т: ["ч", "щ"],
  д: ["ж", "жд"],
  з: ["ж"],
  с: ["ш"],
  к: ["ч"],
  г: ["ж"],
  х: ["ш"],
  п: ["пл"],
  б: ["бл"],
  в: ["вл"],
  м: ["мл"],
  ф: ["фл"],
};

const INFINITIVE = /(?:ть|ти|чь)(?:ся|сь)?$/;
const REFLEXIVE = /с[яь]$/;
const SHORTEST_KEY = 3;

export const isInfinitive = (word: string) => INFINITIVE.test(word);
export const isReflexive = (word: string) => REFLEXIVE.test(word);

/** In small letters with "е" for "ё", and nothing but letters. */
export const plainWord = (text: string) => normalizeRu(text).replaceAll("-", "");

export function synonymKey(text: string): string {
  let word = plainWord(text);
  if (isReflexive(word) && word.length - 2 >= SHORTEST_KEY) word = word.slice(0, -2);
  word = withoutEnding(word);
  if (/(?:[еа]йш|[ое]ва)$/.test(word) && word.length - 3 >= SHORTEST_KEY) return word.slice(0, -3);
  return /[аеиоуыэюя]$/.test(word) && word.length > SHORTEST_KEY ? word.slice(0, -1) : word;
}

function withoutEnding(word: string): string {
  for (const [leastStem, endings] of KEY_ENDINGS) {
    const ending = endings.find(
      (ending) => word.length - ending.length >= leastStem && word.endsWith(ending),
    );
    if (ending) return word.slice(0, -ending.length);
  }
  return word;
}

/** Every key that a form of the word may have, its own first. */
export function synonymKeys(text: string): string[] {
  const word = plainWord(text);
  const key = synonymKey(word);
  const head = key.slice(0, -1);
  const last = key.slice(-1);
  const keys = new Set([key]);
  if (!isInfinitive(word)) {
    if (last === "к") keys.add(`${head}ч`);
    return [...keys];
  }
  if (/с[тк]$/.test(key)) keys.add(`${key.slice(0, -2)}щ`);
  for (const other of CONSONANT_ALTERNATIONS[last] ?? []) keys.add(head + other);
  // нести, вести, брести
  if (last === "с" && /ст(?:и|ись|ь|ься)$/.test(word)) {
    keys.add(`${head}т`).add(`${head}д`);
    if (head.length >= SHORTEST_KEY) keys.add(head);
  }
  return [...keys];
}
