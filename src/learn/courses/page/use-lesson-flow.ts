import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import { reportUnsentPractice } from "../../../api/trainers/rounds";
import { hapticImpact, hapticNotify } from "../../../core/bridge/haptics";
import { useLiveState } from "../../../core/live-reducer";
import { useNews } from "../../../core/news";
import { settleInSession } from "../../../core/session/hold-session";
import { useLoad } from "../../../core/session/use-load";
import { whenSentLater } from "../../../core/util/sent-later";
import { type MotivationRitual, resolveMotivationRitual } from "../../../ui/motivation-ritual";
import type { CourseSubmissions } from "../../questions/assessment-api";
import { forgetBegunAnswer } from "../../questions/begun-answer";
import {
  getCourseDetail,
  isLessonUnsent,
  markLessonProgress,
  withCourseLoadTimeout,
} from "../courses-api";
import {
  firstOpenLesson,
  isLessonCompleted,
  isModuleCompleted,
  type LockedModuleStep,
  lockedModuleStep,
  lockedModuleText,
  moduleLessonCounts,
  moduleOfLesson,
  nextLessonId,
  pickResumeLessonId,
} from "../path";
import type { CourseDetail, CourseLesson, LessonProgressResult } from "../records";
import { forgetAnswers, keepAnswers, resumeQuiz } from "./kept-answers";
import { type CourseQuizState, followQuiz, newQuiz, readQuiz } from "./quiz";

interface LessonLockNotice {
  /** Each notice is shown afresh. */
  id: number;
  text: string;
  step: LockedModuleStep | null;
}

interface LessonFlowState {
  activeLessonId: string | null;
  /** Its progress is on the way to the server. */
  savingLessonId: string | null;
  lockNotice: LessonLockNotice | null;
  progressError: string | null;
  /** The list of all lessons, in place of one of them. */
  contentsMode: boolean;
  expandedModuleId: string | null;
  completionOpen: boolean;
  milestone: MotivationRitual | null;
  quiz: CourseQuizState;
}

const BEGINNING: LessonFlowState = {
  activeLessonId: null,
  savingLessonId: null,
  lockNotice: null,
  progressError: null,
  contentsMode: false,
  expandedModuleId: null,
  completionOpen: false,
  milestone: null,
  quiz: newQuiz(),
};

interface LessonFlowOptions {
  token: string;
  course: CourseDetail | null;
  submissions: CourseSubmissions;
  onCourseUpdated: (course: CourseDetail) => void;
  /** Called when another lesson shows. */
  onLessonChange: () => void;
}

export const findLesson = (course: CourseDetail | null, lessonId: string | null) => {
  const module = course && moduleOfLesson(course.modules, lessonId);
  const lesson = module?.lessons.find(({ id }) => id === lessonId);
  return module && lesson ? { module, lesson } : null;
};

function withProgress(course: CourseDetail, result: LessonProgressResult): CourseDetail {
  const { lessonId, status, progress = course.progress } = result;
  const modules = course.modules.map((module) => ({
    ...module,
    lessons: module.lessons.map((each) => (each.id === lessonId ? { ...each, status } : each)),
  }));
  return { ...course, modules, ...(progress && { progress }) };
}

/** A film begins anew under another address, so the lesson on the page takes over only how far it has come. */
function withShownLesson(next: CourseDetail, shown: CourseDetail, lessonId: string | null) {
  const lesson = findLesson(shown, lessonId)?.lesson;
  const keep = (each: CourseLesson) =>
    lesson && each.id === lesson.id ? { ...lesson, status: each.status } : each;
  const modules = next.modules.map((module) => ({
    ...module,
    lessons: module.lessons.map(keep),
  }));
  return { ...next, modules };
}

/** Where the server says, or the next in order. */
function lessonAfter(token: string, { id, modules, progress }: CourseDetail, lessonId: string) {
  const resumeId = progress?.resumeLessonId;
  const inOrder = nextLessonId(modules, lessonId);
  if (!resumeId || resumeId === lessonId) return inOrder;
  if (!isLessonUnsent(token, id, resumeId)) return resumeId;
  // The server would go back to one that it still misses.
  const skipped = modules
    .filter(({ locked }) => !locked)
    .flatMap(({ lessons }) => lessons)
    .find((lesson) => !isLessonCompleted(lesson) && !isLessonUnsent(token, id, lesson.id));
  return inOrder ?? skipped?.id;
}

/**
 * Lessons that the server has missed go now, since its answer to this one leaves them out. The last lesson
 * of a module may open others. What they hold, and what all of them come to, comes with the course alone.
 */
async function withOthers(token: string, course: CourseDetail, lessonId: string) {
  const lessons = course.modules.flatMap((module) => module.lessons);
  const isMissing = () => lessons.some(({ id }) => isLessonUnsent(token, course.id, id));
  const wasMissing = isMissing();
  if (wasMissing) {
    await withCourseLoadTimeout(reportUnsentPractice(token), "missed lessons").catch(() => {});
  }
  const module = moduleOfLesson(course.modules, lessonId);
  const mayHaveOpened =
    module && isModuleCompleted(module) && course.modules.some(({ locked }) => locked);
  // The server would take back what it still misses.
  if ((!wasMissing && !mayHaveOpened) || isMissing()) return course;
  try {
    return await withCourseLoadTimeout(getCourseDetail(token, course.id), "course detail");
  } catch {
    return course;
  }
}

/** The way through the lessons of one course. */
export function useLessonFlow({
  token,
  course,
  submissions,
  onCourseUpdated,
  onLessonChange,
}: LessonFlowOptions) {
  const [state, live] = useLiveState(() => BEGINNING);
  const change = (fields: Partial<LessonFlowState>) => live.set({ ...live.get(), ...fields });
  const latest = useRef(course);
  const seen = useRef<{ id: string; resumeLessonId?: string | null }>(undefined);

  function updateCourse(next: CourseDetail) {
    latest.current = next;
    seen.current = { id: next.id, resumeLessonId: next.progress?.resumeLessonId };
    onCourseUpdated(next);
  }

  function changeQuiz(update: (quiz: CourseQuizState) => CourseQuizState) {
    const { quiz, activeLessonId, progressError } = live.get();
    const lesson = findLesson(latest.current, activeLessonId)?.lesson;
    if (!lesson) return;
    const next = followQuiz(update(quiz), lesson, submissions);
    const isJustDone = next.textQuizDone && !quiz.textQuizDone;
    if (next === quiz) return;
    change({ quiz: next, progressError: isJustDone ? null : progressError });
    if (lesson.status !== "completed") keepAnswers(lesson, next);
  }

  function show(lessonId: string | null, quizAttemptNonce = 0) {
    const found = findLesson(latest.current, lessonId);
    change({
      activeLessonId: lessonId,
      expandedModuleId: found?.module.id ?? null,
      progressError: null,
      quiz: { ...(found ? resumeQuiz(found.lesson) : newQuiz()), quizAttemptNonce },
    });
    changeQuiz((same) => same);
  }

  // What the page itself has changed is no reason to leave the lesson; what a load brought may be.
  useLayoutEffect(() => {
    latest.current = course;
    if (!course) return;
    const resumeLessonId = course.progress?.resumeLessonId;
    const isSame = seen.current?.id === course.id && seen.current.resumeLessonId === resumeLessonId;
    seen.current = { id: course.id, resumeLessonId };
    if (isSame && findLesson(course, live.get().activeLessonId)) return;
    hapticImpact("light");
    showFirst(pickResumeLessonId(course.modules, resumeLessonId));
  }, [course, live]);
  const showFirst = useEffectEvent((lessonId: string | null) => show(lessonId));

  const followExpert = useEffectEvent(() => changeQuiz((same) => same));
  // biome-ignore lint/correctness/useExhaustiveDependencies: an essay may have been looked at
  useEffect(followExpert, [submissions]);

  // A day may have opened modules, and the line may have taken a lesson along that waited for it.
  const news = useNews();
  const [firstNews] = useState(news);
  const asked = useRef<CourseDetail>(undefined);
  useLoad(
    token,
    course && news !== firstNews ? `${course.id} ${news}` : null,
    () => {
      asked.current = latest.current ?? undefined;
      return getCourseDetail(token, asked.current?.id ?? "");
    },
    (end) => {
      const { activeLessonId, savingLessonId } = live.get();
      const shown = latest.current;
      // What was done meanwhile is newer.
      if (end.stage === "failed" || !shown || shown !== asked.current || savingLessonId) return;
      const next = withShownLesson(end.data, shown, activeLessonId);
      updateCourse(next);
      if (findLesson(next, activeLessonId)?.lesson.status === "completed") {
        change({ progressError: null });
      }
    },
  );

  /** Gives the course as it is afterwards. */
  async function save(lessonId: string, status: "in_progress" | "completed") {
    const { id = "" } = latest.current ?? {};
    change({ savingLessonId: lessonId });
    const end = await settleInSession(token, async (sameSession) => {
      const result = sameSession(await markLessonProgress(token, id, lessonId, status));
      if (!latest.current) throw new Error("COURSE_NOT_FOUND");
      const course = withProgress(latest.current, result);
      return status === "completed" ? withOthers(token, course, lessonId) : course;
    });
    if (live.get().savingLessonId === lessonId) change({ savingLessonId: null });
    return end;
  }

  async function openLesson(lessonId: string, moduleClosed: boolean): Promise<void> {
    const course = latest.current;
    if (!course) return;
    if (moduleClosed) {
      const moduleId = moduleOfLesson(course.modules, lessonId)?.id ?? "";
      const where = { course, moduleId };
      const id = (live.get().lockNotice?.id ?? 0) + 1;
      change({ lockNotice: { id, text: lockedModuleText(where), step: lockedModuleStep(where) } });
      return;
    }
    change({ lockNotice: null });
    show(lessonId);
    const end = await save(lessonId, "in_progress");
    // Nobody is told when it fails: the lesson is there anyway.
    if (end?.stage === "ready") updateCourse(end.data);
  }

  /** The next lesson needn't wait for the server. After the last one, only the server knows what opens. */
  function goOnUnsent(lessonId: string): void {
    const course = latest.current;
    if (!course || !nextLessonId(course.modules, lessonId)) return;
    updateCourse(withProgress(course, { lessonId, status: "completed" }));
  }

  async function completeLesson(): Promise<void> {
    const { activeLessonId, savingLessonId, quiz } = live.get();
    const found = findLesson(latest.current, activeLessonId);
    if (!found || found.module.locked || savingLessonId === activeLessonId) return;
    const { id } = found.lesson;
    if (!readQuiz(quiz, found.lesson, submissions).canComplete) {
      change({ progressError: "Сначала ответьте на все вопросы урока." });
      return;
    }
    change({ progressError: null });
    const before = latest.current;
    const end = await save(id, "completed");
    if (!end) return;
    const isKept = end.stage === "failed" && isLessonUnsent(token, latest.current?.id ?? "", id);
    if (end.stage === "ready" || isKept) {
      forgetAnswers(id);
      forgetBegunAnswer();
    }
    if (end.stage === "failed") {
      if (isKept) goOnUnsent(id);
      change({
        progressError: isKept
          ? `Урок сохранён — отметим его, ${whenSentLater()}.`
          : "Не удалось сохранить прогресс. Проверьте сеть и попробуйте ещё раз.",
      });
      hapticNotify("error");
      return;
    }
    const after = end.data;
    updateCourse(after);
    change({ milestone: before && milestoneOf(before, after, id) });
    if ((after.progress?.percent ?? 0) >= 100) {
      change({ completionOpen: true });
      return;
    }
    // Whoever has gone to another lesson meanwhile stays there.
    if (live.get().activeLessonId !== id) return;
    const next = lessonAfter(token, after, id);
    if (!next || next === id) return;
    show(next, live.get().quiz.quizAttemptNonce);
    onLessonChange();
  }

  return {
    ...state,
    changeQuiz,
    openLesson,
    completeLesson,
    /** Takes what a renewed film has changed. */
    updateCourse,
    latestCourse: () => latest.current,

    /** To the module that has to be passed first. */
    jumpToModule({ moduleId }: LockedModuleStep) {
      change({ lockNotice: null, contentsMode: false });
      const module = latest.current?.modules.find(({ id }) => id === moduleId);
      const lesson = module && firstOpenLesson(module);
      if (!lesson) return;
      change({ expandedModuleId: moduleId });
      void openLesson(lesson.id, module.locked === true);
      onLessonChange();
    },

    expandModule: (expandedModuleId: string) => change({ expandedModuleId }),
    showContents: (contentsMode: boolean) => change({ contentsMode }),
    openCompletion: () => change({ completionOpen: true }),
    closeCompletion: () => change({ completionOpen: false }),
    forgetMilestone: () => change({ milestone: null }),
    closeLockNotice(id: number) {
      if (live.get().lockNotice?.id === id) change({ lockNotice: null });
    },
  };
}
export type LessonFlow = ReturnType<typeof useLessonFlow>;

/** Half of the course says more than half of the module. */
function milestoneOf(before: CourseDetail, after: CourseDetail, lessonId: string) {
  const countsIn = (course: CourseDetail) => {
    const module = moduleOfLesson(course.modules, lessonId);
    return module ? moduleLessonCounts(module) : { completed: 0, total: 0 };
  };
  const module = countsIn(after);
  return (
    (after.progress &&
      resolveMotivationRitual({
        type: "learning_progress",
        scope: "course",
        completedCount: after.progress.completedCount,
        totalCount: after.progress.totalCount,
        previousCompletedCount: before.progress?.completedCount ?? 0,
      })) ??
    resolveMotivationRitual({
      type: "learning_progress",
      scope: "module",
      completedCount: module.completed,
      totalCount: module.total,
      previousCompletedCount: countsIn(before).completed,
    })
  );
}
