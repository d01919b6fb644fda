import { useEffect, useEffectEvent, useState } from "react";
import { accountKey } from "../../api/keys";
import { type CourseSummary, listCourses, peekCourses } from "../../api/learn/courses";
import { dateOf, moscowDayMonthRu } from "../../core/dates-ru";
import { settleInSession } from "../../core/session/hold-session";

/**
 * The course that home puts first for those who take it with a group: its own name in the list of
 * courses and that of its page, such as "golos,golos-potok".
 */
const LEARNING_COURSE_SLUGS: readonly string[] = (
  import.meta.env.VITE_LEARNING_COURSE_SLUGS || "bolshoe-vystuplenie"
).split(",");

/** The course that the person learns with, or null; undefined until that is known. A failed load changes nothing. */
export function useLearningCourse(
  token: string,
  enabled: boolean,
  refreshNonce: number,
): CourseSummary | null | undefined {
  const owner = accountKey(token);
  const [held, setHeld] = useState(() => {
    const known = peekCourses(token);
    return known && { owner, course: learningCourseOf(known) };
  });
  const load = useEffectEvent(() => settleInSession(token, () => listCourses(token)));

  // biome-ignore lint/correctness/useExhaustiveDependencies: the nonce is a reason to look again
  useEffect(() => {
    if (!enabled) return undefined;
    let isAwaited = true;
    void load().then((end) => {
      if (!isAwaited || !end) return;
      if (end.stage === "ready") setHeld({ owner, course: learningCourseOf(end.data) });
      else setHeld((before) => (before?.owner === owner ? before : { owner, course: null }));
    });
    return () => {
      isAwaited = false;
    };
  }, [token, enabled, refreshNonce]);

  return held?.owner === owner ? held.course : undefined;
}

export const learningCourseOf = (
  courses: readonly CourseSummary[],
  slugs = LEARNING_COURSE_SLUGS,
): CourseSummary | null =>
  courses.find(({ slug, hasAccess }) => hasAccess && slugs.includes(slug)) ?? null;

export interface LearningStatus {
  title: string;
  cta: string;
}

/** Where the person stands in the course. */
export function learningStatus(
  {
    progress,
    cohort,
    resumeLessonTitle,
  }: Pick<CourseSummary, "progress" | "cohort" | "resumeLessonTitle">,
  now = new Date(),
): LearningStatus {
  if (progress && progress.totalCount > 0 && progress.completedCount >= progress.totalCount) {
    return { title: "Курс пройден", cta: "Вернуться к урокам" };
  }
  const start = dateOf(cohort?.startsAt);
  if (start && start > now) {
    return { title: `Поток начнётся ${moscowDayMonthRu(start)}`, cta: "Открыть программу курса" };
  }
  return { title: resumeLessonTitle || "Ваше обучение", cta: "Продолжить обучение" };
}
