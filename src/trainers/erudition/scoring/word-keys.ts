import { normalizeRu } from "../../../core/stem-ru";

/* Forms of a word share a key; a few verbs need a second one, where their last consonant changes. */

const endings = (leastStem: number, text: string) =>
  text.split(/\s+/).map((ending) => [ending, leastStem] as const);

/** How many letters must remain without them. */
const KEY_ENDINGS: ReadonlyMap<string, number> = new Map([
  ...endings(2, "ыми ими ого его ому ему"),
  ...endings(3, "ешь ишь ете ите йте ьте"),
  ...endings(2, "ая яя ое ее ые ие ый ий ой ей ую юю ою ею ым им ом ем ых их"),
  ...endings(3, "ет ит ут ют ат ят ть ти чь ла ло ли л а я о е у ю ы и й ь"),
]);
const LONGEST_ENDING = 3;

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

/** The key of a plain word. */
export function synonymKey(plain: string): string {
  let word = plain;
  if (isReflexive(word) && word.length - 2 >= SHORTEST_KEY) word = word.slice(0, -2);
  word = withoutEnding(word);
  if (/(?:[еа]йш|[ое]ва)$/.test(word) && word.length - 3 >= SHORTEST_KEY) return word.slice(0, -3);
  return /[аеиоуыэюя]$/.test(word) && word.length > SHORTEST_KEY ? word.slice(0, -1) : word;
}

/** Takes off the longest ending that fits. */
function withoutEnding(word: string): string {
  for (let length = LONGEST_ENDING; length > 0; length -= 1) {
    const leastStem = KEY_ENDINGS.get(word.slice(-length));
    if (leastStem && word.length - length >= leastStem) return word.slice(0, -length);
  }
  return word;
}

/** Every key that a form of the plain word may have, its own first. */
export function synonymKeys(word: string): string[] {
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
