/*
 * Builds the short lines of text that the entry shows about a mode: the result so far, the advice
 * for today and a hint for the coming session. Where the summary or the advice is missing, a line
 * is undefined or loses a part, so callers pass on what they have without checking it first.
 */
import {
  type DictionMode,
  type DictionSummary,
  selfRatingLine,
} from "../../../api/schemas/diction";
import { DICTION_TAKE_SECONDS } from "../../../api/trainers/trainer-constants";
import { modeSummaryOf } from "../deck/deck-state";
import {
  DICTION_MODE_SHORT_LABELS,
  DICTION_MODE_TEXTS,
  dictionTempo,
  entryModeTitle,
  type TempoId,
} from "../diction-modes";
import { cardsLabel } from "../diction-round";

type Recommendation = DictionSummary["recommendation"] | undefined;

/**
 * Drops falsy facts, a count of 0 among them, so a condition can be passed as it is. With nothing
 * left the result is an empty string, not undefined.
 */
export const joinFacts = (...facts: unknown[]) => facts.filter(Boolean).join(" · ");

/** Nothing before the mode's first recorded card. */
export function modeCleanLine(summary: DictionSummary | null, mode: DictionMode) {
  const entry = modeSummaryOf(summary, mode);
  return entry?.recorded ? selfRatingLine(entry.clean, entry.recorded) : undefined;
}

export const modeCaption = (summary: DictionSummary | null, mode: DictionMode) =>
  joinFacts(DICTION_MODE_TEXTS[mode].description, modeCleanLine(summary, mode));

const todayLine = (cards: number, modeName: string) =>
  `Сегодня: ${cardsLabel(cards)} — ${modeName}`;

export const todayRecommendationLine = (advised: Recommendation) =>
  advised ? todayLine(advised.cards, entryModeTitle(advised.mode)) : undefined;

export function dictionEntryHintLine({
  mode,
  tempo,
  recommendation,
  sessionCards,
}: {
  mode?: DictionMode;
  tempo: TempoId;
  recommendation: Recommendation;
  sessionCards?: number;
}): string {
  // Testing mode first keeps two undefined values from counting as a match.
  if (mode && recommendation?.mode === mode) {
    return todayLine(recommendation.cards, DICTION_MODE_SHORT_LABELS[mode]);
  }
  return joinFacts(
    sessionCards && cardsLabel(sessionCards),
    `темп «${dictionTempo(tempo).label}»`,
    `запись по ${DICTION_TAKE_SECONDS} секунд`,
  );
}
