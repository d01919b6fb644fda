/*
 * Keeps the expert's view of a course's essays in live state and gives each lesson the means to
 * hand one in. `refresh` replaces the whole map with the server's list whenever the course, the
 * token or the news changes; `take` adds a single submission without a load. `forLesson` ties
 * uploads and submissions to a scope of course and lesson, so that it can be told whether the page
 * has moved on.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { useLiveState } from "../../../core/live-reducer";
import { useNews } from "../../../core/news";
import {
  type AssessmentSubmission,
  type AssessmentSubmitted,
  type CourseSubmissions,
  courseAssessmentLockKind,
  courseSubmissionKey,
  type EssayAnswerBody,
  mapCourseAssessmentSubmissions,
} from "../../questions/assessment-api";
import { createCourseAssessmentStatusLoader } from "../../questions/assessment-status-loader";
import {
  createCourseAssessmentRuntimeScopeController,
  createCourseEssayRuntimeBindings,
} from "../../questions/essay-bindings";
import type { CourseEssayQuestion } from "../../questions/essay-rules";

interface Assessments {
  submissions: CourseSubmissions;
  error: string | null;
  /** The server gives out no tasks yet. */
  locked?: "schedule";
  loading: boolean;
}

const NOTHING: Assessments = { submissions: new Map(), error: null, loading: false };
const FAILED = "Не удалось обновить статусы заданий.";

/** The essays of a course: what the expert says of them, and how one is handed in. */
export function useAssessments(token: string, courseId?: string) {
  const [state, live] = useLiveState(() => NOTHING);
  const [loader] = useState(() => createCourseAssessmentStatusLoader());
  const [scopes] = useState(createCourseAssessmentRuntimeScopeController);
  // Merges into `live.get()`, not the rendered `state`: callbacks that run after an await would
  // otherwise write back old fields.
  const change = (fields: Partial<Assessments>) => live.set({ ...live.get(), ...fields });

  async function refresh(id: string): Promise<void> {
    // `locked` stays as it was until a list arrives and clears it.
    change({ loading: true, error: null });
    await loader.refresh(
      token,
      id,
      (list) =>
        change({
          submissions: mapCourseAssessmentSubmissions(list),
          error: null,
          locked: undefined,
        }),
      () => change({ error: FAILED }),
      (code) => {
        // A code that means a lock sets `locked` and leaves `error` null; any other code counts as
        // a failed load.
        const locked = courseAssessmentLockKind(code);
        change(locked ? { locked } : { error: FAILED });
      },
    );
    change({ loading: false });
  }

  const begin = useEffectEvent((id: string) => void refresh(id));
  const news = useNews();
  // biome-ignore lint/correctness/useExhaustiveDependencies: a renewed token and news ask once more
  useEffect(() => {
    if (courseId) begin(courseId);
  }, [courseId, token, news]);
  // `loader` and `scopes` keep their first value, so a change of course or token doesn't run this
  // cleanup.
  useEffect(
    () => () => {
      loader.cancel();
      scopes.deactivate();
    },
    [loader, scopes],
  );

  function take(submission: AssessmentSubmission) {
    const key = courseSubmissionKey(submission.lessonId, submission.questionId);
    // A copy, since the first map belongs to `NOTHING` and is shared. The new identity also makes
    // effects that depend on `submissions` run again.
    const submissions = new Map(live.get().submissions).set(key, submission);
    change({ submissions, error: null });
  }

  /** Called at every render with the lesson that it shows. */
  function forLesson(lessonId: string | null) {
    const scope = scopes.activate(courseId, lessonId);
    // Without a scope there are no bindings, and `upload` and `submit` reject.
    const bindings =
      scope &&
      createCourseEssayRuntimeBindings({
        token,
        courseId: scope.courseId,
        lessonId: scope.lessonId,
        onSubmission: take,
        isCurrent: () => scopes.isCurrent(scope),
        // A list still on its way would replace the whole map, including what `take` has added.
        cancelHydration: () => {
          loader.cancel();
          change({ loading: false });
        },
      });
    const unavailable = () => Promise.reject(new Error("COURSE_ASSESSMENT_UNAVAILABLE"));
    return {
      ...state,
      refresh: () => void (scope && refresh(scope.courseId)),
      /** Whether the page still shows this lesson. */
      isCurrent: () => scope !== null && scopes.isCurrent(scope),
      upload: (question: CourseEssayQuestion, file: File): Promise<string> =>
        bindings ? bindings.upload(question, file) : unavailable(),
      submit: (
        question: CourseEssayQuestion,
        body: EssayAnswerBody,
      ): Promise<AssessmentSubmitted> =>
        bindings ? bindings.submit(question, body) : unavailable(),
    };
  }

  return { submissions: state.submissions, forLesson };
}
export type LessonAssessments = ReturnType<ReturnType<typeof useAssessments>["forLesson"]>;
