/*
 * Checks the answer that carries a coach score for each day of a 7-day or 30-day window. Each
 * point is checked by itself, then the length of the list is held against `days`.
 */
import * as v from "valibot";
import { dayKey } from "./atoms";

/**
 * A null score goes with 0 sessions, and a number with at least one. A score of 0 from 2 sessions
 * passes, while null with 2 sessions fails.
 */
const scoreTrendPointSchema = v.pipe(
  v.object({
    day: dayKey,
    score: v.nullable(v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(100))),
    /** Takes that were analysed on that day. */
    sessions: v.pipe(v.number(), v.integer(), v.minValue(0)),
  }),
  v.check(
    ({ score, sessions }) => (score === null) === (sessions === 0),
    "A score needs analyzed sessions",
  ),
);
export type ScoreTrendPoint = v.InferOutput<typeof scoreTrendPointSchema>;

export const coachScoreTrendResponseSchema = v.pipe(
  v.object({
    days: v.picklist([7, 30]),
    scope: v.picklist(["all", "impromptu"]),
    points: v.array(scoreTrendPointSchema),
  }),
  v.check(({ days, points }) => points.length === days, "One point per day"),
);
/** The average score of each of the last days. */
export type ScoreTrend = v.InferOutput<typeof coachScoreTrendResponseSchema>;
