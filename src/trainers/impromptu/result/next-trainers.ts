/*
 * Chooses two trainers to go on with and words a reason for each. The first follows from the
 * weakest criterion. The second follows from the filler rate and falls back to a warm-up when
 * fillers are few, uncounted, or already answered by the first choice.
 */
import type { CriterionScores } from "../../../api/schemas/criteria";
import {
  CRITERION_LABELS,
  CRITERION_TRAINERS,
  type NextFocusTrainerId,
  TRAINER_ADVICE,
  weakestCriteria,
} from "../../../api/trainers/trainer-constants";
import { formatTenthsRu } from "../../../core/numbers-ru";
import { joinWithAnd } from "../copy";

interface NextTrainer {
  id: NextFocusTrainerId;
  /** Why this one. */
  reason: string;
}

/** Where to go on: one trainer for the weakest criterion, and one for the flow of the speech. */
export function impromptuNextTrainers(
  scores: CriterionScores,
  /** Null when nobody counted them. */
  fillersPer100: number | null,
  manyFillers: number,
): [NextTrainer, NextTrainer] {
  const weakest = weakestCriteria(scores);
  // In a tie the first key decides the trainer, though the reason names all the tied criteria.
  // `goalFit` covers an empty list of keys.
  const id = CRITERION_TRAINERS[weakest.keys[0] ?? "goalFit"];
  const first = { id, reason: `${weaknessOf(weakest)} ${TRAINER_ADVICE[id]}` };

  // Strictly below the limit. An unknown rate isn't fluent either, which is why null is checked
  // again in the next condition; the warm-up then says nothing about the number of fillers.
  const isFluent = fillersPer100 !== null && fillersPer100 < manyFillers;
  if (fillersPer100 !== null && !isFluent && id !== "speech") {
    const count = formatTenthsRu(fillersPer100);
    return [
      first,
      {
        id: "speech",
        reason: `Слова-паразиты и заминки: ${count} на 100 слов. Проговорите речь по суфлёру без них.`,
      },
    ];
  }
  const warmUp = isFluent
    ? "Паразитов немного. Разомнитесь перед следующей записью."
    : "Разомнитесь перед следующей записью.";
  return [first, { id: "tongue", reason: warmUp }];
}

/**
 * A full tie is checked first, because then there are no others to be lower than. For 40 and 40.4
 * the test expects both labels with "по 40".
 */
function weaknessOf({ keys, score }: ReturnType<typeof weakestCriteria>): string {
  const labels = keys.map((key) => CRITERION_LABELS[key]);
  if (labels.length === Object.keys(CRITERION_LABELS).length) return `Все критерии — по ${score}.`;
  return labels.length === 1
    ? `${labels[0]} ${score} — ниже других.`
    : `${joinWithAnd(labels)} — по ${score}, ниже других.`;
}
