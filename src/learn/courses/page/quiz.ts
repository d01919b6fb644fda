import type { CourseQuestion } from "../../../api/schemas/questions";
import {
  type AssessmentSubmission,
  type CourseSubmissions,
  courseSubmissionKey,
} from "../../questions/assessment-api";
import { essayCompletion } from "../../questions/essay-rules";
import {
  automaticCourseCheckpointAttempt,
  type CourseAnswer,
  gradeCourseAnswer,
} from "../../questions/grade";
import type { CourseLesson } from "../records";

/*
 * The questions of the lesson on the page: which of them shows, and which are answered. The
 * server keeps the essays; `kept-answers.ts` the rest, until the lesson is done.
 */

/** A question with its place among those of the lesson. */
export type OpenCheckpoint = CourseQuestion & { runtimeIndex: number };

export interface CourseQuizState {
  /** Shown under the film; in a quiz below a text, the question that was just answered. */
  quizOpen: OpenCheckpoint | null;
  /** The question on the page has its answer. */
  quizResolved: boolean;
  quizPickedId: CourseAnswer | null;
  /** Goes up with every showing of a question, which then begins anew. */
  quizAttemptNonce: number;
  textQuizIndex: number;
  /** Opened by the film, or answered below the text. */
  fired: ReadonlySet<string>;
  /** Those that need no other answer. */
  settled: ReadonlySet<string>;
  textQuizDone: boolean;
}

export const newQuiz = (quizAttemptNonce = 0): CourseQuizState => ({
  quizOpen: null,
  quizResolved: false,
  quizPickedId: null,
  quizAttemptNonce,
  textQuizIndex: 0,
  fired: new Set(),
  settled: new Set(),
  textQuizDone: false,
});

type Checkpoints = readonly CourseQuestion[];
/** What the questions need to know of their lesson. */
export type QuizLesson = Pick<CourseLesson, "id" | "status" | "videoUrl" | "checkpoints">;

export const courseCheckpointKey = ({ id }: Pick<CourseQuestion, "id">, index: number) =>
  `checkpoint-${id || index}`;

const submissionOf = (
  lessonId: string,
  { id }: CourseQuestion,
  submissions: CourseSubmissions,
): AssessmentSubmission | undefined => submissions.get(courseSubmissionKey(lessonId, id));

function resolvedCourseCheckpointKeys(
  lessonId: string,
  checkpoints: Checkpoints,
  settled: ReadonlySet<string>,
  submissions: CourseSubmissions,
): ReadonlySet<string> {
  const isResolved = (question: CourseQuestion, key: string) =>
    question.type === "essay"
      ? essayCompletion(submissionOf(lessonId, question, submissions)?.status).complete
      : settled.has(key);
  const keys = checkpoints.map(courseCheckpointKey);
  return new Set(
    keys.filter((key, index) => isResolved(checkpoints[index] as CourseQuestion, key)),
  );
}

/** -1 when there is none. */
const firstUnresolvedCheckpoint = (checkpoints: Checkpoints, resolved: ReadonlySet<string>) =>
  checkpoints.findIndex((question, index) => !resolved.has(courseCheckpointKey(question, index)));

const courseCheckpointsAreResolved = (checkpoints: Checkpoints, resolved: ReadonlySet<string>) =>
  firstUnresolvedCheckpoint(checkpoints, resolved) < 0;

/** What follows from the state for the lesson as a whole. */
export function readQuiz(
  state: CourseQuizState,
  lesson: QuizLesson,
  submissions: CourseSubmissions,
) {
  const { id, status, videoUrl, checkpoints = [] } = lesson;
  const resolved = resolvedCourseCheckpointKeys(id, checkpoints, state.settled, submissions);
  const allResolved = courseCheckpointsAreResolved(checkpoints, resolved);
  const { quizOpen, quizResolved, quizPickedId, textQuizDone } = state;
  const hasQuestions = checkpoints.length > 0;
  const isAsking = videoUrl ? quizOpen !== null : hasQuestions && !textQuizDone;
  // Whoever is through with the lesson may leave a question unanswered.
  const isFree = status === "completed" && !quizResolved && quizOpen?.type !== "essay";
  return {
    resolved,
    allResolved,
    /** Whether the lesson may be called done. */
    canComplete:
      status === "completed" ||
      !hasQuestions ||
      (allResolved && (videoUrl ? !quizOpen : textQuizDone)),
    /** The questions have the page; its own button would be one too many. */
    quizPrimaryActive: isAsking && !isFree,
    quizAnswerCorrect:
      quizResolved &&
      quizOpen !== null &&
      quizPickedId !== null &&
      gradeCourseAnswer(quizOpen, quizPickedId).correct,
  };
}

export type QuizReading = ReturnType<typeof readQuiz>;

const unanswered = { quizResolved: false, quizPickedId: null };
const nothingOpen = { ...unanswered, quizOpen: null };
const placed = (question: CourseQuestion, runtimeIndex: number): OpenCheckpoint => ({
  ...question,
  runtimeIndex,
});
const another = ({ quizAttemptNonce }: CourseQuizState) => quizAttemptNonce + 1;

/** The question that the film has come to: each opens once, in the order of their list, and alone. */
export function dueCheckpoint(
  { fired, quizOpen }: CourseQuizState,
  checkpoints: Checkpoints,
  resolved: ReadonlySet<string>,
  timeSec: number,
): number {
  if (quizOpen) return -1;
  return checkpoints.findIndex((question, index) => {
    const key = courseCheckpointKey(question, index);
    return question.atSec <= timeSec && !resolved.has(key) && !fired.has(key);
  });
}

export const openVideoCheckpoint = (
  state: CourseQuizState,
  question: CourseQuestion,
  index: number,
): CourseQuizState => ({
  ...state,
  ...unanswered,
  quizOpen: placed(question, index),
  quizAttemptNonce: another(state),
  fired: new Set([...state.fired, courseCheckpointKey(question, index)]),
});

function answer(
  state: CourseQuizState,
  question: CourseQuestion,
  index: number,
  picked: CourseAnswer,
): CourseQuizState {
  const attempt = automaticCourseCheckpointAttempt(question, picked);
  if (!attempt) return state;
  const key = courseCheckpointKey(question, index);
  return {
    ...state,
    quizOpen: placed(question, index),
    quizResolved: true,
    quizPickedId: picked,
    fired: new Set([...state.fired, key]),
    settled:
      attempt.complete && !state.settled.has(key)
        ? new Set([...state.settled, key])
        : state.settled,
  };
}

export const answerVideoQuestion = (state: CourseQuizState, picked: CourseAnswer) =>
  state.quizOpen ? answer(state, state.quizOpen, state.quizOpen.runtimeIndex, picked) : state;

/** The question stays, its choices move. */
export const retryVideoQuestion = (state: CourseQuizState): CourseQuizState => ({
  ...state,
  ...unanswered,
  quizAttemptNonce: another(state),
});

export const continueVideo = (state: CourseQuizState): CourseQuizState => ({
  ...state,
  ...nothingOpen,
  quizAttemptNonce: another(state),
});

export function currentTextQuestion(
  { textQuizIndex }: Pick<CourseQuizState, "textQuizIndex">,
  checkpoints: Checkpoints,
) {
  const index = Math.min(Math.max(0, textQuizIndex), checkpoints.length - 1);
  const question = checkpoints[index];
  return question && placed(question, index);
}

export function answerTextQuestion(
  state: CourseQuizState,
  checkpoints: Checkpoints,
  picked: CourseAnswer,
): CourseQuizState {
  const question = currentTextQuestion(state, checkpoints);
  if (!question) return state;
  const index = question.runtimeIndex;
  const answered = answer(state, question, index, picked);
  const isSettled = answered.settled.has(courseCheckpointKey(question, index));
  const isLast = index === checkpoints.length - 1;
  return { ...answered, textQuizDone: state.textQuizDone || (isSettled && isLast) };
}

export const retryTextQuestion = (state: CourseQuizState): CourseQuizState => ({
  ...state,
  ...nothingOpen,
  quizAttemptNonce: another(state),
});

export const showTextQuestion = (state: CourseQuizState, index: number): CourseQuizState => ({
  ...retryTextQuestion(state),
  textQuizIndex: index,
});

/** For whoever asks for the questions: the first that is open still, else the first of all. */
export function openFirstUnresolvedCheckpoint(
  state: CourseQuizState,
  { videoUrl, checkpoints = [] }: QuizLesson,
  resolved: ReadonlySet<string>,
): CourseQuizState {
  const index = Math.max(0, firstUnresolvedCheckpoint(checkpoints, resolved));
  const question = checkpoints[index];
  if (!question) return state;
  if (videoUrl) return { ...state, ...unanswered, quizOpen: placed(question, index) };
  return { ...state, ...nothingOpen, textQuizIndex: index, textQuizDone: false };
}

/** What is said about an answer. */
export function courseQuizFeedback(question: CourseQuestion, correct: boolean): string {
  if (correct) return question.correctFeedback ?? "Верно.";
  if (question.incorrectFeedback) return question.incorrectFeedback;
  const right =
    "options" in question && question.options.find(({ id }) => id === question.correctId);
  return right ? `Неверно. Верный ответ: ${right.label}` : "Неверно.";
}

/** What follows from a change, of the learner's or of the expert's. */
export const followQuiz = (
  state: CourseQuizState,
  lesson: QuizLesson,
  submissions: CourseSubmissions,
): CourseQuizState =>
  lesson.videoUrl
    ? reopenEssay(state, lesson, submissions)
    : followTextQuiz(state, lesson, submissions);

/** An essay that the expert gave back comes up again, once no other question is open. */
function reopenEssay(
  state: CourseQuizState,
  { id, checkpoints = [] }: QuizLesson,
  submissions: CourseSubmissions,
): CourseQuizState {
  if (state.quizOpen) return state;
  const index = checkpoints.findIndex(
    (question, place) =>
      question.type === "essay" &&
      state.fired.has(courseCheckpointKey(question, place)) &&
      submissionOf(id, question, submissions)?.status === "needs_changes",
  );
  const question = checkpoints[index];
  return question ? openVideoCheckpoint(state, question, index) : state;
}

/**
 * A quiz whose questions are all answered is done; the last of them stays, with what was said about its
 * answer. An essay that was approved is passed by itself.
 */
function followTextQuiz(
  state: CourseQuizState,
  lesson: QuizLesson,
  submissions: CourseSubmissions,
): CourseQuizState {
  const { checkpoints = [] } = lesson;
  const question = currentTextQuestion(state, checkpoints);
  if (!question) return state;
  const { resolved, allResolved } = readQuiz(state, lesson, submissions);
  if (allResolved) return state.textQuizDone ? state : { ...state, textQuizDone: true };
  const isPassedEssay =
    question.type === "essay" && resolved.has(courseCheckpointKey(question, question.runtimeIndex));
  return isPassedEssay
    ? showTextQuestion(state, firstUnresolvedCheckpoint(checkpoints, resolved))
    : state;
}
