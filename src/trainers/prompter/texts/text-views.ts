/*
 * Cuts paragraphs into pieces and marks which of them are shown in the chosen view. Each paragraph
 * becomes tokens that keep their white space and know what punctuation follows them. The keywords
 * view scores the words of each sentence, with repeats counted over the whole text; the plan keeps
 * the opening of each paragraph. Hidden pieces stay in the result.
 */
import { FUNCTION_WORDS, PLAN_WEAK_WORDS, STOP_WORDS } from "./small-words";

/* Who knows a speech needs less of it: its main words, or the opening of each paragraph. */

export const TEXT_VIEWS = ["full", "keywords", "plan"] as const;
export type PrompterTextView = (typeof TEXT_VIEWS)[number];

export const TEXT_VIEW_MIN_LEVEL: Record<PrompterTextView, number> = {
  full: 1,
  keywords: 3,
  plan: 4,
};

/**
 * At level 3 the keywords are open and the plan is locked. A null level locks nothing.
 */
export const textViewLocked = (view: PrompterTextView, level: number | null) =>
  level !== null && level < TEXT_VIEW_MIN_LEVEL[view];

export const effectiveTextView = (view: PrompterTextView, level: number | null) =>
  textViewLocked(view, level) ? "full" : view;

interface ViewToken {
  /** With the white space after it. */
  text: string;
  /** Empty for punctuation that stands alone. */
  norm: string;
  hasDigit: boolean;
  capital: boolean;
  sentenceEnd: boolean;
  clauseEnd: boolean;
  heading: boolean;
}

export interface ViewPiece {
  text: string;
  shown: boolean;
}

const SENTENCE_END = /[.!?…\r\n]/;
const CLAUSE_END = /[,;:—–-]/;
const HEADING_END = /[:—–]/;

function tokenizeParagraph(paragraph: string): ViewToken[] {
  const tokens: ViewToken[] = [];
  for (const text of paragraph.trim().match(/\S+\s*/g) ?? []) {
    const letters = text.replace(/[^\p{L}\p{N}]/gu, "");
    const before = tokens.at(-1);
    // A dash or dots standing alone count for the token before them, because the later steps look
    // only at tokens with letters or digits.
    if (!letters && before) {
      before.clauseEnd = true;
      before.heading ||= HEADING_END.test(text);
      before.sentenceEnd ||= SENTENCE_END.test(text);
    }
    // What follows the last letter or digit: "кто-то," leaves ",", so the inner hyphen doesn't end
    // a clause.
    const tail = letters && text.replace(/^.*[\p{L}\p{N}]/u, "");
    const sentenceEnd = SENTENCE_END.test(tail);
    tokens.push({
      text,
      norm: letters.toLowerCase().replaceAll("ё", "е"),
      hasDigit: /\p{N}/u.test(letters),
      capital: /^\p{Lu}/u.test(letters),
      sentenceEnd,
      clauseEnd: sentenceEnd || CLAUSE_END.test(tail),
      heading: HEADING_END.test(tail),
    });
  }
  return tokens;
}

function sentenceGroups(tokens: ViewToken[]): ViewToken[][] {
  let open: ViewToken[] = [];
  const groups = [open];
  for (const token of tokens) {
    open.push(token);
    if (!token.sentenceEnd) continue;
    open = [];
    groups.push(open);
  }
  return groups;
}

const wordsOf = (tokens: ViewToken[]) => tokens.filter(({ norm }) => norm);
/**
 * Five letters stand in for the stem: "проект" and "проекты" both give "проек".
 */
const prefixOf = ({ norm }: ViewToken) => norm.slice(0, 5);

/** Figures first; then long words, words that the text returns to, and names. 0 is no candidate. */
function keywordScore(word: ViewToken, position: number, prefixCounts: Map<string, number>) {
  if (word.hasDigit) return 1000;
  if (word.norm.length < 4 || STOP_WORDS.has(word.norm)) return 0;
  const repeats = (prefixCounts.get(prefixOf(word)) ?? 1) - 1;
  // A word of 6 letters whose prefix occurs three times, with a capital inside the sentence,
  // scores 6 + 6 + 4 = 16. The first word gets nothing for its capital, as any sentence may begin
  // with one.
  return Math.min(word.norm.length, 12) + 3 * repeats + (word.capital && position > 0 ? 4 : 0);
}

function keywordPieces(tokens: ViewToken[], prefixCounts: Map<string, number>): ViewPiece[] {
  const keywords = sentenceGroups(tokens).flatMap((sentence) => {
    const words = wordsOf(sentence);
    // A sentence of 7 words shows up to 3 of them, and no sentence more than 5. Equal scores keep
    // the order of the text.
    return words
      .map((word, position) => ({ word, score: keywordScore(word, position, prefixCounts) }))
      .filter(({ score }) => score > 0)
      .sort((a, b) => b.score - a.score)
      .slice(0, Math.min(5, Math.ceil(words.length / 3)))
      .map(({ word }) => word);
  });
  // Holds the tokens themselves, so the same word elsewhere stays hidden unless it was chosen
  // there.
  const shown = new Set(keywords);
  return tokens.map((token) => ({ text: token.text, shown: shown.has(token) }));
}

const isWeakToken = ({ norm, hasDigit }: ViewToken) =>
  !hasDigit &&
  (norm.length <= 2 || [FUNCTION_WORDS, STOP_WORDS, PLAN_WEAK_WORDS].some((set) => set.has(norm)));

function trimWeakTail(kept: ViewToken[]) {
  // At least one word is left. A word that closes a clause goes only if it is a function word;
  // otherwise weakness is enough.
  for (let last = kept.at(-1); last && kept.length > 1; last = kept.at(-1)) {
    const dangles = last.clauseEnd ? FUNCTION_WORDS.has(last.norm) : isWeakToken(last);
    if (!dangles) return;
    kept.pop();
  }
}

function planPieces(tokens: ViewToken[]): ViewPiece[] {
  const words = wordsOf(tokens);
  const kept: ViewToken[] = [];
  // Four words at most; two are enough at the end of a sentence or heading, three at the end of a
  // clause.
  for (const word of words.slice(0, 4)) {
    kept.push(word);
    if (kept.length >= 2 && (word.sentenceEnd || word.heading)) break;
    if (kept.length >= 3 && word.clauseEnd) break;
  }
  trimWeakTail(kept);

  const strong = kept.filter((word) => !isWeakToken(word)).length;
  // A finished sentence falls short only as a single weak word; an unfinished opening needs two
  // strong words.
  const saysTooLittle = kept.at(-1)?.sentenceEnd ? kept.length === 1 && strong === 0 : strong < 2;
  if (saysTooLittle) {
    let hasGained = false;
    // Begins with the words just trimmed, so the opening stays unbroken, and goes no further than
    // the eighth word.
    for (const word of words.slice(kept.length, 8)) {
      kept.push(word);
      hasGained ||= !isWeakToken(word);
      if (word.sentenceEnd || (word.clauseEnd && hasGained)) break;
    }
    trimWeakTail(kept);
  }

  const last = kept.at(-1);
  // Everything up to the last kept word is shown, including punctuation between the words. Without
  // words the end is −1 and nothing is shown.
  const end = last ? tokens.indexOf(last) : -1;
  return tokens.map(({ text }, index) => ({ text, shown: index <= end }));
}

/** The pieces of each paragraph; together they are its text. */
export function buildTextView(paragraphs: string[], view: PrompterTextView): ViewPiece[][] {
  const tokens = paragraphs.map(tokenizeParagraph);
  if (view === "plan") return tokens.map(planPieces);
  if (view === "full") return tokens.map((all) => all.map(({ text }) => ({ text, shown: true })));
  const prefixCounts = new Map<string, number>();
  for (const prefix of wordsOf(tokens.flat()).map(prefixOf)) {
    prefixCounts.set(prefix, (prefixCounts.get(prefix) ?? 0) + 1);
  }
  return tokens.map((paragraph) => keywordPieces(paragraph, prefixCounts));
}
