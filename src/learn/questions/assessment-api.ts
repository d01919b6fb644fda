/*
 * Reads a member's essay submissions for a course and sends new ones, checking each answer against
 * a schema before it is handed on. A list may come from the cache, under a key made of the course
 * and the tail of the token; sending drops that entry, since it lacks the new essay. The page
 * looks submissions up in a map keyed by lesson and question. When a request fails, the last
 * helpers tell a lock from other failures.
 */
import * as v from "valibot";
import { ask, readShape } from "../../api/endpoint";
import { tokenTail } from "../../api/keys";
import { cachedFetch, invalidateCache } from "../../core/api/cache";
import { isApiError } from "../../core/api/errors";

const filled = v.pipe(v.string(), v.nonEmpty());

const submissionSchema = v.object({
  questionId: filled,
  lessonId: filled,
  status: v.picklist(["pending", "in_review", "approved", "needs_changes"]),
  reviewerComment: v.nullable(v.string()),
  createdAt: filled,
  updatedAt: filled,
  points: v.pipe(v.number(), v.finite(), v.minValue(0)),
});
/** An essay as the expert has it. */
export type AssessmentSubmission = v.InferOutput<typeof submissionSchema>;

const submissionsSchema = v.object({ submissions: v.array(submissionSchema) });

const submittedSchema = v.object({
  submission: submissionSchema,
  /** False when the server had this one already. */
  created: v.boolean(),
});
export type AssessmentSubmitted = v.InferOutput<typeof submittedSchema>;

export interface EssayAnswerBody {
  text?: string;
  attachmentAssetId?: string;
}

const INVALID = "COURSE_ASSESSMENT_RESPONSE_INVALID";

/** Covers the lists of all accounts. */
export const courseAssessmentCachePrefix = (courseId: string) =>
  `course:assessment:${encodeURIComponent(courseId)}:`;
const courseAssessmentCacheKey = (token: string, courseId: string) =>
  courseAssessmentCachePrefix(courseId) + tokenTail(token);

const pathOf = (courseId: string) =>
  `/v1/courses/${encodeURIComponent(courseId)}/assessment-submissions` as const;

/**
 * With `fresh` the list goes around the cache, neither read from it nor stored in it. The status
 * loader and the search for an essay whose answer was lost ask this way, as an older list would
 * mislead them.
 */
export function listAssessmentSubmissions(
  token: string,
  courseId: string,
  { fresh = false } = {},
): Promise<AssessmentSubmission[]> {
  const load = async () =>
    readShape(submissionsSchema, await ask(token, `GET ${pathOf(courseId)}`), INVALID).submissions;
  return fresh ? load() : cachedFetch(courseAssessmentCacheKey(token, courseId), load);
}

export async function submitCourseAssessment(
  token: string,
  courseId: string,
  body: EssayAnswerBody & { lessonId: string; questionId: string },
): Promise<AssessmentSubmitted> {
  const answer = await ask(token, `POST ${pathOf(courseId)}`, body);
  const submitted = readShape(submittedSchema, answer, INVALID);
  invalidateCache(courseAssessmentCacheKey(token, courseId));
  invalidateCache(`course:${courseId}`);
  return submitted;
}

/** Where the page finds the submission of a lesson's question. */
export const courseSubmissionKey = (lessonId: string, questionId: string) =>
  `${lessonId}:${questionId}`;

export type CourseSubmissions = ReadonlyMap<string, AssessmentSubmission>;

/**
 * Should two submissions share a lesson and a question, the one later in the list wins, because a
 * later pair replaces an earlier one in a `Map`.
 */
export const mapCourseAssessmentSubmissions = (
  submissions: readonly AssessmentSubmission[],
): CourseSubmissions =>
  new Map(submissions.map((one) => [courseSubmissionKey(one.lessonId, one.questionId), one]));

/** The code of a refusal, "" when it has none; null for any other failure. */
export const courseAssessmentLockedCode = (error: unknown): string | null =>
  isApiError(error, { status: 403 }) ? (error.code ?? "") : null;

/**
 * Takes the code that `courseAssessmentLockedCode` gives. A refusal without a code comes as ""
 * and, like each other code, gives undefined.
 */
export const courseAssessmentLockKind = (code: string): "schedule" | undefined =>
  code === "COURSE_LOCKED" ? "schedule" : undefined;
