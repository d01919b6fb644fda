/*
 * Merges three sources of hits into one count and turns the count into a tier. The coach is asked
 * about the words from aiCheckCandidates, and those it accepts reach tallySynonyms beside the
 * matched words and the person's marks.
 */
import { type HeardWords, type SynonymScore, splitUnlistedWords } from "./synonym-score";

/* What counts in the end: the list, the coach's second look, and the person's own marks. */

const CANDIDATE_MAX_LENGTH = 40;
const CANDIDATE = /^[А-Яа-яЁё]+(?:-[А-Яа-яЁё]+)*$/;

/** The heard words that the coach is asked about. */
export const aiCheckCandidates = (heard: HeardWords): string[] =>
  splitUnlistedWords(heard)
    .unlisted.map((word) => word.trim())
    .filter((word) => word.length <= CANDIDATE_MAX_LENGTH && CANDIDATE.test(word));

export interface SynonymHits {
  bank: string[];
  ai: string[];
  self: string[];
  count: number;
}

interface Tallied {
  score: Pick<SynonymScore, "matched" | "missed">;
  aiAccepted: readonly string[];
  selfReported: readonly string[];
}

export function tallySynonyms({ score, aiAccepted, selfReported }: Tallied): SynonymHits {
  const bank = score.matched;
  // A mark counts only for a listed word that the score missed, and a repeated one counts once.
  const self = [...new Set(selfReported)].filter((word) => score.missed.includes(word));
  // With 3 matched, 2 accepted and 1 marked by hand, where one accepted word is the marked one,
  // the count is 3 + 1 + 1 = 5.
  const ai = [...new Set(aiAccepted)].filter(
    (word) => !bank.includes(word) && !self.includes(word),
  );
  return { bank, ai, self, count: bank.length + ai.length + self.length };
}

export interface EruditionTier {
  kind: "excellent" | "good" | "start";
  title: string;
  note: string;
}

/**
 * The first tier reached wins, so the highest threshold must come first: 5 fails at 7 and stops at
 * 4.
 */
const TIERS: readonly (EruditionTier & { from: number })[] = [
  {
    kind: "excellent",
    from: 7,
    title: "Отлично",
    note: "Слова приходят сразу — это именно то, что тренируем.",
  },
  {
    kind: "good",
    from: 4,
    title: "Хорошо",
    note: "Крепкий результат. Следующий раз попробуйте не останавливаться на паузах.",
  },
];

const START: EruditionTier = {
  kind: "start",
  title: "Есть куда расти",
  note: "Не страшно: первые попытки всегда короче. Скорость растёт за несколько подходов.",
};

export const eruditionTier = (count: number): EruditionTier =>
  TIERS.find(({ from }) => count >= from) ?? START;
