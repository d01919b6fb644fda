import { asRecord, listOf, numberValue, stringValue } from "../../../api/readers";
import { createKeptDraft } from "../../../core/session/kept-draft";
import type { CourseAnswer } from "../../questions/grade";
import type { CourseLesson } from "../records";
import { answerTextQuestion, type CourseQuizState, newQuiz, type QuizLesson } from "./quiz";

/* The answers of lessons that aren't done yet. The server hears only of the lesson as a whole. */

type KeptLesson = QuizLesson & Pick<CourseLesson, "definitionKey">;

const answers = createKeptDraft("courses.answers", asRecord);

function keep(lessonId: string, kept: object | undefined): void {
  const { [lessonId]: _, ...others } = answers.load() ?? {};
  const all = kept ? { ...others, [lessonId]: kept } : others;
  answers.save(Object.keys(all).length > 0 ? all : null);
}

export function keepAnswers({ id, definitionKey }: KeptLesson, quiz: CourseQuizState): void {
  const { settled, textQuizIndex, quizResolved, quizPickedId } = quiz;
  const isBegun = settled.size > 0 || textQuizIndex > 0 || quizResolved;
  const picked = quizResolved ? quizPickedId : undefined;
  keep(id, isBegun ? { definitionKey, settled: [...settled], textQuizIndex, picked } : undefined);
}

export const forgetAnswers = (lessonId: string) => keep(lessonId, undefined);

/** The questions as they were left. They begin anew where they have changed meanwhile. */
export function resumeQuiz(lesson: KeptLesson): CourseQuizState {
  const { id, status, definitionKey, videoUrl, checkpoints = [] } = lesson;
  const kept = asRecord(answers.load()?.[id]);
  if (status === "completed" || kept.definitionKey !== definitionKey) return newQuiz();
  const settled = new Set(listOf(kept.settled, stringValue));
  // The film asks by itself whatever isn't settled.
  if (videoUrl) return { ...newQuiz(), settled };
  const textQuizIndex = numberValue(kept.textQuizIndex) ?? 0;
  const quiz = { ...newQuiz(), settled, textQuizIndex };
  return answerTextQuestion(quiz, checkpoints, kept.picked as CourseAnswer);
}

/**
 * The course whose end somebody hasn't seen yet: all its lessons were done, and the last may have counted
 * while they were elsewhere.
 */
export const awaitedEnd = createKeptDraft("courses.end", stringValue);
