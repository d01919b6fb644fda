import * as v from "valibot";
import { CRITERION_LABELS, overallScore, SITUATION_KEYS } from "../trainers/trainer-constants";
import { whole } from "./atoms";
import {
  CRITERION_KEYS,
  type CriterionKey,
  type CriterionScores,
  criterionScoresSchema,
} from "./criteria";
import { DICTION_CONTRACT_MODES } from "./diction";

/** `first-run-screens.tsx` has it in a title. */
export const PROGRAM_DAYS = 14;

const criterion = v.picklist(CRITERION_KEYS);
/** Days on which the minute about oneself is said again. */
const repeatDay = v.picklist([7, 14]);
export type ProgramRepeatDay = v.InferOutput<typeof repeatDay>;

const stepTargetSchema = v.variant("screen", [
  v.object({
    screen: v.literal("tongue_deck"),
    dictionMode: v.picklist(DICTION_CONTRACT_MODES),
    cards: whole(1, 10),
  }),
  v.object({ screen: v.literal("trainer"), mode: v.picklist(["research", "prep"]) }),
  v.object({ screen: v.literal("situation"), scenarioId: v.picklist(SITUATION_KEYS) }),
  v.object({ screen: v.literal("first_minute"), repeatDay }),
  v.object({ screen: v.picklist(["word_of_day", "materials", "voice_warmup"]) }),
]);
/** Where a step is done. */
export type ProgramStepTarget = v.InferOutput<typeof stepTargetSchema>;

const programStepSchema = v.object({
  kind: v.picklist([
    "diction_warmup",
    "diction_cards",
    "impromptu_research",
    "persuasion",
    "word_of_day",
    "materials",
    "repeat_minute",
    "voice_warmup",
  ]),
  minutes: whole(1, 30),
  target: stepTargetSchema,
  done: v.boolean(),
});
export type ProgramStep = v.InferOutput<typeof programStepSchema>;
export type ProgramStepKind = ProgramStep["kind"];

const programDaySchema = v.object({
  day: whole(1, PROGRAM_DAYS),
  kind: v.picklist(["steps", "repeat"]),
  /** What this day trains. */
  focus: criterion,
  steps: v.array(programStepSchema),
  state: v.picklist(["done", "open", "upcoming"]),
  today: v.boolean(),
  completedAt: v.nullable(v.string()),
  /** The minute that was said again. */
  repeat: v.nullable(v.object({ sessionId: v.string(), scores: criterionScoresSchema })),
});
export type ProgramDay = v.InferOutput<typeof programDaySchema>;

export const programSchema = v.object({
  id: v.string(),
  status: v.picklist(["active", "completed", "archived"]),
  goal: v.picklist(["work", "public", "personal"]),
  focus: v.strictTuple([criterion, criterion]),
  /** What the first minute got, from which the program was made. */
  baselineScores: criterionScoresSchema,
  startDay: v.string(),
  today: v.string(),
  /** The number of today; above 14 once the program has run out. */
  todayIndex: v.pipe(v.number(), v.integer()),
  daysDone: whole(0, PROGRAM_DAYS),
  days: v.array(programDaySchema),
});
/** Two weeks of short steps, made for one person. */
export type Program = v.InferOutput<typeof programSchema>;

/** Null for somebody who has no program yet. */
export const programReplySchema = v.object({ program: v.nullable(programSchema) });

const difference = {
  before: v.pipe(v.number(), v.integer()),
  after: v.pipe(v.number(), v.integer()),
  delta: v.pipe(v.number(), v.integer()),
};

const programComparisonSchema = v.object({
  day: repeatDay,
  ...difference,
  rows: v.array(v.object({ key: criterion, label: v.string(), ...difference })),
});
/** A minute that was said again, beside the first one. */
export type ProgramComparison = v.InferOutput<typeof programComparisonSchema>;

export const programRepeatReplySchema = v.object({
  program: programSchema,
  comparison: programComparisonSchema,
});
export type ProgramRepeatResult = v.InferOutput<typeof programRepeatReplySchema>;

/** What a program works on. */
export function weakestTwoCriteria(scores: CriterionScores): [CriterionKey, CriterionKey] {
  const [first, second] = [...CRITERION_KEYS].sort((a, b) => scores[a] - scores[b]);
  return [first, second] as [CriterionKey, CriterionKey];
}

const compare = (before: number, after: number) => ({ before, after, delta: after - before });

export function buildProgramComparison({
  day,
  baseline,
  repeat,
}: {
  day: ProgramRepeatDay;
  baseline: CriterionScores;
  repeat: CriterionScores;
}): ProgramComparison {
  return {
    day,
    ...compare(overallScore(baseline), overallScore(repeat)),
    rows: CRITERION_KEYS.map((key) => ({
      key,
      label: CRITERION_LABELS[key],
      ...compare(baseline[key], repeat[key]),
    })),
  };
}
