import { isRefusal } from "../../core/api/errors";
import { hapticNotify } from "../../core/bridge/haptics";
import {
  type AssessmentSubmission,
  type AssessmentSubmitted,
  type EssayAnswerBody,
  listAssessmentSubmissions,
  submitCourseAssessment,
} from "./assessment-api";
import { uploadAssessmentAttachment } from "./assessment-upload";
import { type CourseEssayQuestion, isEssaySubmissionSettled } from "./essay-rules";

/** The lesson that a page shows; of no use any more once the page shows another. */
export interface LessonScope {
  revision: number;
  courseId: string;
  lessonId: string;
}

/** The page says what it shows; whoever waits for an answer asks whether it still does. */
export function createCourseAssessmentRuntimeScopeController() {
  let revision = 0;
  let shown: Partial<Omit<LessonScope, "revision">> = {};

  function activate(courseId?: string | null, lessonId?: string | null): LessonScope | null {
    const next = { courseId: courseId ?? undefined, lessonId: lessonId ?? undefined };
    if (next.courseId !== shown.courseId || next.lessonId !== shown.lessonId) {
      revision += 1;
      shown = next;
    }
    return courseId && lessonId ? { revision, courseId, lessonId } : null;
  }

  return {
    activate,
    deactivate: () => void activate(),
    isCurrent: (scope: LessonScope) => scope.revision === revision,
    isCourseCurrent: (courseId: string) => courseId === shown.courseId,
  };
}

interface EssayRuntime {
  token: string;
  courseId: string;
  lessonId: string;
  upload?: typeof uploadAssessmentAttachment;
  submit?: typeof submitCourseAssessment;
  onSubmission: (submission: AssessmentSubmission) => void;
  notify?: typeof hapticNotify;
  isCurrent?: () => boolean;
  /** An older answer about the statuses must not come after this one. */
  cancelHydration?: () => void;
}

/** How the essays of one lesson reach the expert, as long as the page shows that lesson. */
export function createCourseEssayRuntimeBindings({
  token,
  courseId,
  lessonId,
  upload = uploadAssessmentAttachment,
  submit = submitCourseAssessment,
  onSubmission,
  notify = hapticNotify,
  isCurrent = () => true,
  cancelHydration = () => {},
}: EssayRuntime) {
  function assertCurrent() {
    if (!isCurrent()) throw new Error("COURSE_ASSESSMENT_STALE_SCOPE");
  }
  function identify({ id }: CourseEssayQuestion) {
    if (!id) throw new Error("COURSE_ASSESSMENT_QUESTION_ID_REQUIRED");
    assertCurrent();
    return { lessonId, questionId: id };
  }

  /** The answer to an earlier try may have been lost: then the expert has the essay, and takes no other. */
  async function findSent(questionId: string, refusal: unknown): Promise<AssessmentSubmitted> {
    if (!isRefusal(refusal)) throw refusal;
    const all = await listAssessmentSubmissions(token, courseId, { fresh: true });
    const sent = all.find((one) => one.lessonId === lessonId && one.questionId === questionId);
    if (!sent || !isEssaySubmissionSettled(sent)) throw refusal;
    return { submission: sent, created: false };
  }

  return {
    async upload(question: CourseEssayQuestion, file: File): Promise<string> {
      const assetId = await upload(token, courseId, { ...identify(question), file });
      assertCurrent();
      return assetId;
    },

    async submit(
      question: CourseEssayQuestion,
      { text, attachmentAssetId }: EssayAnswerBody,
    ): Promise<AssessmentSubmitted> {
      const body = { ...identify(question), text, attachmentAssetId };
      const submitted = await submit(token, courseId, body).catch((error) =>
        findSent(body.questionId, error),
      );
      if (isCurrent()) {
        cancelHydration();
        onSubmission(submitted.submission);
        if (submitted.created) notify("success");
      }
      return submitted;
    },
  };
}
