/*
 * Reads an answer into a whole course or throws. The schemas come first and settle the form of
 * each part, with strict objects that refuse unknown keys. Then parseNativeCourseDetail walks
 * through modules, lessons and checkpoints for the rules that a single schema can't see, such as a
 * key that is needed only in open modules, and hands each question to validateNativeQuestion.
 * Small schemas stand above the larger ones that use them, since a const must exist before it is
 * read.
 */
import * as v from "valibot";
import { finite, listOf, positive, trimmedText, url, uuid } from "../schemas/atoms";
import { lessonViewContextSchema } from "../schemas/course-views";
import { COURSE_QUESTION_TYPES, parseCourseQuestion } from "../schemas/questions";
import {
  courseDefinitionKey,
  nativeSharedCourseCardSchema,
  nativeSharedCourseLessonIdSchema,
} from "./facade";
import { validateNativeQuestion } from "./question-rules";

/*
 * A whole course, as the phone shell gets it. Half a course looks like a finished one, so any fault
 * refuses all of it.
 */

const texts = v.array(v.string());

/**
 * Serves a question's options, items and columns alike, so a change here reaches all three.
 */
const options = v.array(
  v.strictObject({ id: v.string(), label: v.string(), image: v.optional(url) }),
);

/**
 * The kind picks the one branch that applies, so a circle with a width is refused. Whether a
 * polygon has enough points is not looked at here.
 */
const shape = v.variant("kind", [
  v.strictObject({ kind: v.literal("rect"), x: finite, y: finite, width: finite, height: finite }),
  v.strictObject({ kind: v.literal("circle"), x: finite, y: finite, radius: finite }),
  v.strictObject({
    kind: v.literal("polygon"),
    points: v.array(v.strictObject({ x: finite, y: finite })),
  }),
]);

/**
 * Plain entries instead of a schema, so that drop zones can spread them and add correctObjectIds,
 * while hotspots use them as they are.
 */
const place = { id: v.string(), label: v.string(), shape };

/**
 * A picture needs its address here even when it has an asset id. The rules of questions would
 * accept a UUID alone, but they run only after this outline has passed.
 */
const dragObject = v.variant("kind", [
  v.strictObject({ id: v.string(), kind: v.literal("text"), label: v.string() }),
  v.strictObject({
    id: v.string(),
    kind: v.literal("image"),
    imageUrl: url,
    imageAssetId: v.optional(v.string()),
    alt: v.string(),
  }),
]);

/**
 * Empty alternatives pass this outline; checkBlank refuses them later, as it does a distractor
 * that repeats an alternative.
 */
const blank = v.strictObject({
  id: v.string(),
  alternatives: texts,
  kind: v.picklist(["text", "select"]),
  distractors: v.optional(texts),
  caseSensitive: v.optional(v.boolean()),
});

/** A question's outline. What its type needs is checked by the rules of questions. */
export const nativeSharedCourseQuestionSchema = v.strictObject({
  id: v.string(),
  question: v.string(),
  type: v.picklist(COURSE_QUESTION_TYPES),
  atSec: finite,
  ...v.partial(
    v.object({
      attemptPolicy: v.picklist(["single", "until_correct"]),
      points: finite,
      tag: v.string(),
      correctFeedback: v.string(),
      incorrectFeedback: v.string(),
      media: v.strictObject({
        url,
        kind: v.picklist(["image", "audio", "video"]),
        assetId: v.optional(v.string()),
      }),
      mediaUrl: url,

      options,
      correctId: v.string(),
      correctIds: texts,
      correctBoolean: v.boolean(),
      trueLabel: v.string(),
      falseLabel: v.string(),
      accepted: texts,
      caseSensitive: v.boolean(),
      numericTarget: finite,
      tolerance: finite,
      pairs: v.array(v.strictObject({ id: v.string(), left: v.string(), right: v.string() })),
      distractors: texts,
      items: options,
      partial: v.boolean(),
      cloze: v.array(blank),
      min: finite,
      max: finite,
      step: finite,
      value: finite,
      range: v.strictTuple([finite, finite]),
      minLabel: v.string(),
      maxLabel: v.string(),
      columns: options,
      rows: v.array(v.strictObject({ id: v.string(), label: v.string(), correctIds: texts })),
      multiplePerRow: v.boolean(),
      minWords: finite,
      maxWords: finite,
      maxChars: finite,
      allowAttachment: v.boolean(),
      background: v.strictObject({ url, assetId: v.optional(v.string()) }),
      dragObjects: v.array(dragObject),
      dropZones: v.array(v.strictObject({ ...place, correctObjectIds: texts })),
      hotspots: v.array(v.strictObject(place)),
    }),
  ).entries,
});

/**
 * Both ids must be UUIDs, unlike the asset ids within questions, which are any string at this
 * stage.
 */
const attachment = v.strictObject({
  id: uuid,
  assetId: uuid,
  kind: v.literal("pdf"),
  title: trimmedText(1, 160),
});

/**
 * The definitionKey is optional because a lesson can't see whether its module is locked;
 * parseNativeCourseDetail demands it for open ones. Mind absent against null: videoUrl must be
 * there but may be null, whereas posterUrl may be missing but not null.
 */
const lesson = v.strictObject({
  id: nativeSharedCourseLessonIdSchema,
  durationSec: v.optional(positive),
  ordinal: finite,
  title: v.string(),
  body: v.string(),
  contentIds: texts,
  attachments: v.optional(listOf(attachment, 0, 8)),
  status: v.picklist(["not_started", "in_progress", "completed"]),
  videoUrl: v.nullable(url),
  videoViewContext: v.optional(lessonViewContextSchema),
  posterUrl: v.optional(url),
  definitionKey: v.optional(courseDefinitionKey),
  checkpoints: v.optional(v.array(nativeSharedCourseQuestionSchema)),
});

/**
 * Nothing ties lockedReason to locked: a locked module may come without a reason, so a screen that
 * shows it needs a fallback.
 */
const module = v.strictObject({
  id: v.string(),
  ordinal: finite,
  title: v.string(),
  prerequisiteModuleIds: v.optional(texts),
  locked: v.boolean(),
  lockedReason: v.optional(
    v.strictObject({
      code: v.picklist(["assessment_required", "previous_module", "days_after_access", "date"]),
      message: v.string(),
    }),
  ),
  lessons: v.array(lesson),
});

/**
 * Takes over the fields of the list's card, so whatever the card requires is required here as
 * well. Only the entries are spread: a check piped onto the card schema as a whole would not come
 * along.
 */
export const nativeSharedCourseDetailSchema = v.strictObject({
  ...nativeSharedCourseCardSchema.entries,
  locked: v.boolean(),
  curator: v.optional(
    v.strictObject({
      name: v.string(),
      role: v.picklist(["curator", "expert", "teacher"]),
      telegramUrl: v.optional(v.string()),
      groupUrl: v.optional(v.string()),
    }),
  ),
  diplomaEligible: v.boolean(),
  modules: v.array(module),
});
export type NativeCourseDetail = v.InferOutput<typeof nativeSharedCourseDetailSchema>;

/** The course, or an error that says what is wrong with it. */
export function parseNativeCourseDetail(answer: unknown): NativeCourseDetail {
  // The loops below rely on the types that this settles. A fault of form throws valibot's own
  // error, not one of the codes below.
  const course = v.parse(nativeSharedCourseDetailSchema, answer);
  for (const { locked, lessons } of course.modules) {
    for (const { definitionKey, checkpoints = [] } of lessons) {
      // Asked of each lesson in an open module, also of one without questions.
      if (!locked && !definitionKey) throw new Error("COURSE_DEFINITION_REQUIRED");
      // A new set for each lesson: "q1" may occur in two lessons, but not twice in one.
      const seen = new Set<string>();
      for (const [index, checkpoint] of checkpoints.entries()) {
        const { id } = checkpoint;
        // An empty id, a repeated one and a question that can't be read all end in the same code.
        if (!id || seen.has(id) || !parseCourseQuestion(checkpoint, index)) {
          throw new Error("COURSE_CHECKPOINT_INVALID");
        }
        // Throws an error of its own, with a path such as "question.items", when reading would
        // lose something. The question it returns is not used: the course keeps the checkpoints as
        // the schema gave them.
        validateNativeQuestion(checkpoint, index);
        seen.add(id);
      }
    }
  }
  return course;
}
