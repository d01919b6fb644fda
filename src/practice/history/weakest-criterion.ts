import { listCoachSessions } from "../../api/coach/coach";
import { asRecord, numberValue, oneOf } from "../../api/readers";
import type { CriterionKey, CriterionScores } from "../../api/schemas/criteria";
import { CRITERION_TRAINERS, weakestCriteria } from "../../api/trainers/trainer-constants";
import { clamp } from "../../core/util/clamp";

const SESSIONS_LOOKED_AT = 10;

/** What to work on, and the trainer that helps with it. */
export interface WeakestCriterion {
  criterion: CriterionKey;
  /** 0 to 100. */
  score: number;
  trainerId: (typeof CRITERION_TRAINERS)[CriterionKey];
}

const weakestWith = (criterion: CriterionKey, score: number): WeakestCriterion => ({
  criterion,
  score: clamp(score, 0, 100),
  trainerId: CRITERION_TRAINERS[criterion],
});

function weakestCriterionOf(scores: CriterionScores): WeakestCriterion | null {
  const { keys, score } = weakestCriteria(scores);
  return keys[0] ? weakestWith(keys[0], score) : null;
}

/** Looks at the latest analysis that has scores; null when there is none among the last few. */
export async function loadWeakestCriterion(token: string): Promise<WeakestCriterion | null> {
  const { items } = await listCoachSessions(token, { limit: SESSIONS_LOOKED_AT });
  const scores = items.find((session) => session.scores)?.scores;
  return scores ? weakestCriterionOf(scores) : null;
}

/** Reads a copy that was kept on the device. */
export function readWeakestCriterion(value: unknown): WeakestCriterion | null {
  const { criterion, score } = asRecord(value);
  const known = oneOf(criterion, Object.keys(CRITERION_TRAINERS) as CriterionKey[]);
  return known ? weakestWith(known, numberValue(score) ?? 0) : null;
}
