import type { CourseLesson } from "../records";

/** What the button at the foot of a lesson leads to. */
export type LessonFoot = "next" | "finish" | "saving" | "questions" | "film" | "complete";

interface FootSituation {
  lesson: CourseLesson;
  hasNext: boolean;
  isSaving: boolean;
  allResolved: boolean;
  canComplete: boolean;
}

export function lessonFoot(situation: FootSituation): LessonFoot {
  const { lesson, hasNext, isSaving, allResolved, canComplete } = situation;
  if (lesson.status === "completed") return hasNext ? "next" : "finish";
  if (isSaving) return "saving";
  if (!allResolved) return "questions";
  return lesson.videoUrl && !canComplete ? "film" : "complete";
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
