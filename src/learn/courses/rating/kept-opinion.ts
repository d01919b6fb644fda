/*
 * Keeps one unfinished opinion, marked with its course, so that the form can open with it again.
 * It works on both sides of the reducer: withKeptOpinion fills in the action before, and
 * keepOpinion stores the resulting draft after.
 */
import { asRecord, numberValue, stringValue } from "../../../api/readers";
import { createKeptDraft } from "../../../core/session/kept-draft";
import {
  type CourseRatingAction,
  type CourseRatingDraft,
  type CourseRatingState,
  courseRatingDraft,
} from "./rating-state";

/* What somebody is writing about a course outlasts a reload. */

const opinion = createKeptDraft("courses.opinion", asRecord);

function read(courseId: string): CourseRatingDraft | undefined {
  const kept = opinion.load() ?? {};
  // A draft begun for another course must not show up in this one's form.
  if (kept.courseId !== courseId) return undefined;
  // Stored data may lack a field or hold another type, so each falls back to its empty value.
  return { score: numberValue(kept.score) ?? 0, comment: stringValue(kept.comment) ?? "" };
}

/** Gives an action that opens the form what was begun there. */
export const withKeptOpinion = (
  courseId: string,
  action: CourseRatingAction,
): CourseRatingAction =>
  action.type === "loaded" || action.type === "load_failed" || action.type === "edit"
    ? { ...action, draft: read(courseId) }
    : action;

export function keepOpinion(
  courseId: string,
  { type }: CourseRatingAction,
  state: CourseRatingState,
): void {
  if (type === "select" || type === "comment") {
    // The course goes in with the draft, because `read` matches on it. A failed save touches
    // nothing, so the text outlives it.
    opinion.save({ courseId, ...courseRatingDraft(state) });
  } else if (type === "save_succeeded" || type === "cancel") opinion.save(null);
}
