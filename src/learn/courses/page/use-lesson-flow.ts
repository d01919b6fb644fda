import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import { reportUnsentPractice } from "../../../api/trainers/rounds";
import { notifyPracticeSaved } from "../../../core/api/cache";
import { withDeadline } from "../../../core/api/wall-clock";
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
import {
  type CourseDetail,
  type CourseLesson,
  type LessonProgressResult,
  mapLessons,
} from "../records";
import { awaitedEnd, forgetAnswers, keepAnswers, resumeQuiz } from "./kept-answers";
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
  const next = mapLessons(course, (each) => (each.id === lessonId ? { ...each, status } : each));
  return { ...next, ...(progress && { progress }) };
}

/**
 * A film begins anew under another address, so the lesson on the page takes over only how far it has come.
 * One of a closed module came without what it holds.
 */
function withShownLesson(next: CourseDetail, shown: CourseDetail, lessonId: string | null) {
  const found = findLesson(shown, lessonId);
  if (!found || found.module.locked) return next;
  const { lesson } = found;
  return mapLessons(next, (each) =>
    each.id === lesson.id ? { ...lesson, status: each.status } : each,
  );
}

const isAtEnd = ({ progress }: CourseDetail) => (progress?.percent ?? 0) >= 100;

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

/** The device keeps a lesson from the first moment on, so nobody waits longer for the server. */
const SAVING_MAX_MS = 10_000;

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

  const isUnsent = (lessonId: string | null) =>
    isLessonUnsent(token, latest.current?.id ?? "", lessonId ?? "");

  function changeQuiz(update: (quiz: CourseQuizState) => CourseQuizState) {
    const { quiz, activeLessonId, progressError } = live.get();
    const lesson = findLesson(latest.current, activeLessonId)?.lesson;
    if (!lesson) return;
    const next = followQuiz(update(quiz), lesson, submissions);
    const isJustDone = next.textQuizDone && !quiz.textQuizDone;
    if (next === quiz) return;
    const isOpen = lesson.status !== "completed";
    change({ quiz: next, progressError: isJustDone && isOpen ? null : progressError });
    if (isOpen) keepAnswers(lesson, next);
  }

  function show(lessonId: string | null, quizAttemptNonce = 0) {
    const found = findLesson(latest.current, lessonId);
    change({
      activeLessonId: lessonId,
      expandedModuleId: found?.module.id ?? null,
      progressError: isUnsent(lessonId) ? savedText() : null,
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
    begin(course);
  }, [course, live]);
  const begin = useEffectEvent((opened: CourseDetail) => {
    show(pickResumeLessonId(opened.modules, opened.progress?.resumeLessonId));
    if (isAtEnd(opened) && awaitedEnd.load() === opened.id) change({ completionOpen: true });
  });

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
      const { activeLessonId, savingLessonId, progressError } = live.get();
      const shown = latest.current;
      // What was done meanwhile is newer.
      if (end.stage === "failed" || !shown || shown !== asked.current || savingLessonId) return;
      const next = withShownLesson(end.data, shown, activeLessonId);
      updateCourse(next);
      const hasCounted = findLesson(next, activeLessonId)?.lesson.status === "completed";
      if (!progressError || !hasCounted || isUnsent(activeLessonId)) return;
      // The lesson on the page has waited for this.
      change({ progressError: null, completionOpen: isAtEnd(next) });
    },
  );

  /** Gives the course as it is afterwards, or what to wait for when the server takes too long. */
  async function save(lessonId: string, status: "in_progress" | "completed") {
    const { id = "" } = latest.current ?? {};
    change({ savingLessonId: lessonId });
    const saving = settleInSession(token, async (sameSession) => {
      const result = sameSession(await markLessonProgress(token, id, lessonId, status));
      if (!latest.current) throw new Error("COURSE_NOT_FOUND");
      const course = withProgress(latest.current, result);
      return status === "completed" ? withOthers(token, course, lessonId) : course;
    });
    const deadline = Date.now() + SAVING_MAX_MS;
    const wait = await settleInSession(token, () => withDeadline(saving, deadline));
    if (live.get().savingLessonId === lessonId) change({ savingLessonId: null });
    if (wait?.stage !== "ready") return null;
    return wait.data.timedOut ? ({ stage: "late", saving } as const) : wait.data.value;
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
    // The server doesn't know yet that it is done.
    if (isUnsent(lessonId)) return;
    const end = await save(lessonId, "in_progress");
    // Nobody is told when it fails: the lesson is there anyway.
    if (end?.stage === "ready") updateCourse(end.data);
  }

  function tell(lessonId: string, progressError: string): void {
    // Whoever has gone to another lesson meanwhile would take it for that one's.
    if (live.get().activeLessonId !== lessonId) return;
    change({ progressError });
    hapticNotify("error");
  }

  /** The server hears of it later; nobody needs to wait for that. */
  function leaveToDevice(lessonId: string): void {
    const course = latest.current;
    if (!course) return;
    forgetLesson(lessonId);
    updateCourse(withProgress(course, { lessonId, status: "completed" }));
    tell(lessonId, savedText());
  }

  /** It isn't done, even if it was called saved before. */
  function takeBack(lessonId: string): void {
    const course = latest.current;
    if (course && findLesson(course, lessonId)?.lesson.status === "completed") {
      updateCourse(withProgress(course, { lessonId, status: "in_progress" }));
    }
    tell(lessonId, "Не удалось сохранить прогресс. Проверьте сеть и попробуйте ещё раз.");
  }

  function forgetLesson(lessonId: string): void {
    forgetAnswers(lessonId);
    if (live.get().activeLessonId === lessonId) forgetBegunAnswer();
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
    const isDone = (lesson: CourseLesson) =>
      lesson.id === id || isLessonCompleted(lesson) || isUnsent(lesson.id);
    // Whoever closes the app meanwhile sees the end when they are back.
    if (before?.modules.every(({ lessons }) => lessons.every(isDone))) awaitedEnd.save(before.id);
    const end = await save(id, "completed");
    if (!end) return;
    if (end.stage === "late") {
      leaveToDevice(id);
      const lateEnd = await end.saving;
      // It is news by now, and moves nobody on.
      if (lateEnd?.stage === "ready") notifyPracticeSaved();
      else if (lateEnd && !isUnsent(id)) takeBack(id);
      return;
    }
    if (end.stage === "failed") {
      if (isUnsent(id)) leaveToDevice(id);
      else takeBack(id);
      return;
    }
    forgetLesson(id);
    const after = end.data;
    updateCourse(after);
    change({ milestone: before && milestoneOf(before, after, id) });
    if (isAtEnd(after)) {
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
    closeCompletion() {
      awaitedEnd.save(null);
      change({ completionOpen: false });
    },
    forgetMilestone: () => change({ milestone: null }),
    closeLockNotice(id: number) {
      if (live.get().lockNotice?.id === id) change({ lockNotice: null });
    },
  };
}
export type LessonFlow = ReturnType<typeof useLessonFlow>;

const savedText = () => `Урок сохранён — отметим его, ${whenSentLater()}.`;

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
