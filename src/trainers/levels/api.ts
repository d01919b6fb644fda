import * as v from "valibot";
import { ask, readShape, send } from "../../api/endpoint";
import { finite, orNull, validItems, whole } from "../../api/schemas/atoms";
import {
  CHALLENGE_STATUSES,
  LEVEL_TAKE_REASONS,
  LEVEL_TRIAL_STATES,
  MASTER_LEVEL,
  TOP_LEVEL,
} from "../../api/trainers/level-keys";
import { TRAINER_KEYS, type TrainerKey } from "../../core/trainer-key";
import type { LevelCeremony } from "../../ui/state/levels/levels";

/*
 * The server counts what people practise towards their levels; here its answers are read. A row that
 * lacks its trainer, level or names fails the answer. Of the rest, what is wrong is left out.
 */

const name = v.pipe(v.string(), v.nonEmpty());
const amount = v.pipe(finite, v.minValue(0));
const need = v.pipe(finite, v.gtValue(0));
const level = whole(1, TOP_LEVEL);

const textOrNone = v.fallback(v.string(), "");
const textOrNull = v.fallback(v.nullable(v.string()), null);
const amountOrNone = v.fallback(amount, 0);
const yes = v.fallback(v.boolean(), false);
const share = v.fallback(
  v.pipe(
    amount,
    v.transform((part) => Math.min(1, part)),
  ),
  0,
);

const upToNeed = <Counted extends { have: number; need: number }>(counted: Counted): Counted => ({
  ...counted,
  have: Math.min(counted.have, counted.need),
});

const requirementSchema = v.pipe(
  v.object({
    id: name,
    label: name,
    note: textOrNull,
    have: amount,
    need,
    done: yes,
    /** People say themselves how it went. */
    selfReported: yes,
    /** Doesn't count yet. */
    soon: yes,
  }),
  v.transform((requirement) => ({
    ...upToNeed(requirement),
    done: requirement.done || requirement.have >= requirement.need,
  })),
);
export type LevelRequirement = v.InferOutput<typeof requirementSchema>;

const trialSchema = v.pipe(
  v.object({
    id: name,
    label: name,
    note: textOrNone,
    state: v.picklist(LEVEL_TRIAL_STATES),
    have: amountOrNone,
    need,
    usedToday: yes,
  }),
  v.transform(upToNeed),
);
/** The last step before the next level. */
export type LevelTrial = v.InferOutput<typeof trialSchema>;

const openSchema = v.object({ id: name, label: name, kind: v.fallback(v.string(), "mode") });

const lastTakeSchema = v.object({
  id: name,
  at: name,
  counted: v.boolean(),
  /** Why it didn't count. */
  reason: orNull(v.picklist(LEVEL_TAKE_REASONS)),
});

const pair = orNull(v.pipe(v.object({ have: amount, need }), v.transform(upToNeed)));

const listedChallenge = v.object({
  targetLevel: v.number(),
  name: textOrNone,
  task: textOrNone,
  /** The app has it. */
  live: v.fallback(v.boolean(), true),
});

const challengeSchema = v.pipe(
  v.object({
    next: v.object({
      status: v.picklist(CHALLENGE_STATUSES),
      targetLevel: level,
      streak: pair,
      inARow: pair,
    }),
    challenges: validItems(listedChallenge),
  }),
  v.transform(({ next: { streak, inARow, ...next }, challenges }) => {
    const listed = challenges.find(({ targetLevel }) => targetLevel === next.targetLevel);
    // Days in a row, or else passes in a row.
    return listed?.name ? { ...listed, ...next, progress: streak ?? inARow } : null;
  }),
);

const rowSchema = v.object({
  trainer: v.picklist(TRAINER_KEYS),
  /** The trainer's. */
  title: name,
  level,
  /** What the server calls the level. */
  tier: name,
  task: textOrNone,
  /** What someone is called from the master's level on. */
  masterTitle: textOrNull,
  /** How long the way to the master's level may take, in words. */
  weeks: textOrNone,
  /** 0 to 1, towards the next level. */
  progress: share,
  masterProgress: share,
  /** Null at the end of the path. */
  next: orNull(v.object({ level, tier: name })),
  /** What the next level asks for. */
  reqs: validItems(requirementSchema),
  trial: orNull(trialSchema),
  opens: validItems(openSchema),
  reachedAt: textOrNull,
  last: orNull(lastTakeSchema),
  challenge: orNull(challengeSchema),
});
export interface TrainerLevelRow extends v.InferOutput<typeof rowSchema> {
  rulesVersion: number;
}

const FIRST_CEREMONY_LEVEL = 2;

const ceremonySchema = v.pipe(
  v.object({
    trainer: v.picklist(TRAINER_KEYS),
    level: whole(FIRST_CEREMONY_LEVEL, TOP_LEVEL),
    tier: textOrNone,
    title: textOrNone,
    levels: validItems(whole(FIRST_CEREMONY_LEVEL, TOP_LEVEL)),
  }),
  v.transform((ceremony) => {
    const lower = ceremony.levels
      .filter((reached) => reached < ceremony.level)
      .sort((a, b) => a - b);
    return { ...ceremony, levels: [...new Set(lower), ceremony.level] };
  }),
);

export interface TrainerLevelList {
  /** The levels of all trainers, added up. */
  total: number;
  maxTotal: number;
  trainers: TrainerLevelRow[];
  ceremonies: LevelCeremony[];
}

export interface TrainerLevelAnswer {
  trainer: TrainerLevelRow;
  ceremony: LevelCeremony | null;
}

const readLevels = <Schema extends v.GenericSchema>(
  schema: Schema,
  answer: unknown,
  what: string,
) => readShape(schema, answer, `Unexpected trainer levels payload: ${what}`, "LEVELS_SHAPE", 502);

const OLDEST_RULES = 2;

/** `rulesVersion` stands beside the rows in an answer. */
export const parseTrainerLevelRow = (row: unknown, rulesVersion: unknown): TrainerLevelRow => ({
  ...readLevels(rowSchema, row, "trainer"),
  rulesVersion: v.is(amount, rulesVersion) ? rulesVersion : OLDEST_RULES,
});

export const parseLevelCeremony = (ceremony: unknown): LevelCeremony | null =>
  v.parse(orNull(ceremonySchema), ceremony);

const listSchema = v.object({
  trainers: v.pipe(v.array(v.unknown()), v.nonEmpty()),
  total: orNull(amount),
  maxTotal: orNull(amount),
  rulesVersion: v.optional(v.unknown()),
  ceremonies: validItems(ceremonySchema),
});

export async function fetchTrainerLevels(accessToken: string): Promise<TrainerLevelList> {
  const answer = await ask(accessToken, "GET /v1/me/trainer-levels");
  const { rulesVersion, ceremonies, ...list } = readLevels(listSchema, answer, "list");
  const trainers = list.trainers.map((row) => parseTrainerLevelRow(row, rulesVersion));
  return {
    total: list.total ?? sumOfLevels(trainers),
    maxTotal: list.maxTotal ?? trainers.length * MASTER_LEVEL,
    trainers,
    ceremonies,
  };
}

export const sumOfLevels = (rows: readonly TrainerLevelRow[]) =>
  rows.reduce((sum, row) => sum + row.level, 0);

const oneSchema = v.object({
  trainer: v.optional(v.unknown()),
  rulesVersion: v.optional(v.unknown()),
  ceremony: orNull(ceremonySchema),
});

export async function fetchTrainerLevel(
  accessToken: string,
  trainer: TrainerKey,
): Promise<TrainerLevelAnswer> {
  const answer = await ask(accessToken, `GET /v1/me/trainer-levels/${trainer}`);
  const { trainer: row, rulesVersion, ceremony } = readLevels(oneSchema, answer, "one");
  return { trainer: parseTrainerLevelRow(row, rulesVersion), ceremony };
}

/** Says that the levels were celebrated. False when the server didn't hear it. */
export async function acknowledgeLevelCeremony(
  accessToken: string,
  { trainer, level }: Pick<LevelCeremony, "trainer" | "level">,
): Promise<boolean> {
  try {
    await send(accessToken, `POST /v1/me/trainer-levels/${trainer}/ceremony/ack`, { level });
    return true;
  } catch {
    return false;
  }
}
