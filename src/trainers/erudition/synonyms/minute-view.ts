/*
 * Derives what a result screen shows from the stored result, afresh at each call, so that a mark
 * made by hand reaches the count, the verdict and the plural form together.
 */
import { pluralRu } from "../../../core/plural-ru";
import { splitUnlistedWords } from "../synonym-score";
import { eruditionTier, tallySynonyms } from "../synonym-tally";
import type { MinuteResult } from "./synonyms-run";

/** What a result shows, with the words that were marked by hand until now. */
export function viewMinute(result: MinuteResult, word: string, letter: string) {
  const { score, aiAccepted, selfReported, aiChecked, analysis } = result;
  const tally = tallySynonyms({ score, aiAccepted, selfReported });
  const { unlisted, other } = splitUnlistedWords({ word, letter, extras: score.extras });
  // A word that the coach accepted is counted in the tally, so it leaves both groups of leftovers.
  const isNotCounted = (heard: string) => !aiAccepted.includes(heard);
  return {
    score,
    tally,
    verdict: eruditionTier(tally.count),
    countWord: pluralRu(tally.count, "синоним", "синонима", "синонимов"),
    named: { unlisted: unlisted.filter(isNotCounted), other: other.filter(isNotCounted) },
    aiChecked,
    analysis,
    word,
    letter,
  };
}

export type MinuteView = ReturnType<typeof viewMinute>;
