import { type SpeechToken, tokenizeSpeech } from "./speech-tokens";

/** Stems that begin a word, alone or after one of the prefixes; "$" ends the word. */
const STEMS: readonly { prefixes: string; stems: string }[] = [
  {
    prefixes: "а в вы до за на не ни о от пере по под при про рас с у",
    stems: "ху[еийюя] пиз[дж]",
  },
  {
    prefixes:
      "взъ въ вь вы до долба долбо за изъ на не объ обь отъ оть пере по подъ подь при про разъ разь съ сь у",
    stems: "еб",
  },
  { prefixes: "до за на ни о по с", stems: "хер(?:[аеу]?$|ом$|ач|е[лнт]|н|ов|ь)" },
  { prefixes: "вы за на об обо по про у", stems: "сра[клнт]" },
  { prefixes: "за на от по", stems: "дроч" },
  { prefixes: "", stems: "бля[дт] муд(?:а[кцч]|ил|о[зтх]) пид(?:[ао]р|р) г[ао]ндон" },
  { prefixes: "", stems: "бля$ хул[еи]$ сук(?:[аеиу]|ой|ами?)$ сукин сучк(?:[аеиу]|ой)$" },
];

/** Names, places and loanwords that only begin like one of them. */
const HARMLESS =
  /^(?:ебер|ебоны|ебралидз|ебру|ебург|сранан|херенв|хернан|хернинг|хуйен|хуйтэн|хуяг|дрочен[ауы]$)/;

let pattern: RegExp | undefined;

function buildPattern(): RegExp {
  const anyOf = (words: string) => `(?:${words.replaceAll(" ", "|")})`;
  const groups = STEMS.map(({ prefixes, stems }) => `${anyOf(prefixes)}?${anyOf(stems)}`);
  return new RegExp(`^(?:${groups.join("|")})`);
}

/** `norm` as `normalizeWord` gives it; one bad part spoils a hyphenated word. */
export function isProfaneWord(norm: string): boolean {
  pattern ??= buildPattern();
  if (norm.includes("-")) return norm.split("-").some(isProfaneWord);
  return pattern.test(norm) && !HARMLESS.test(norm);
}

/** The first letter and three stars. */
export function maskWord(word: string): string {
  const [first] = word.trim();
  return first ? `${first}***` : "";
}

export const findProfanity = (text: string): SpeechToken[] =>
  tokenizeSpeech(text).filter((token) => isProfaneWord(token.norm));

export function maskProfanity(text: string): string {
  let masked = "";
  let cursor = 0;
  for (const { start, end } of findProfanity(text)) {
    masked += text.slice(cursor, start) + maskWord(text.slice(start, end));
    cursor = end;
  }
  return masked + text.slice(cursor);
}

/** Masks every text in a value that came as JSON, however deep it lies. */
export function maskTexts<T>(value: T): T {
  if (typeof value === "string") return maskProfanity(value) as T;
  if (Array.isArray(value)) return value.map(maskTexts) as T;
  if (typeof value !== "object" || value === null) return value;
  const fields = Object.entries(value).map(([name, field]) => [name, maskTexts(field)]);
  return Object.fromEntries(fields);
}
