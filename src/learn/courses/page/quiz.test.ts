/*
 * Walks lessons through answers, retries and expert reviews using only the pure functions of
 * `quiz.ts`, with no page and no server. A state goes in and the next one comes out, so a test can
 * branch twice from the same state. With a film, `dueCheckpoint` finds a question,
 * `openVideoCheckpoint` opens it and `continueVideo` closes it. Without one, `answerTextQuestion`
 * answers the question at `textQuizIndex`, and `followQuiz` then draws the conclusions. `readQuiz`
 * tells what either way means for the lesson.
 */
import { expect, test } from "vitest";
import { type CourseQuestion, parseCourseQuestion } from "../../../api/schemas/questions";
import type { AssessmentSubmission } from "../../questions/assessment-api";
import {
  answerTextQuestion,
  answerVideoQuestion,
  type CourseQuizState,
  continueVideo,
  courseQuizFeedback,
  dueCheckpoint,
  followQuiz,
  newQuiz,
  openFirstUnresolvedCheckpoint,
  openVideoCheckpoint,
  readQuiz,
  retryTextQuestion,
  showTextQuestion,
} from "./quiz";

/**
 * `fields` comes last and overrides the defaults: due from second 0, with "до" as the right
 * option.
 */
const ask = (id: string, fields: object = {}) =>
  parseCourseQuestion({
    id,
    atSec: 0,
    question: "Где пауза?",
    options: ["до", "после"].map((place) => ({ id: place, label: `Пауза ${place}` })),
    correctId: "до",
    ...fields,
  }) as CourseQuestion;
const essay = (id: string) => ask(id, { type: "essay", maxWords: 100 });
const lessonOf = (checkpoints: CourseQuestion[], videoUrl?: string) => ({
  id: "l1",
  status: "in_progress",
  videoUrl,
  checkpoints,
});
/**
 * The key has to equal what `courseSubmissionKey` builds for lesson `l1`, or the quiz finds no
 * submission. Of the submission itself the quiz reads only `status`.
 */
const reviewed = (id: string, status: string) =>
  new Map([[`l1:${id}`, { status } as AssessmentSubmission]]);
const NONE = new Map<string, AssessmentSubmission>();

test("a film stops at each question once, in the order of their list", () => {
  // The later question stands first on purpose: at second 70 both are due, and the list decides,
  // not `atSec`.
  const lesson = lessonOf([ask("late", { atSec: 60 }), ask("early", { atSec: 30 })], "/film.mp4");
  let quiz = newQuiz();
  const play = (sec: number) => {
    const { resolved } = readQuiz(quiz, lesson, NONE);
    // With nothing due the index is -1, which finds no question, so the state stays as it is.
    const index = dueCheckpoint(quiz, lesson.checkpoints, resolved, sec);
    const question = lesson.checkpoints[index];
    if (question) quiz = openVideoCheckpoint(quiz, question, index);
    return question?.id;
  };
  expect(play(29)).toBeUndefined();
  expect(play(70)).toBe("late");
  // The pause tells the time once more.
  expect(play(70)).toBeUndefined();
  expect(quiz.quizOpen?.id).toBe("late");
  quiz = answerVideoQuestion(quiz, "до");
  expect(readQuiz(quiz, lesson, NONE)).toMatchObject({
    quizAnswerCorrect: true,
    canComplete: false,
    quizPrimaryActive: true,
  });
  quiz = continueVideo(quiz);
  expect(play(70)).toBe("early");
  // Closed without an answer, "early" is fired but not settled: the film won't stop there again,
  // yet the lesson can't be completed.
  quiz = continueVideo(quiz);
  expect(play(10)).toBeUndefined();
  expect(play(70)).toBeUndefined();
  expect(readQuiz(quiz, lesson, NONE).canComplete).toBe(false);

  const { resolved } = readQuiz(quiz, lesson, NONE);
  // This looks only at what is resolved and ignores `fired`, so it can bring back a question that
  // the film has passed.
  quiz = openFirstUnresolvedCheckpoint(quiz, lesson, resolved);
  expect(quiz.quizOpen?.id).toBe("early");
  // Both steps count: the answer settles the question, but under a film `canComplete` also wants
  // nothing open.
  quiz = continueVideo(answerVideoQuestion(quiz, "до"));
  expect(readQuiz(quiz, lesson, NONE).canComplete).toBe(true);
});

test("a wrong answer asks again or goes on, as the question says", () => {
  // A wrong answer leaves "again" unsettled, while the single attempt of "once" settles it, right
  // or wrong.
  const lesson = lessonOf([ask("again"), ask("once", { attemptPolicy: "single" })]);
  const follow = (quiz: CourseQuizState) => followQuiz(quiz, lesson, NONE);
  const answer = (quiz: CourseQuizState, place: string) =>
    follow(answerTextQuestion(quiz, lesson.checkpoints, place));

  const wrong = answer(newQuiz(), "после");
  expect(wrong.settled.size).toBe(0);
  // A pick that isn't among the options makes no attempt, so nothing is marked as answered.
  expect(answer(newQuiz(), "нигде")).toEqual(newQuiz());
  const retried = retryTextQuestion(wrong);
  expect(retried.quizAttemptNonce).toBe(wrong.quizAttemptNonce + 1);

  const second = follow(showTextQuestion(answer(retried, "до"), 1));
  expect(readQuiz(second, lesson, NONE).quizPrimaryActive).toBe(true);
  const done = answer(second, "после");
  expect(readQuiz(done, lesson, NONE)).toMatchObject({
    canComplete: true,
    quizPrimaryActive: false,
    quizAnswerCorrect: false,
  });
  // What was said about the last answer stays until the learner goes on.
  expect(done).toMatchObject({ quizResolved: true, quizPickedId: "после" });
});

test("a finished lesson leads on without its questions, unless somebody is answering one", () => {
  const checkpoints = [ask("one"), ask("two")];
  const isHeld = (quiz: CourseQuizState, videoUrl?: string) =>
    readQuiz(quiz, { ...lessonOf(checkpoints, videoUrl), status: "completed" }, NONE)
      .quizPrimaryActive;
  expect(isHeld(newQuiz())).toBe(false);
  const answered = answerTextQuestion(newQuiz(), checkpoints, "до");
  expect(isHeld(answered)).toBe(true);
  // Moving on clears `quizResolved`, and that is what held the finished lesson.
  expect(isHeld(showTextQuestion(answered, 1))).toBe(false);
  const stopped = openVideoCheckpoint(newQuiz(), checkpoints[0] as CourseQuestion, 0);
  expect(isHeld(stopped, "/film.mp4")).toBe(false);
  expect(isHeld(answerVideoQuestion(stopped, "до"), "/film.mp4")).toBe(true);
});

test("an essay holds the quiz until the expert has approved it", () => {
  const lesson = lessonOf([essay("e"), ask("q")]);
  const waiting = followQuiz(newQuiz(), lesson, reviewed("e", "in_review"));
  expect(waiting.textQuizIndex).toBe(0);
  // Approval resolves the essay at index 0, so the quiz moves to the first unresolved question,
  // index 1.
  expect(followQuiz(waiting, lesson, reviewed("e", "approved")).textQuizIndex).toBe(1);
  const alone = lessonOf([essay("e")]);
  // With no question left to move to, the quiz is marked done instead.
  expect(followQuiz(newQuiz(), alone, reviewed("e", "approved")).textQuizDone).toBe(true);
});

test("an essay that the expert gave back comes up again under its film", () => {
  const lesson = lessonOf([essay("e")], "/film.mp4");
  const opened = openVideoCheckpoint(newQuiz(), lesson.checkpoints[0] as CourseQuestion, 0);
  const sent = followQuiz(continueVideo(opened), lesson, reviewed("e", "pending"));
  expect(sent.quizOpen).toBeNull();
  expect(readQuiz(sent, lesson, reviewed("e", "pending")).canComplete).toBe(false);
  expect(followQuiz(sent, lesson, reviewed("e", "needs_changes")).quizOpen?.id).toBe("e");
  // The same status opens nothing here: in a new quiz the essay isn't in `fired`, so the film has
  // to reach it first.
  expect(followQuiz(newQuiz(), lesson, reviewed("e", "needs_changes")).quizOpen).toBeNull();
});

test("feedback names the right option, unless the author has said something", () => {
  expect(courseQuizFeedback(ask("q"), true)).toBe("Верно.");
  expect(courseQuizFeedback(ask("q"), false)).toBe("Неверно. Верный ответ: Пауза до");
  const slider = ask("s", { type: "slider", min: 0, max: 2, step: 1, value: 1 });
  expect(courseQuizFeedback(slider, false)).toBe("Неверно.");
  expect(courseQuizFeedback(ask("q", { incorrectFeedback: "Вдохните." }), false)).toBe("Вдохните.");
});
