import type { CourseQuestion } from "../../api/schemas/questions";
import type { AssessmentSubmission, AssessmentSubmitted, EssayAnswerBody } from "./assessment-api";
import { CourseEssayQuestionForm } from "./essay/CourseEssayQuestionForm";
import { CourseEssayQuestionHeader } from "./essay/CourseEssayQuestionHeader";
import type { CourseEssayQuestion } from "./essay-rules";
import { CourseChoiceQuestionForm } from "./forms/CourseChoiceQuestionForm";
import type { CourseAnswer } from "./grade";

export interface CourseQuestionSurfaceProps {
  /** Where it stands: under a film, or in the quiz below a text. */
  surface: "video" | "text";
  question: CourseQuestion;
  lessonId: string;
  /** What the expert has had already of an essay. */
  submission?: AssessmentSubmission;
  /** An attempt is recorded. */
  disabled: boolean;
  /** See `courseShuffleKey`: another key is another showing, and begins anew. */
  presentationKey: string;
  onAutoSubmit: (answer: CourseAnswer) => void;
  /** Gives the id of the stored file. */
  onUploadEssayAttachment: (question: CourseEssayQuestion, file: File) => Promise<string>;
  onSubmitEssay: (
    question: CourseEssayQuestion,
    body: EssayAnswerBody,
  ) => Promise<AssessmentSubmitted>;
  /** Gives a fresh address of the question's picture, sound or film. */
  onRefreshQuestionMedia?: (question: CourseQuestion) => Promise<string | null>;
}

/** One question of a lesson, with all that is needed to answer it. */
export function CourseQuestionSurface({
  surface,
  question,
  lessonId,
  submission,
  disabled,
  presentationKey,
  onAutoSubmit,
  onUploadEssayAttachment,
  onSubmitEssay,
  onRefreshQuestionMedia,
}: CourseQuestionSurfaceProps) {
  const refreshMedia = onRefreshQuestionMedia && (() => onRefreshQuestionMedia(question));
  return (
    <div className="sv-question-surface" data-surface={surface}>
      {question.type === "essay" ? (
        <>
          <CourseEssayQuestionHeader question={question} onRefreshMedia={refreshMedia} />
          <CourseEssayQuestionForm
            key={presentationKey}
            question={question}
            lessonId={lessonId}
            submission={submission}
            onUploadAttachment={(file) => onUploadEssayAttachment(question, file)}
            onSubmit={(body) => onSubmitEssay(question, body)}
          />
        </>
      ) : (
        <CourseChoiceQuestionForm
          key={presentationKey}
          question={question}
          disabled={disabled}
          onSubmit={onAutoSubmit}
          presentationKey={presentationKey}
          onRefreshMedia={refreshMedia}
        />
      )}
    </div>
  );
}
