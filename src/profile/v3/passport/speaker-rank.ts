/*
 * Turns the trainers' levels into one speaker rank and words the progress line for it. The levels
 * are checked, capped and added up, and the sum picks both the current rank and the next one from
 * a table of thresholds.
 */
import { MASTER_LEVEL, TOP_LEVEL } from "../../../api/trainers/level-keys";
import { countWithPluralRu } from "../../../core/plural-ru";
import { TRAINER_KEYS } from "../../../core/trainer-key";

/**
 * Must stay in rising order of minTotal, because the searches below take the last threshold
 * reached and the first one not reached.
 */
const SPEAKER_RANKS = [
  { step: 1, title: "Новичок", minTotal: 8, art: "rank-1-novice" },
  { step: 2, title: "Оратор", minTotal: 13, art: "rank-2-orator" },
  { step: 3, title: "Уверенный оратор", minTotal: 20, art: "rank-3-confident" },
  { step: 4, title: "Сильный оратор", minTotal: 27, art: "rank-4-strong" },
  { step: 5, title: "Мастер", minTotal: 34, art: "rank-5-master" },
] as const;

type RankEntry = (typeof SPEAKER_RANKS)[number];

/** The levels of all trainers, added up. */
export interface SpeakerRank {
  total: number;
  maxTotal: number;
  rank: RankEntry;
  next: RankEntry | undefined;
}

const isLevel = (level: number) => Number.isInteger(level) && level >= 1 && level <= TOP_LEVEL;

/**
 * Gives null unless there is one valid level per trainer, so a partial list never yields a rank
 * that is too low.
 */
export function speakerRankFromLevels(levels: readonly number[]): SpeakerRank | null {
  if (levels.length !== TRAINER_KEYS.length || !levels.every(isLevel)) return null;
  // A level above MASTER_LEVEL adds no more than MASTER_LEVEL, so eight levels of 6 make 40 and
  // the total can't pass maxTotal.
  const total = levels.reduce((sum, level) => sum + Math.min(level, MASTER_LEVEL), 0);
  const rank = SPEAKER_RANKS.findLast(({ minTotal }) => minTotal <= total) ?? SPEAKER_RANKS[0];
  const next = SPEAKER_RANKS.find(({ minTotal }) => minTotal > total);
  return { total, maxTotal: TRAINER_KEYS.length * MASTER_LEVEL, rank, next };
}

export function speakerRankLine({ total, maxTotal, next }: SpeakerRank): string {
  if (!next) return `${total} из ${maxTotal} · высший ранг`;
  const left = countWithPluralRu(next.minTotal - total, "уровень", "уровня", "уровней");
  return `${total} из ${maxTotal} · до «${next.title}» ещё ${left}`;
}
