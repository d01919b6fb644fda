/*
 * Judges a written answer by counting and matching text, with no state kept between calls.
 * analyzeDraftText splits the text into words, gathers the findings and hands them to recommend,
 * which turns them into advice. draftTextDelta then compares two such results. rewriteReadiness
 * stands apart: it takes counts prepared by its caller and names the first condition a new version
 * fails.
 */
import { COACH_ANSWER_MIN_WORDS } from "../../api/text-limits";

/* What can be said of a written answer without the coach. All of it runs at every keystroke. */

const FULL_ANSWER_WORDS = 35;
/**
 * A sentence of exactly 24 words still passes; the 25th makes it long.
 */
const LONGEST_SENTENCE_WORDS = 24;

/**
 * The order here is the order in fillerHits and in the advice. Matching is by substring, so "типа"
 * is also found in "типаж".
 */
const HEDGE_PHRASES = [
  "как бы",
  "в принципе",
  "на самом деле",
  "мне кажется",
  "наверное",
  "просто",
  "короче",
  "типа",
];

/**
 * Used only to filter repeated words. Entries must be lower case like the tokens, and "ее" and
 * "её" both stand here because the tokenizer keeps them apart.
 */
const STOP_WORDS = new Set(
  `это как что для или при мне меня моя мой мы вы они она оно его ее есть был была будет уже очень
  так если потому который которая которые`.split(/\s+/),
);

/** Position, reason, example, next step. */
const STRUCTURE_SIGNAL_GROUPS = [
  ["моя позиция", "главная мысль", "я предлагаю", "мой тезис"],
  ["потому что", "так как", "это позволит", "причина"],
  ["например", "результат", "за последние", "в итоге"],
  ["поэтому", "следующий шаг", "предлагаю", "давайте"],
];

export interface DraftTextStats {
  wordCount: number;
  uniqueWordCount: number;
  /**
   * Each phrase appears once, however often the text uses it.
   */
  fillerHits: string[];
  /**
   * At most four, the most frequent first.
   */
  repeatedWords: string[];
  longSentenceCount: number;
  /** From 0 to 4. */
  structureSignals: number;
  recommendations: string[];
}

/** Above 0 where the second text is the better one. */
export interface DraftTextDelta {
  fillerDelta: number;
  structureDelta: number;
  vocabularyDelta: number;
}

// Russian has no case rules of its own, and asking for a locale's is many times slower.
const lowered = (text: string) => text.toLowerCase();

/**
 * The text is lowered first because the pattern knows only small letters; "ё" is named separately
 * as it lies outside the range а-я. A text without a match gives an empty list, not null.
 */
export const tokenizeWords = (text: string): string[] =>
  lowered(text).match(/[а-яёa-z0-9-]+/g) ?? [];

/** Also inside longer words. */
export function phrasesIn(text: string, phrases: readonly string[]): string[] {
  const lower = lowered(text);
  return phrases.filter((phrase) => lower.includes(lowered(phrase)));
}

/**
 * A group counts once, however many of its phrases occur, but one phrase can serve two groups: "я
 * предлагаю" gives 2, as it contains "предлагаю".
 */
const countStructureSignals = (text: string): number =>
  STRUCTURE_SIGNAL_GROUPS.filter((group) => phrasesIn(text, group).length > 0).length;

export function analyzeDraftText(text: string): DraftTextStats {
  const words = tokenizeWords(text);
  // A Map keeps insertion order and the sort below is stable, so words with equal counts stay in
  // order of first appearance.
  const counts = new Map<string, number>();
  for (const word of words) counts.set(word, (counts.get(word) ?? 0) + 1);

  // Sentences end only at a full stop, exclamation or question mark. A line break does not end
  // one, so a list without punctuation is measured as a single sentence.
  const found = {
    wordCount: words.length,
    uniqueWordCount: counts.size,
    fillerHits: phrasesIn(text, HEDGE_PHRASES),
    repeatedWords: [...counts]
      .filter(([word, count]) => count >= 3 && word.length >= 4 && !STOP_WORDS.has(word))
      .sort(([, one], [, other]) => other - one)
      .slice(0, 4)
      .map(([word]) => word),
    longSentenceCount: text
      .split(/[.!?]+/)
      .filter((sentence) => tokenizeWords(sentence).length > LONGEST_SENTENCE_WORDS).length,
    structureSignals: countStructureSignals(text),
  };
  return { ...found, recommendations: recommend(found) };
}

function recommend(found: Omit<DraftTextStats, "recommendations">): string[] {
  const { wordCount, fillerHits, repeatedWords, longSentenceCount, structureSignals } = found;
  // The order is the priority, since only the first three lines that apply are kept. A condition
  // that does not hold leaves false, which the filter drops.
  const advice = [
    wordCount < FULL_ANSWER_WORDS && "Добавьте один конкретный пример или измеримый результат.",
    fillerHits.length > 0 && `Уберите смягчители: ${fillerHits.join(", ")}.`,
    repeatedWords.length > 0 && `Замените повторы: ${repeatedWords.join(", ")}.`,
    longSentenceCount > 0 && "Разделите длинные предложения: одна мысль — одно предложение.",
    structureSignals < 3 && "Соберите ответ по схеме: позиция → доказательство → следующий шаг.",
  ].filter((line) => line !== false);
  return advice.length > 0
    ? advice.slice(0, 3)
    : ["Сделайте финальную фразу действием: что собеседник должен решить или сделать дальше."];
}

/**
 * Fillers are subtracted the other way round because fewer is better: 3 before and 1 after give 2,
 * just as signals rising from 1 to 3 do.
 */
export const draftTextDelta = (first: DraftTextStats, second: DraftTextStats): DraftTextDelta => ({
  fillerDelta: first.fillerHits.length - second.fillerHits.length,
  structureDelta: second.structureSignals - first.structureSignals,
  vocabularyDelta: second.uniqueWordCount - first.uniqueWordCount,
});

/**
 * The keys are also the type of the state, so a new state needs its hint here.
 */
const READINESS_HINTS = {
  "too-short": `Добавьте в новую версию хотя бы ${COACH_ANSWER_MIN_WORDS} слов.`,
  unchanged: "Измените текст, чтобы создать новую версию.",
  "no-vocabulary": "Выберите хотя бы одно слово для тренировки.",
  "vocabulary-missing": "Используйте все выбранные слова в новой версии.",
  ready: "Готово: новую версию можно сравнить и произнести.",
};

export interface RewriteReadiness {
  state: keyof typeof READINESS_HINTS;
  disabled: boolean;
  hint: string;
}

interface Rewrite {
  wordCount: number;
  rewriteChanged: boolean;
  selectedWordCount: number;
  selectedWordsUsed: number;
}

/** Whether a new version may be compared and spoken, and what it lacks. */
export function rewriteReadiness(rewrite: Rewrite): RewriteReadiness {
  const state = readinessOf(rewrite);
  return { state, disabled: state !== "ready", hint: READINESS_HINTS[state] };
}

/**
 * The first failed check wins: a short, unchanged text is "too-short", and the other lacks show up
 * only once that is mended. Zero chosen words must be caught before the last line, where 0 < 0
 * would pass as "ready".
 */
function readinessOf(rewrite: Rewrite): RewriteReadiness["state"] {
  if (rewrite.wordCount < COACH_ANSWER_MIN_WORDS) return "too-short";
  if (!rewrite.rewriteChanged) return "unchanged";
  if (rewrite.selectedWordCount === 0) return "no-vocabulary";
  return rewrite.selectedWordsUsed < rewrite.selectedWordCount ? "vocabulary-missing" : "ready";
}
