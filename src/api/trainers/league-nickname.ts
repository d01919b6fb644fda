/*
 * Turns typed text into a nickname or into the first reason to refuse it. The text is normalised
 * once and the checks run on that result, so what is checked is also what is returned. The last
 * two checks fold lookalike letters and digits, so that a word in mixed alphabets is compared in
 * one spelling.
 */
import { maskProfanity } from "../../core/profanity";
import { NICKNAME_MAX_LENGTH, NICKNAME_MIN_LENGTH } from "../text-limits";

/** Shown for a member who didn't choose one. */
export const DEFAULT_NICKNAME = "Участник";

export type NicknameRejection =
  "length" | "at" | "link" | "contact" | "characters" | "reserved" | "profanity";

/**
 * `rejection?: undefined` lets a caller read `rejection` without telling the two shapes apart
 * first.
 */
export type NicknameCheck =
  | { nickname: string; isDefault: boolean; rejection?: undefined }
  | { rejection: NicknameRejection };

const ZERO_WIDTH = /[\u200b-\u200d\u2060\ufeff]/g;

const SITE_ENDINGS =
  "ru|рф|com|net|org|me|io|su|info|online|site|xyz|pro|app|ua|kz|by|uz|tv|gg|cc|link|shop|store|biz";
/**
 * An ending counts only if no letter or digit follows: "ivan.pro" is a link, "ivan.proper" is not.
 */
const LINK = new RegExp(`http|www|://|t\\.me|\\.(?:${SITE_ENDINGS})(?![\\p{L}\\p{N}])`, "iu");

const ALLOWED = /^[\p{Script=Latin}\p{Script=Cyrillic}0-9 ._'-]*$/u;
const LETTER = /[\p{Script=Latin}\p{Script=Cyrillic}]/u;
/** As the team would be called. */
const RESERVED = ["sanvel", "санвел", "админ", "admin", "модератор", "moderator", "поддержка"];

/** The same check as the server's, so that nobody waits for its refusal. */
export function validateNickname(text: string): NicknameCheck {
  // NFKC turns full-width digits into plain ones for the digit count. Zero-width characters go
  // before spaces are collapsed, or the two spaces around one would both stay.
  const nickname = text.normalize("NFKC").replace(ZERO_WIDTH, "").replace(/\s+/g, " ").trim();
  const rejection = rejectionOf(nickname);
  if (rejection) return { rejection };
  return { nickname, isDefault: nickname.toLowerCase() === DEFAULT_NICKNAME.toLowerCase() };
}

function rejectionOf(nickname: string): NicknameRejection | null {
  const { length } = [...nickname];
  if (length < NICKNAME_MIN_LENGTH || length > NICKNAME_MAX_LENGTH) return "length";
  if (nickname.includes("@")) return "at";
  if (LINK.test(nickname)) return "link";
  if ((nickname.match(/[0-9]/g)?.length ?? 0) >= 6) return "contact";
  if (!ALLOWED.test(nickname) || !LETTER.test(nickname)) return "characters";
  const folded = foldLookalikes(nickname);
  // Both sides are folded because folding changes the Latin names too: "admin" becomes "аdмin"
  // with a Cyrillic "а" and "м".
  if (RESERVED.some((name) => folded.includes(foldLookalikes(name)))) return "reserved";
  return partsOf(nickname).some(isRude) ? "profanity" : null;
}

/**
 * Digits need a table per language: 3 reads as "з" in Russian and as "e" in English.
 */
const DIGITS_AS_RUSSIAN = { 0: "о", 3: "з", 4: "ч", 6: "б" };
const DIGITS_AS_ENGLISH = { 0: "o", 1: "i", 3: "e", 4: "a", 5: "s" };
const LATIN_LOOKALIKES = Object.fromEntries(
  [..."acehkmoptuxy"].map((letter, index) => [letter, "асенкмортиху"[index] as string]),
);

const replaceEach = (text: string, table: Record<string, string>) =>
  [...text].map((character) => table[character] ?? character).join("");

const smallWithoutYo = (text: string) => text.toLowerCase().replaceAll("ё", "е");

const foldLookalikes = (text: string) =>
  replaceEach(smallWithoutYo(text), { ...LATIN_LOOKALIKES, ...DIGITS_AS_RUSSIAN });

/** The longest first. */
const TRANSLITERATION: [string, string][] = Object.entries({
  ...{ shch: "щ", sch: "щ", sh: "ш", ch: "ч", zh: "ж", kh: "х", ts: "ц", ya: "я", ja: "я" },
  ...{ yu: "ю", ju: "ю", yo: "е", ye: "е", jo: "е" },
  ...{ a: "а", b: "б", c: "ц", d: "д", e: "е", f: "ф", g: "г", h: "х", i: "и", j: "й", k: "к" },
  ...{ l: "л", m: "м", n: "н", o: "о", p: "п", q: "к", r: "р", s: "с", t: "т", u: "у", v: "в" },
  ...{ w: "в", x: "х", z: "з" },
});

/**
 * Takes the longest Latin match at the start of what is left, so "shch" gives one letter, not two.
 * Each pass removes at least one character, which ends the loop. A "y" outside the listed pairs is
 * "й" after a vowel and "ы" otherwise: "moy" gives "мой", "my" gives "мы".
 */
function transliterate(text: string): string {
  let rest = smallWithoutYo(text);
  let written = "";
  while (rest) {
    const [latin, russian] = TRANSLITERATION.find(([latin]) => rest.startsWith(latin)) ?? [
      rest.slice(0, 1),
      undefined,
    ];
    if (russian) written += russian;
    else if (latin === "y") written += /[аеиоуыэюя]$/.test(written) ? "й" : "ы";
    else written += replaceEach(latin, DIGITS_AS_RUSSIAN);
    rest = rest.slice(latin.length);
  }
  return written;
}

/** The words, and runs of very short ones as one: a rude word is easily written with gaps. */
function partsOf(nickname: string): string[] {
  const parts = nickname.split(/[ ._'-]+/).filter(Boolean);
  // From each start, joins parts of up to two characters until a longer one comes: "a b c" adds
  // "ab", "abc" and "bc".
  const glued = parts.flatMap((_, start) => {
    const long = parts.findIndex((part, index) => index >= start && [...part].length > 2);
    const run = parts.slice(start, long < 0 ? undefined : long);
    return run.slice(1).map((_, index) => run.slice(0, index + 2).join(""));
  });
  return [...parts, ...glued];
}

const RUDE_WORDS = "дебил даун жид лох мразь педик тварь урод хач хохол чмо чурка чучмек".split(
  " ",
);
const RUDE_STEMS = "говн дерьм жоп залуп минет сиськ шлюх".split(" ");
/**
 * Compared whole, since as a stem "ass" would also match "assistant".
 */
const RUDE_ENGLISH_WORDS = "ass cock dick pussy shit slut".split(" ");
const RUDE_ENGLISH_STEMS = "asshole bitch cunt faggot nigg whore".split(" ");

const isOneOf = (word: string, words: string[], stems: string[]) =>
  words.includes(word) || stems.some((stem) => word.startsWith(stem));

/**
 * One reading alone misses words: "suka" folds to "sика" but transliterates to "сука".
 */
function isRude(part: string): boolean {
  const english = replaceEach(part.toLowerCase(), DIGITS_AS_ENGLISH);
  return (
    [foldLookalikes(part), transliterate(part)].some(
      (word) => maskProfanity(word) !== word || isOneOf(word, RUDE_WORDS, RUDE_STEMS),
    ) ||
    isOneOf(english, RUDE_ENGLISH_WORDS, RUDE_ENGLISH_STEMS) ||
    english.includes("fuck")
  );
}
