import * as v from "valibot";

/** The place in an example where people put their own case. */
const VARIANT_GAP_TEXT = "ваш случай";
export const VARIANT_EXAMPLE_SENTENCE = `Например, ${VARIANT_GAP_TEXT}.`;
export const VARIANT_MAX_WORDS = 35;

/** Says whether the character before a match spoils it; at the start of a text there is none. */
type PrefixTest = (character: string) => boolean;

interface TextRange {
  start: number;
  end: number;
}

const LETTER_OR_DIGIT = /[\p{L}\p{N}]/u;
const isWordCharacter: PrefixTest = (character) => LETTER_OR_DIGIT.test(character);
const GAP = new RegExp(`${VARIANT_GAP_TEXT}(?![\\p{L}\\p{N}])`, "iu");

const characterAt = (text: string, index: number) =>
  String.fromCodePoint(text.codePointAt(index) ?? 0);

/** A letter outside the basic plane takes two units, and counts as one character. */
const characterBefore = (text: string, index: number) => Array.from(text.slice(0, index)).at(-1);

/** The matches that no unwanted character precedes. A lookbehind would stop older iPhones. */
export function findUnprefixedMatches(
  text: string,
  pattern: RegExp,
  prefixTest: PrefixTest,
): RegExpExecArray[] {
  const search = new RegExp(
    pattern,
    pattern.flags.includes("g") ? pattern.flags : `${pattern.flags}g`,
  );
  const found: RegExpExecArray[] = [];
  for (let match = search.exec(text); match; match = search.exec(text)) {
    const before = characterBefore(text, match.index);
    const isSpoilt = before !== undefined && prefixTest(before);
    if (!isSpoilt) found.push(match);
    if (isSpoilt || match[0] === "") {
      search.lastIndex = match.index + characterAt(text, match.index).length;
    }
  }
  return found;
}

function replaceUnprefixed(
  text: string,
  pattern: RegExp,
  prefixTest: PrefixTest,
  replacement: string,
): string {
  let result = "";
  let end = 0;
  for (const match of findUnprefixedMatches(text, pattern, prefixTest)) {
    result += text.slice(end, match.index) + replacement;
    end = match.index + match[0].length;
  }
  return result + text.slice(end);
}

const findVariantGaps = (text: string) => findUnprefixedMatches(text, GAP, isWordCharacter);

export const variantGapRanges = (text: string): TextRange[] =>
  findVariantGaps(text).map(({ index, 0: gap }) => ({ start: index, end: index + gap.length }));

const countVariantGaps = (text: string) => findVariantGaps(text).length;

export const fillVariantGap = (text: string, replacement: string) =>
  replaceUnprefixed(text, GAP, isWordCharacter, replacement);

/** "кто-то" and "don't" are one word each. */
export const countPhraseWords = (text: string) =>
  text.match(/[\p{L}\p{N}]+(?:[-'’][\p{L}\p{N}]+)*/gu)?.length ?? 0;

const phraseSchema = v.optional(
  v.pipe(
    v.string(),
    v.trim(),
    v.minLength(1),
    v.maxLength(320),
    v.regex(/^[^\p{Cc}\u2028\u2029]*$/u, "A variant is one line of text"),
  ),
);

const hasNoGap = (text = "") => countVariantGaps(text) === 0;
const isShortEnough = (text = "") => countPhraseWords(text) <= VARIANT_MAX_WORDS;

export const speechVariantsSchema = v.pipe(
  v.strictObject({
    direct: phraseSchema,
    strengthFirst: phraseSchema,
    withExample: phraseSchema,
    source: v.picklist(["ai", "template"]),
  }),
  v.check((it) => Boolean(it.direct ?? it.strengthFirst ?? it.withExample), "No variant"),
  v.check(
    ({ withExample }) => withExample === undefined || countVariantGaps(withExample) === 1,
    "The example must carry the gap exactly once",
  ),
  v.check(
    (it) => hasNoGap(it.direct) && hasNoGap(it.strengthFirst),
    "Only the example has the gap",
  ),
  v.check(
    (it) => [it.direct, it.strengthFirst, it.withExample].every(isShortEnough),
    "Too many words",
  ),
);

/** Other ways to say the phrase of a first take. */
export type SpeechVariants = v.InferOutput<typeof speechVariantsSchema>;
