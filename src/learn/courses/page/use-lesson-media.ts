/*
 * These hooks keep a lesson's media working and report its film views. One session object takes
 * the current lesson and visibility on each render and is attached while the component is mounted.
 * A film refresh writes its answer into the course held by the lesson flow, while a question
 * refresh reads a newly fetched course and hands back only an address. Both ask latestCourse for
 * the course when called, not when rendered.
 */
import { useEffect, useRef, useState } from "react";
import type { CourseQuestion } from "../../../api/schemas/questions";
import { getCourseDetail, getCourseLessonMedia } from "../courses-api";
import { type CourseDetail, type CourseLesson, type LessonMedia, mapLessons } from "../records";
import { createViewReportSession } from "../view-reports";
import type { LessonAssessments } from "./use-assessments";
import { findLesson, type LessonFlow } from "./use-lesson-flow";

/** Gives what to call when the lesson's film really plays: it then counts as watched, once for each visit. */
export function useLessonViews(
  token: string,
  courseId: string,
  lesson: CourseLesson,
  isShown: boolean,
): () => void {
  const [views] = useState(() => createViewReportSession("lesson"));
  const visit = views.configure(token, courseId, lesson.id, isShown);

  useEffect(() => {
    views.attach();
    return () => views.detach();
  }, [views]);
  return () => views.observe(visit, lesson.videoViewContext);
}

/** The same course with the film's new address. */
function withLessonMedia(course: CourseDetail, lessonId: string, media: LessonMedia): CourseDetail {
  // The old videoViewContext is dropped before the new media is spread in, so an answer without
  // one can't leave a new film with the former context.
  const renew = ({ videoViewContext: _, ...lesson }: CourseLesson): CourseLesson => ({
    ...lesson,
    ...media,
  });
  return mapLessons(course, (lesson) => (lesson.id === lessonId ? renew(lesson) : lesson));
}

function courseQuestionMediaUrl(
  course: CourseDetail,
  lessonId: string,
  questionId: string,
): string | null {
  const found = findLesson(course, lessonId);
  if (!found || found.module.locked) return null;
  const question = found.lesson.checkpoints?.find(({ id }) => id === questionId);
  if (!question) return null;
  // An address in media wins; mediaUrl is read only when that is null or undefined and the
  // question has such a field.
  return question.media?.url ?? ("mediaUrl" in question ? (question.mediaUrl ?? null) : null);
}

interface FreshMediaOptions {
  token: string;
  lessonId: string;
  flow: Pick<LessonFlow, "latestCourse" | "updateCourse">;
  assessments: Pick<LessonAssessments, "isCurrent">;
}

/** New addresses for films, sounds and pictures whose own have stopped working. */
export function useFreshMedia({ token, lessonId, flow, assessments }: FreshMediaOptions) {
  const lastRequest = useRef(0);
  const { latestCourse, updateCourse } = flow;
  const { isCurrent } = assessments;

  return {
    async refreshVideo(): Promise<void> {
      const course = latestCourse();
      if (!course || !isCurrent()) throw new Error("VIDEO_NOT_AVAILABLE");
      lastRequest.current += 1;
      const request = lastRequest.current;
      const media = await getCourseLessonMedia(token, course.id, lessonId);
      const latest = latestCourse();
      // Checked again because the wait may outlast the lesson or overlap another refresh: when
      // request 2 has started, the answer to request 1 is dropped, even if it arrives last.
      if (!latest || !isCurrent() || request !== lastRequest.current) return;
      updateCourse(withLessonMedia(latest, lessonId, media));
    },

    /** The page's own record stays as it is. */
    async refreshQuestion({ id }: CourseQuestion): Promise<string | null> {
      const course = latestCourse();
      if (!course || !id) return null;
      return courseQuestionMediaUrl(await getCourseDetail(token, course.id), lessonId, id);
    },
  };
}
