import { invalidateCache } from "../../core/api/cache";
import { StaleSessionError } from "../../core/session/scope";
import {
  type AssessmentSubmission,
  courseAssessmentCachePrefix,
  courseAssessmentLockedCode,
  listAssessmentSubmissions,
} from "./assessment-api";

/** Keeps what experts have said up to date. Of several answers only the newest is told. */
export function createCourseAssessmentStatusLoader(
  load = (token: string, courseId: string) =>
    listAssessmentSubmissions(token, courseId, { fresh: true }),
  invalidate = invalidateCache,
) {
  let revision = 0;
  let running: { courseId: string; loading: Promise<boolean> } | null = null;

  return {
    /** True when this call has told its list. Who asks while the same course is asked for joins in. */
    refresh(
      token: string,
      courseId: string,
      onLoaded: (submissions: AssessmentSubmission[]) => void,
      onError: () => void,
      onLocked: (code: string) => void = onError,
    ): Promise<boolean> {
      if (running?.courseId === courseId) return running.loading;
      revision += 1;
      const own = revision;
      invalidate(courseAssessmentCachePrefix(courseId));

      async function run(): Promise<boolean> {
        try {
          const submissions = await load(token, courseId);
          if (own !== revision) return false;
          onLoaded(submissions);
          return true;
        } catch (error) {
          if (own !== revision || error instanceof StaleSessionError) return false;
          const code = courseAssessmentLockedCode(error);
          if (code === null) onError();
          else onLocked(code);
          return false;
        }
      }
      const loading = run().finally(() => {
        if (own === revision) running = null;
      });
      running = { courseId, loading };
      return loading;
    },

    cancel() {
      revision += 1;
      running = null;
    },
  };
}
