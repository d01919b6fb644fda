import * as v from "valibot";
import { uuid } from "./atoms";

/** Which version of a course was on the screen. */
export const courseViewContextSchema = v.strictObject({ courseVersionId: uuid });
export type CourseViewContext = v.InferOutput<typeof courseViewContextSchema>;

/** Which video of it. */
export const lessonViewContextSchema = v.strictObject({
  courseVersionId: uuid,
  mediaKey: v.pipe(v.string(), v.regex(/^course-video-v1:[\da-f]{64}$/)),
});
export type LessonViewContext = v.InferOutput<typeof lessonViewContextSchema>;

/** A visit that was reported twice counts once. */
export type CourseViewBody = CourseViewContext & { visitId: string };
export type LessonViewBody = LessonViewContext & { visitId: string };

export const viewAckSchema = v.strictObject({ recorded: v.boolean() });
export type ViewAck = v.InferOutput<typeof viewAckSchema>;
