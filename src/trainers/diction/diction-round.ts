import {
  DICTION_RATING_LABELS,
  DICTION_ROUND_CARDS,
  type DictionRating,
} from "../../api/schemas/diction";
import { countWithPluralRu } from "../../core/plural-ru";
import { clamp } from "../../core/util/clamp";
import type { DictionRoundTile } from "../../results/DictionTileIcon";
import { cueText, type DictionCard } from "./diction-card";

/** What was done with one card of a round. */
export interface DictionCardOutcome {
  source: "read" | "record";
  rating: DictionRating | null;
  /** The attempt has reached the server. */
  stored: boolean;
}

type Outcomes = readonly (DictionCardOutcome | undefined)[];

interface RoundPlace {
  /** Where in the deck the card on show is, and the round's first card. */
  index: number;
  start: number;
  deckLength: number;
  length?: number;
}

/** A round counts no more cards than the deck has left, and never fewer than were shown. */
export function dictionRoundStep({
  index,
  start,
  deckLength,
  length = DICTION_ROUND_CARDS,
}: RoundPlace) {
  const step = Math.max(0, index - start);
  const available = Math.max(1, deckLength - Math.min(start, index));
  const total = Math.max(step + 1, Math.min(DICTION_ROUND_CARDS, length, available));
  return { step, total, last: step + 1 >= total };
}

export const cardsLabel = (count: number) =>
  countWithPluralRu(count, "карточка", "карточки", "карточек");

export function remainingCardsLabel(index: number, deckLength: number): string | null {
  const count = clamp(deckLength - index - 1, 0, DICTION_ROUND_CARDS);
  return count > 0 ? `Ещё ${cardsLabel(count)}` : null;
}

export const timesLabel = (count: number) => countWithPluralRu(count, "раз", "раза", "раз");

export function repetitionsLabel(count = 0): string {
  if (count < 1) return "Вслух";
  return count === 1 ? "Один раз" : `${timesLabel(count)} подряд`;
}

export const roundNextLabel = (isLast: boolean) =>
  isLast ? "Завершить разминку" : "Следующая карточка";

/** What to try after a take that wasn't clean. */
export function ratingHint(rating: DictionRating, { focus, dictionCue }: DictionCard) {
  if (rating === "clean") return null;
  if (rating === "stumble") return "Медленнее — и ещё раз";
  const advice = cueText(dictionCue);
  if (!focus) return advice ?? "Проговорите трудное место отдельно, потом всю фразу";
  return advice
    ? `Проговорите отдельно «${focus}». ${advice}`
    : `Проговорите отдельно «${focus}», потом всю фразу`;
}

export const tilesFromOutcomes = (outcomes: Outcomes): DictionRoundTile[] =>
  outcomes.map((outcome) => {
    if (!outcome) return { rating: null, label: "Пропущено", how: null };
    const { rating, source } = outcome;
    return {
      rating,
      label: rating ? DICTION_RATING_LABELS[rating] : "Прочитано",
      how: source === "record" ? "с записью" : "вслух",
    };
  });

/** As the analytics take them. */
export function roundCounts(outcomes: Outcomes) {
  const count = (isMeant: (outcome: DictionCardOutcome) => boolean) =>
    String(Math.min(DICTION_ROUND_CARDS, outcomes.filter((one) => one && isMeant(one)).length));
  return {
    read: count(({ source }) => source === "read"),
    recorded: count(({ source }) => source === "record"),
    rated: count(({ rating }) => rating !== null),
  };
}
