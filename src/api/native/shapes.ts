/*
 * Checks requests and answers with valibot schemas, some passed on from neighbouring modules and
 * the rest built here from shared atoms. The objects declared here are strict, so a key that is
 * not listed fails the parse, and a new field must be added here before it is sent. The header
 * reader is more lenient: it ignores what it does not know and answers with a flag for each
 * optional field.
 */
import * as v from "valibot";
import { isExactLessonId } from "../../core/api/native-operations";
import { finite, text, timestamp, url, uuid, whole } from "../schemas/atoms";
import { DICTION_CONTRACT_MODES, dictionCardMetaSchema } from "../schemas/diction";

/* All that the phone shell's course and knowledge operations send and answer, in one place. */

export { courseViewContextSchema, lessonViewContextSchema } from "../schemas/course-views";
export {
  nativeSharedCourseDetailSchema,
  nativeSharedCourseQuestionSchema,
} from "./course-detail";
export {
  nativeBootstrapSchema,
  nativeSharedCourseCardSchema,
  nativeSharedCourseLessonIdSchema,
  nativeSharedCourseMediaSchema,
  nativeSharedCourseProgressInputSchema,
  nativeSharedCourseProgressSchema,
} from "./facade";

/** Lists the optional course fields that a client understands. */
export const NATIVE_COURSE_FIELDS_HEADER = "x-sanvel-course-fields";

/**
 * A list of header values is joined with commas first, so one entry may itself hold several names:
 * ["lesson-duration", "x, view-context"] sets two flags. Anything that is neither a string nor an
 * array counts as empty and leaves all four false. Whole names are compared, so part of a name
 * does not match.
 */
export function nativeCourseFieldsAsked(header: unknown) {
  const listed = Array.isArray(header) ? header.join(",") : header;
  const fields = (typeof listed === "string" ? listed : "")
    .split(",")
    .map((field) => field.trim().toLowerCase());
  return {
    lessonsPending: fields.includes("lessons-pending"),
    lessonDuration: fields.includes("lesson-duration"),
    viewContext: fields.includes("view-context"),
    lessonAttachments: fields.includes("lesson-attachments"),
  };
}

/* Essays and the files that go with them */

const assessmentId = v.pipe(
  v.string(),
  v.maxLength(128),
  v.check(isExactLessonId, "Invalid exact identity"),
);
/**
 * 10,485,760 bytes. The upload request and its answer share this limit through `byteSize`.
 */
const MOST_BYTES = 10 * 1024 * 1024;
const byteSize = whole(1, MOST_BYTES);

export const nativeCourseAssessmentUploadInputSchema = v.strictObject({
  lessonId: assessmentId,
  questionId: assessmentId,
  mimeType: text(0, 120),
  byteSize,
  checksumSha256: text(32, 128),
  fileName: text(1, 240),
});

export const nativeCourseAssessmentUploadSchema = v.strictObject({
  assetId: uuid,
  uploadUrl: url,
  token: v.string(),
  mimeType: v.string(),
  byteSize,
});

/**
 * An essay can come as text, as an uploaded asset or as both. Either key may be absent, but null
 * is refused.
 */
export const nativeCourseAssessmentSubmitInputSchema = v.strictObject({
  lessonId: assessmentId,
  questionId: assessmentId,
  text: v.optional(text(0, 10_000)),
  attachmentAssetId: v.optional(uuid),
});

/**
 * The statuses are a closed list: a new one fails the parse until it is added here.
 * `reviewerComment` has to be present, as null when there is no comment.
 */
export const nativeCourseAssessmentSubmissionSchema = v.strictObject({
  lessonId: assessmentId,
  questionId: assessmentId,
  status: v.picklist(["pending", "in_review", "approved", "needs_changes"]),
  reviewerComment: v.nullable(v.string()),
  createdAt: timestamp,
  updatedAt: timestamp,
  points: finite,
});

/* The library */

const nullableText = v.nullable(v.string());

/**
 * Nullable keys must be present even when they hold nothing, while the optional ones may be left
 * out. The diction fields are spread last, so one that shared a name with a key above would
 * replace it.
 */
export const nativeSharedMaterialSchema = v.strictObject({
  id: uuid,
  type: v.string(),
  title: v.string(),
  summary: v.string(),
  body: v.string(),
  kind: nullableText,
  phrase: nullableText,
  coverUrl: nullableText,
  progressStatus: nullableText,
  mediaMimeType: nullableText,
  tags: v.array(v.string()),
  hasPdf: v.boolean(),
  favorited: v.boolean(),
  gallery: v.array(v.strictObject({ assetId: uuid })),
  dictionMode: v.optional(v.picklist(DICTION_CONTRACT_MODES)),
  difficulty: v.optional(v.picklist(["easy", "medium", "hard"])),
  ...v.partial(dictionCardMetaSchema).entries,
});

export const nativeSharedFavoriteSchema = v.strictObject({
  id: uuid,
  contentUnitId: uuid,
  createdAt: timestamp,
  type: v.string(),
  title: v.string(),
  summary: v.string(),
  kind: nullableText,
});

/**
 * Carries no title or type, unlike a favourite, so whoever shows it has to find the material by
 * `contentUnitId`.
 */
export const nativeSharedRepeatSchema = v.strictObject({
  contentUnitId: uuid,
  createdAt: timestamp,
});
