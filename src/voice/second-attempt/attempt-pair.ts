/*
 * Turns two attempts into what the card shows, what can be shared and the change in the overall
 * score. Both pass through the same conversion with the default mark categories, so their figures
 * can be compared.
 */
import { overallScore } from "../../api/trainers/trainer-constants";
import { DEFAULT_SPEECH_MARKS_SETTINGS } from "../../api/trainers/trainer-ui-settings";
import {
  bestImprovedCriterion,
  type CompareRow,
  compareFocusRows,
  compareHeadline,
  overallDelta,
  toCompareSide,
} from "./compare";
import type { AttemptResult } from "./first-attempt";

type Attempt = Pick<AttemptResult, "analysis" | "transcript">;

const sideOf = ({ analysis, transcript }: Attempt) =>
  toCompareSide(analysis, transcript, DEFAULT_SPEECH_MARKS_SETTINGS.categories);

/** Two attempts with every kind of mark counted: for the card, for sharing, and what the score has gained. */
export function compareAttempts(firstAttempt: Attempt, secondAttempt: Attempt) {
  // The order carries meaning: the first attempt is the "before" of each pair.
  const [first, second] = [sideOf(firstAttempt), sideOf(secondAttempt)];
  const scores = { before: overallScore(first.scores), after: overallScore(second.scores) };
  const rows: readonly CompareRow[] = compareFocusRows(first, second);
  // Either rate may be unknown, and then the pair is dropped. The check is against null because 0
  // is a real rate.
  const [before, after] = [first.fillersPer100, second.fillersPer100];
  return {
    card: { ...scores, headline: compareHeadline(first, second), rows },
    progress: {
      ...scores,
      criterion: bestImprovedCriterion(first, second),
      fillersPer100: before !== null && after !== null ? { before, after } : null,
    },
    delta: overallDelta(first, second),
  };
}
