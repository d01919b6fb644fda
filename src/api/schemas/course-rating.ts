/*
 * Schemas for a course's ratings: whether somebody may rate, what was saved, and the average. They
 * are strict, so an unknown field fails the parse. `normalizeRatingSummary` is the lenient way in
 * and gives null where the others would report an error.
 */
import * as v from "valibot";
import { RATING_COMMENT_MAX } from "../text-limits";
import { count, timestamp, whole } from "./atoms";

export const RATING_APP_VERSION_MAX = 40;
/** An average of fewer ratings says little. */
const LEAST_RATINGS = 5;

const courseRatingSchema = v.strictObject({
  score: whole(1, 5),
  comment: v.nullable(v.pipe(v.string(), v.maxLength(RATING_COMMENT_MAX))),
  source: v.picklist(["course_complete", "course_page", "legacy_feedback"]),
  editCount: count,
  createdAt: timestamp,
  updatedAt: timestamp,
});
/** What one person thinks of a course. */
export type CourseRating = v.InferOutput<typeof courseRatingSchema>;

export const courseRatingEligibilitySchema = v.strictObject({
  canRate: v.boolean(),
  reason: v.picklist(["ok", "not_completed", "feature_disabled"]),
  rating: v.nullable(courseRatingSchema),
});
export type CourseRatingEligibility = v.InferOutput<typeof courseRatingEligibilitySchema>;

const ratingSummarySchema = v.strictObject({
  average: v.pipe(v.number(), v.minValue(1), v.maxValue(5)),
  count: v.pipe(v.number(), v.integer(), v.minValue(LEAST_RATINGS)),
});
export type RatingSummary = v.InferOutput<typeof ratingSummarySchema>;

/**
 * With fewer than five ratings `summary` has to be null; a missing field is refused.
 */
export const courseRatingSavedSchema = v.strictObject({
  rating: courseRatingSchema,
  created: v.boolean(),
  summary: v.nullable(ratingSummarySchema),
});
export type CourseRatingSaved = v.InferOutput<typeof courseRatingSavedSchema>;

/** For places that show a course with or without its rating. */
export function normalizeRatingSummary(value: unknown): RatingSummary | null {
  // Taking the entries without `strictObject` keeps the same limits but drops extra fields instead
  // of failing on them.
  const parsed = v.safeParse(v.object(ratingSummarySchema.entries), value);
  if (!parsed.success) return null;
  const { average, count } = parsed.output;
  // One decimal: 4.25 becomes 42.5, then 43, then 4.3.
  return { average: Math.round(average * 10) / 10, count };
}
