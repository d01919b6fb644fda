/*
 * The props that answer forms share: Type picks the one kind of question a form can show.
 */
import type { CourseQuestion, CourseQuestionType } from "../../../api/schemas/questions";
import type { CourseAnswer } from "../grade";

export interface AnswerProps<Type extends CourseQuestionType> {
  question: Extract<CourseQuestion, { type: Type }>;
  disabled: boolean;
  onSubmit: (answer: CourseAnswer) => void;
  presentationKey: string;
}
