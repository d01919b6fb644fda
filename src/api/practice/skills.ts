/*
 * Fetches two small sets of figures for the practice screens, the diction and voice extras and the
 * progress towards achievements, and checks each against a schema before handing it on. Nothing is
 * cached or filled in: a misfit fails the whole read, with status 502 passed explicitly.
 */
import * as v from "valibot";
import { ask, readShape } from "../endpoint";
import { count, listOf, text, whole } from "../schemas/atoms";

/**
 * Refuses zero, both for a count of exercises and for a target.
 */
const atLeastOne = v.pipe(count, v.minValue(1));

const skillExtraSchema = v.object({
  percent: whole(0, 100),
  /** Against the 30 days before. */
  delta: v.nullable(whole(-100, 100)),
  /** Cards, or warm-ups. */
  count: atLeastOne,
  /** Oldest first. */
  series: listOf(
    v.object({ day: v.pipe(v.string(), v.regex(/^\d{4}-\d{2}-\d{2}$/)), value: whole(0, 100) }),
    0,
    30,
  ),
});
export type SkillExtra = v.InferOutput<typeof skillExtraSchema>;

/**
 * Each skill may be null by itself; a person who has done neither gets null for both.
 */
const skillExtrasSchema = v.object({
  diction: v.nullable(skillExtraSchema),
  voice: v.nullable(skillExtraSchema),
});
export type SkillExtras = v.InferOutput<typeof skillExtrasSchema>;

/** The two skills that no analysis measures, over the last 30 days. */
export const getPracticeSkillExtras = async (token: string): Promise<SkillExtras> =>
  readShape(
    skillExtrasSchema,
    await ask(token, "GET /v1/me/practice-skill-extras"),
    "Unexpected practice skill extras payload",
    "PRACTICE_SKILL_EXTRAS_SHAPE",
    502,
  );

/**
 * Value and target are checked separately, so a value beyond its target passes.
 */
const achievementProgressSchema = v.object({
  items: v.array(v.object({ code: text(1, 64), value: count, target: atLeastOne })),
});
export type AchievementProgressItem = v.InferOutput<typeof achievementProgressSchema>["items"][0];

/**
 * Unwraps the list, so callers see the items and not the envelope.
 */
export const getAchievementProgress = async (token: string): Promise<AchievementProgressItem[]> =>
  readShape(
    achievementProgressSchema,
    await ask(token, "GET /v1/me/achievement-progress"),
    "Unexpected achievement progress payload",
    "ACHIEVEMENT_PROGRESS_SHAPE",
    502,
  ).items;
