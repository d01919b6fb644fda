import type { CourseLesson } from "../records";

/** What the button at the foot of a lesson leads to. */
export type LessonFoot = "next" | "finish" | "saving" | "questions" | "film" | "complete";

interface FootSituation {
  lesson: CourseLesson;
  hasNext: boolean;
  isSaving: boolean;
  /** It is done, and the server hasn't heard of it. */
  isWaiting: boolean;
  allResolved: boolean;
  /** Its film has been on, or can't be played. */
  wasFilmOn: boolean;
}

export function lessonFoot(situation: FootSituation): LessonFoot {
  const { lesson, hasNext, isSaving, isWaiting, allResolved, wasFilmOn } = situation;
  if (lesson.status === "completed") {
    if (hasNext) return "next";
    // What comes after the last lesson, only the server knows.
    if (!isWaiting) return "finish";
    return isSaving ? "saving" : "complete";
  }
  if (isSaving) return "saving";
  if (allResolved) return "complete";
  return lesson.videoUrl && !wasFilmOn ? "film" : "questions";
}

export const FOOT_LABELS: Record<LessonFoot, string> = {
  next: "К следующему",
  finish: "Курс пройден",
  saving: "Сохраняем…",
  questions: "Пройти проверку",
  film: "Смотреть",
  complete: "Дальше",
};

export const isMainFoot = (foot: LessonFoot) => foot === "questions" || foot === "complete";
