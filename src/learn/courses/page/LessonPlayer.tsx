/*
 * Shows one lesson: its text and PDFs, then either a film that stops for questions or the
 * questions alone, and last the state of its essays. The quiz state belongs to the caller; presses
 * and the film's clock send it functions from the old state to the new, and the answer's
 * correctness comes back in the reading. Film and text quiz share one question block and pass the
 * button for the next step in as its children. Essays take a path of their own: they are sent
 * through the assessments, and a plain answered flag doesn't let the learner past them.
 */
import { type ReactNode, useEffect, useLayoutEffect, useRef } from "react";
import type { CourseQuestion } from "../../../api/schemas/questions";
import { classNames } from "../../../ui/class-names";
import { PinnedAction } from "../../../ui/frames/PinnedAction";
import { Icon } from "../../../ui/icons/Icon";
import { Button } from "../../../ui/kit/Button";
import { ErrorNotice } from "../../../ui/kit/ErrorNotice";
import { lateScreen } from "../../../ui/lazy/late-screen";
import { ScreenSkeleton } from "../../../ui/skeleton/ScreenSkeleton";
import { MarkdownLite } from "../../MarkdownLite";
import { courseSubmissionKey } from "../../questions/assessment-api";
import { forgetBegunAnswer } from "../../questions/begun-answer";
import { CourseQuestionSurface } from "../../questions/CourseQuestionSurface";
import { isEssaySubmissionSettled } from "../../questions/essay-rules";
import type { CourseAnswer } from "../../questions/grade";
import { courseShuffleKey } from "../../questions/shuffle";
import { LateViewer } from "../../viewers/LateViewer";
import type { CourseLesson } from "../records";
import { LessonAttachments } from "./LessonAttachments";
import {
  answerTextQuestion,
  answerVideoQuestion,
  type CourseQuizState,
  continueVideo,
  courseCheckpointKey,
  courseQuizFeedback,
  currentTextQuestion,
  dueCheckpoint,
  type OpenCheckpoint,
  openVideoCheckpoint,
  type QuizReading,
  retryTextQuestion,
  retryVideoQuestion,
  showTextQuestion,
} from "./quiz";
import type { LessonAssessments } from "./use-assessments";
import "../../../ui/patterns/Answers.css";
import "../../../ui/patterns/Steps.css";
import "./LessonPlayer.css";

export const VideoPlayer = lateScreen(() => import("../../viewers/VideoPlayer"), "VideoPlayer", {
  Placeholder: () => <ScreenSkeleton shape="media" label="Загружаем видео…" />,
});

interface CourseLessonPlayerProps {
  lesson: CourseLesson;
  courseId: string;
  accessToken: string;
  /** For a film without a picture of its own. */
  coverUrl: string | null;
  /**
   * When false, the player is given no resume target at all.
   */
  videoResume: boolean;
  quiz: CourseQuizState;
  reading: QuizReading;
  /**
   * Takes a function instead of a finished state, so that changes made before the next redraw can
   * build on one another.
   */
  onQuiz: (change: (quiz: CourseQuizState) => CourseQuizState) => void;
  assessments: LessonAssessments;
  progressError: string | null;
  onRefreshVideo: () => Promise<void>;
  onRefreshQuestionMedia: (question: CourseQuestion) => Promise<string | null>;
  onVideoPlaying: () => void;
  onVideoEnded: () => void;
}

/** A lesson: its text and files, then its film or its questions. */
export function CourseLessonPlayer(props: CourseLessonPlayerProps) {
  const { lesson, courseId, accessToken, progressError, assessments } = props;
  // With a videoUrl the checkpoints are asked inside the film; without one the same checkpoints
  // become the text quiz. A body of nothing but spaces counts as no text.
  const { body, attachments = [], videoUrl } = lesson;
  return (
    <div className="sv-lesson">
      {body.trim() && <MarkdownLite text={body} className="markdown-lite sv-lesson__text" />}
      {attachments.length > 0 && (
        <LessonAttachments
          attachments={attachments}
          courseId={courseId}
          lessonId={lesson.id}
          accessToken={accessToken}
        />
      )}
      {videoUrl ? <FilmWithQuestions {...props} videoUrl={videoUrl} /> : <TextQuiz {...props} />}
      {progressError && <ProgressError text={progressError} />}
      <EssayStatus lesson={lesson} assessments={assessments} />
    </div>
  );
}

/** What answers a press must not lie beneath the pinned button. */
function useBroughtIntoView<Shown extends HTMLElement>(isDue = true) {
  // By default the element is brought into view once, when it mounts. A caller that passes a flag
  // gets the scroll when the flag turns true.
  const shown = useRef<Shown>(null);
  // After the button has taken its room
  useEffect(() => {
    // With "nearest", an element already in full view isn't moved.
    if (isDue) shown.current?.scrollIntoView({ block: "nearest", behavior: "smooth" });
  }, [isDue]);
  return shown;
}

function ProgressError({ text }: { text: string }) {
  const notice = useBroughtIntoView<HTMLDivElement>();
  return (
    <div ref={notice} className="sv-lesson__error">
      <ErrorNotice text={text} />
    </div>
  );
}

/**
 * The player is keyed by lesson id: another lesson gets a new player, while a fresh videoUrl for
 * the same lesson reaches the one already mounted.
 */
function FilmWithQuestions({
  lesson,
  videoUrl,
  courseId,
  accessToken,
  coverUrl,
  videoResume,
  quiz,
  reading,
  onQuiz,
  onRefreshVideo,
  onVideoPlaying,
  onVideoEnded,
  ...rest
}: CourseLessonPlayerProps & { videoUrl: string }) {
  // The player comes late and gives no handle to its video element, so the element is looked up
  // inside this wrapper when it is needed.
  const stage = useRef<HTMLDivElement>(null);
  const { id, posterUrl, checkpoints = [] } = lesson;
  const { quizOpen, quizResolved } = quiz;

  /** With the question that the film has come to, if there is one. */
  function withDue(state: CourseQuizState, { currentTime }: HTMLVideoElement): CourseQuizState {
    // When the index points at no checkpoint, the very same state object is returned. The caller
    // relies on that identity to tell that nothing is due.
    const index = dueCheckpoint(state, checkpoints, reading.resolved, currentTime);
    const question = checkpoints[index];
    return question ? openVideoCheckpoint(state, question, index) : state;
  }
  function follow(film: HTMLVideoElement) {
    // Runs at each time update, so it leaves early while nothing is due. This check uses the state
    // as last drawn; the update further down works the question out again from the newest state,
    // so a second call before the redraw starts from what the first one left.
    if (withDue(quiz, film) === quiz) return;
    film.pause();
    // A film over the whole screen would hide what it waits for.
    if (document.fullscreenElement) void document.exitFullscreen().catch(() => {});
    // The full screen that WebKit gives a video element itself doesn't show in
    // document.fullscreenElement, so it is left separately. Browsers without this method skip the
    // call.
    (film as { webkitExitFullscreen?: () => void }).webkitExitFullscreen?.();
    // A pause tells the time once more, before this has been drawn.
    onQuiz((state) => withDue(state, film));
  }
  // At the end of the film, closing the answered question and opening the next one due happen in a
  // single update, without playing. If two questions stand at the end, the second thus takes the
  // place of the first.
  function goOn() {
    const film = stage.current?.querySelector("video");
    // One that has ended would begin anew.
    if (film?.ended) return onQuiz((state) => withDue(continueVideo(state), film));
    onQuiz(continueVideo);
    // A browser may refuse to play, which rejects the promise; the film then stays paused with the
    // question already closed.
    film?.play().catch(() => {});
  }

  const isEssay = quizOpen?.type === "essay";
  const submission =
    quizOpen && rest.assessments.submissions.get(courseSubmissionKey(id, quizOpen.id));
  // A question not answered yet is not wrong.
  const isWrong = quizResolved && !reading.quizAnswerCorrect;
  // At most one of the two buttons shows, as retrying wins. After a wrong answer, "until_correct"
  // offers only another try, and other policies let the film go on.
  const mayRetry = !isEssay && isWrong && quizOpen?.attemptPolicy === "until_correct";
  // An essay holds the film until its submission counts as settled, whatever quizResolved says.
  const mayGoOn = isEssay ? isEssaySubmissionSettled(submission ?? undefined) : quizResolved;
  return (
    <div ref={stage} className="sv-lesson__film">
      <LateViewer of={VideoPlayer} failed="Видео не загрузилось. Проверьте интернет.">
        <VideoPlayer
          key={id}
          src={videoUrl}
          poster={posterUrl ?? coverUrl ?? undefined}
          resume={
            videoResume
              ? { accessToken, target: { kind: "lesson", courseId, lessonId: id } }
              : undefined
          }
          onSourceExpired={onRefreshVideo}
          onTimeUpdate={({ currentTarget }) => follow(currentTarget)}
          onPlaying={onVideoPlaying}
          onEnded={onVideoEnded}
        />
      </LateViewer>
      {quizOpen && (
        <QuestionBlock
          surface="video"
          question={quizOpen}
          lessonId={id}
          quiz={quiz}
          isCorrect={reading.quizAnswerCorrect}
          onAnswer={(picked) => onQuiz((state) => answerVideoQuestion(state, picked))}
          {...rest}
        >
          {mayRetry && <AgainAction onClick={() => onQuiz(retryVideoQuestion)} />}
          {mayGoOn && !mayRetry && <MainAction label="Продолжить видео" onClick={goOn} />}
        </QuestionBlock>
      )}
    </div>
  );
}

function TextQuiz({ lesson, quiz, reading, onQuiz, ...rest }: CourseLessonPlayerProps) {
  const { id, checkpoints = [] } = lesson;
  // With no current question, as in a lesson without checkpoints, the whole section is left out.
  const question = currentTextQuestion(quiz, checkpoints);
  if (!question) return null;
  const { runtimeIndex: index, type, attemptPolicy } = question;
  const { quizResolved, textQuizDone } = quiz;
  const total = checkpoints.length;
  // The index counts from 0. With three checkpoints and index 1 the heading reads "2 из 3", two
  // step marks are filled, and 1 < 2 leaves a next question. On the last one no button follows.
  const hasNext = index < total - 1;
  const mayRetry =
    type !== "essay" &&
    quizResolved &&
    !reading.quizAnswerCorrect &&
    attemptPolicy === "until_correct";
  // An essay is passed once its checkpoint key is among the resolved ones. Other types pass with
  // any answer, even a wrong one, so the button below also checks that no retry is due.
  const isPassed =
    type === "essay" ? reading.resolved.has(courseCheckpointKey(question, index)) : quizResolved;
  return (
    <section className="sv-lesson__quiz">
      {total > 1 && (
        <div className="sv-steps" aria-hidden="true">
          {checkpoints.map((each, place) => (
            <i key={each.id} className={classNames(place <= index && "is-done")} />
          ))}
        </div>
      )}
      <p className="sv-eyebrow">
        Мини-проверка по уроку{total > 1 && ` · ${index + 1} из ${total}`}
      </p>
      <QuestionBlock
        surface="text"
        question={question}
        lessonId={id}
        quiz={quiz}
        isCorrect={reading.quizAnswerCorrect}
        onAnswer={(picked) => onQuiz((state) => answerTextQuestion(state, checkpoints, picked))}
        {...rest}
      >
        {mayRetry && <AgainAction onClick={() => onQuiz(retryTextQuestion)} />}
        {isPassed && !mayRetry && hasNext && !textQuizDone && (
          <MainAction
            label="Следующий вопрос"
            onClick={() => onQuiz((state) => showTextQuestion(state, index + 1))}
          />
        )}
      </QuestionBlock>
    </section>
  );
}

const MainAction = ({ label, onClick }: { label: string; onClick: () => void }) => (
  <PinnedAction>
    <Button size="lg" full onClick={onClick}>
      {label}
    </Button>
  </PinnedAction>
);

/**
 * Shared by film and text quiz, which differ only in the state change they pass in.
 */
const AgainAction = ({ onClick }: { onClick: () => void }) => (
  <MainAction
    label="Ещё раз"
    onClick={() => {
      // Comes before the state change, so that the begun answer is already gone when the question
      // is drawn again.
      forgetBegunAnswer();
      onClick();
    }}
  />
);

interface QuestionBlockProps
  extends Pick<CourseLessonPlayerProps, "assessments" | "onRefreshQuestionMedia"> {
  surface: "video" | "text";
  question: OpenCheckpoint;
  lessonId: string;
  quiz: CourseQuizState;
  isCorrect: boolean;
  onAnswer: (answer: CourseAnswer) => void;
  /** What can be done next. */
  children: ReactNode;
}

/**
 * The surface is disabled as soon as the question is resolved, so a further try needs the caller
 * to reopen it. Essays get no verdict line here, since an expert checks them.
 */
function QuestionBlock({
  surface,
  question,
  lessonId,
  quiz,
  isCorrect,
  assessments,
  onAnswer,
  onRefreshQuestionMedia,
  children,
}: QuestionBlockProps) {
  const block = useRef<HTMLDivElement>(null);
  const { quizResolved, quizAttemptNonce } = quiz;
  const { id, runtimeIndex } = question;
  // The attempt nonce goes in so that a new try can have a key of its own, while redraws within
  // one try pass the same values.
  const presentationKey = courseShuffleKey(
    surface,
    question,
    runtimeIndex,
    quizAttemptNonce,
    lessonId,
  );

  // biome-ignore lint/correctness/useExhaustiveDependencies: each question that comes up is shown
  useLayoutEffect(() => {
    // Only a question under a film is scrolled to, since it turns up below the player while the
    // learner is watching. The id among the dependencies repeats this when one question directly
    // replaces another.
    if (surface === "video")
      block.current?.scrollIntoView({ block: "nearest", behavior: "smooth" });
  }, [surface, id]);

  return (
    <div ref={block} className="sv-lesson__question">
      <CourseQuestionSurface
        surface={surface}
        question={question}
        lessonId={lessonId}
        submission={assessments.submissions.get(courseSubmissionKey(lessonId, id))}
        disabled={quizResolved}
        presentationKey={presentationKey}
        onAutoSubmit={onAnswer}
        onUploadEssayAttachment={assessments.upload}
        onSubmitEssay={assessments.submit}
        onRefreshQuestionMedia={onRefreshQuestionMedia}
      />
      {question.type !== "essay" && (
        <Feedback question={question} isAnswered={quizResolved} isCorrect={isCorrect} />
      )}
      {children}
    </div>
  );
}

function Feedback({
  question,
  isAnswered,
  isCorrect,
}: {
  question: CourseQuestion;
  isAnswered: boolean;
  isCorrect: boolean;
}) {
  // The paragraph is there before the answer, holding the prompt, so that its status role can
  // announce the verdict as a change of text. Scrolling waits for the answer; a retry sets the
  // flag back and moves nothing.
  const verdict = useBroughtIntoView<HTMLParagraphElement>(isAnswered);
  return (
    <p
      ref={verdict}
      className={classNames(
        "sv-verdict sv-lesson__verdict",
        isAnswered && (isCorrect ? "is-right" : "is-wrong"),
      )}
      role="status"
    >
      {isAnswered ? (
        <>
          <span role="img" aria-label={isCorrect ? "Верно" : "Неверно"}>
            <Icon name={isCorrect ? "check" : "close"} size={18} />
          </span>
          <span>{courseQuizFeedback(question, isCorrect)}</span>
        </>
      ) : (
        "Выберите ответ, чтобы продолжить."
      )}
    </p>
  );
}

/** Where the essays of the lesson are. */
function EssayStatus({
  lesson,
  assessments,
}: Pick<CourseLessonPlayerProps, "lesson" | "assessments">) {
  const { checkpoints = [] } = lesson;
  const { submissions, error, locked, loading, refresh } = assessments;
  const essays = checkpoints.filter(({ type }) => type === "essay");
  // A schedule lock comes before errors and statuses, and is mentioned only if the lesson has
  // essays to wait for.
  if (locked === "schedule" && essays.length > 0) {
    return (
      <p className="sv-notice" role="status">
        Задания откроются по расписанию курса
      </p>
    );
  }
  // An essay that hasn't been sent has no submission and gives undefined, which counts as neither
  // waiting nor an error.
  const statuses = essays.map(
    ({ id }) => submissions.get(courseSubmissionKey(lesson.id, id))?.status,
  );
  // The first waiting essay in checkpoint order sets the wording: a pending one followed by one in
  // review reads as still awaiting its check.
  const waiting = statuses.find((status) => status === "pending" || status === "in_review");
  if (!error && !waiting) return null;
  // An error takes the place of the waiting text and is announced as an alert. The button stays in
  // both cases, so a failed refresh can be repeated.
  return (
    <div className="sv-lesson__essays">
      <p role={error ? "alert" : "status"}>
        {error ??
          (waiting === "in_review" ? "Ответ проверяет эксперт." : "Ответ ожидает проверки.")}
      </p>
      <Button variant="secondary" full loading={loading} onClick={refresh}>
        {loading ? "Обновляем статус…" : "Обновить статус проверки"}
      </Button>
    </div>
  );
}
