import type { CourseLesson } from "../records";

/** What the button at the foot of a lesson leads to. */
export type LessonFoot = "next" | "finish" | "saving" | "questions" | "film" | "complete";

interface FootSituation {
  lesson: CourseLesson;
  hasNext: boolean;
  isSaving: boolean;
  allResolved: boolean;
  /** Its film has been on, or can't be played. */
  wasFilmOn: boolean;
}

export function lessonFoot(situation: FootSituation): LessonFoot {
  const { lesson, hasNext, isSaving, allResolved, wasFilmOn } = situation;
  if (lesson.status === "completed") return hasNext ? "next" : "finish";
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
