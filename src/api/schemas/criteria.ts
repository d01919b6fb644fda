import * as v from "valibot";
import { whole } from "./atoms";

/* Apart from the analysis' many schemas, since home needs these and none of the others. */

const percent = whole(0, 100);

/** What every analysis scores, in the order in which the app shows it. */
export const CRITERION_KEYS = [
  "goalFit",
  "clarity",
  "structure",
  "specificity",
  "vocabulary",
] as const;
export type CriterionKey = (typeof CRITERION_KEYS)[number];

export const criterionScoresSchema = v.object({
  goalFit: percent,
  clarity: percent,
  structure: percent,
  specificity: percent,
  vocabulary: percent,
});
/** Five scores from 0 to 100. */
export type CriterionScores = v.InferOutput<typeof criterionScoresSchema>;
