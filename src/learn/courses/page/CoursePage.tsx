/*
 * Shows one course as a modal page over the app, either as an open lesson with its path or as the
 * list of contents. useLessonFlow holds what both modes share: the active lesson, the mode,
 * notices and the completion sheet. CoursePage finds the lesson, LessonStage turns it and its quiz
 * into a player with one button at the foot, and CourseEnd and useCourseRating deal with finishing
 * and rating. The course itself belongs to the parent, and changes to it go out through
 * onCourseUpdated.
 */
import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { createPortal } from "react-dom";
import { prefetch } from "../../../api/endpoint";
import { reportShareXp } from "../../../api/late";
import type { CourseSummary } from "../../../api/learn/courses";
import type { RatingSummary } from "../../../api/schemas/course-rating";
import { useBackButtonHandler } from "../../../core/bridge/back-handlers";
import { useNews } from "../../../core/news";
import { useLoad } from "../../../core/session/use-load";
import { PinnedAction } from "../../../ui/frames/PinnedAction";
import { EDGE_SWIPE_LAYER } from "../../../ui/gestures/edge-swipe-target";
import { Button } from "../../../ui/kit/Button";
import { EmptyState } from "../../../ui/kit/EmptyState";
import { CloseMark } from "../../../ui/sheet/CloseMark";
import { useExitGhost } from "../../../ui/sheet/exit-ghost";
import { guardSecondPress } from "../../../ui/sheet/second-press";
import { useModal } from "../../../ui/sheet/use-modal";
import { SkeletonCard } from "../../../ui/skeleton/SkeletonCard";
import { Toast } from "../../../ui/toast/Toast";
import { CourseCompletionSheet } from "../completion/CourseCompletionSheet";
import {
  type CourseLoadFailureKind,
  getCourseRating,
  getDiplomaApplication,
  isCourseFinished,
  isLessonUnsent,
  saveCourseRating,
  submitDiplomaApplication,
} from "../courses-api";
import { isEmptyLesson, lessonPositionLine, nextCourseSuggestion, nextLessonId } from "../path";
import { CourseRatingSheet } from "../rating/CourseRatingSheet";
import type { CourseDetail, CourseLesson } from "../records";
import { CourseContents } from "./CourseContents";
import { CohortLine, CoursePath, CuratorCard } from "./CoursePath";
import { PdfReaderSheet } from "./LessonAttachments";
import { CourseLessonPlayer, VideoPlayer } from "./LessonPlayer";
import { FOOT_LABELS, isMainFoot, lessonFoot } from "./lesson-foot";
import { openFirstUnresolvedCheckpoint, readQuiz } from "./quiz";
import { type LessonAssessments, useAssessments } from "./use-assessments";
import { findLesson, type LessonFlow, useLessonFlow } from "./use-lesson-flow";
import { useFreshMedia, useLessonViews } from "./use-lesson-media";
import "../../../ui/frames/Frame.css";
import "./CoursePage.css";

interface CoursePageProps {
  /**
   * Null while it loads or after a failure. The page still draws its bar then, so it can be
   * closed.
   */
  course: CourseDetail | null;
  loading: boolean;
  /**
   * Shown only while there is no course and nothing is loading; a course that is already here
   * stays on screen despite a failure.
   */
  failure: CourseLoadFailureKind | null;
  /** The catalogue, for what comes after this course. */
  courses: CourseSummary[];
  accessToken: string;
  firstName?: string;
  goalLabel?: string;
  sectionsEnabled: boolean;
  videoResume: boolean;
  onClose: () => void;
  /** Only where another attempt may help. */
  onRetry?: () => void;
  onCourseUpdated: (course: CourseDetail) => void;
  onRatingSaved: (courseId: string, rating: RatingSummary | null) => void;
  onOpenAbout: () => void;
  onOpenCourseCard: (courseId: string) => void;
  /**
   * Without it the completion sheet gets no handler for its step to practice.
   */
  onGoToPractice?: () => void;
}

/** One course over the whole app: a lesson with the way to the others, or the list of them all. */
export function CoursePage(props: CoursePageProps) {
  const { course, loading, failure, accessToken, onClose, onRetry } = props;
  const layer = useExitGhost(".sv-course-page");
  const panel = useModal(onClose, "h1");
  // Where the host offers a back button of its own, the bar leaves out its closing button.
  const hasHostBack = useBackButtonHandler(true, onClose);
  // Scrolls the panel, not the window, and waits a frame so that the new content is in place. If
  // the page is gone by then, the optional call does nothing.
  const scrollToTop = () => requestAnimationFrame(() => panel.current?.scrollTo(0, 0));

  // The order of these hooks follows their data: the flow needs the submissions, and forLesson
  // needs the active lesson that the flow provides.
  const { submissions, forLesson } = useAssessments(accessToken, course?.id);
  const flow = useLessonFlow({
    token: accessToken,
    course,
    submissions,
    onCourseUpdated: props.onCourseUpdated,
    onLessonChange: scrollToTop,
  });
  const { activeLessonId, contentsMode, lockNotice, milestone } = flow;
  const assessments = forLesson(activeLessonId);
  // Can find nothing, for instance before the course is here. The heading then falls back to the
  // course title, and no lesson is drawn.
  const active = findLesson(course, activeLessonId);

  // What a lesson may need is here by the time it is asked for.
  useEffect(() => {
    // Both loads start once after mounting, and nothing waits for them.
    void VideoPlayer.preload();
    void PdfReaderSheet.preload();
  }, []);

  // The way into a lesson from both the path and the contents. It scrolls at once without waiting
  // for the flow, so also when the module is closed.
  function openLesson(lessonId: string, moduleClosed: boolean) {
    void flow.openLesson(lessonId, moduleClosed);
    scrollToTop();
  }

  // Passing contentsMode means the server is asked about rating only once the list with the rating
  // row is open.
  const rating = useCourseRating(accessToken, course, contentsMode);

  const position = course && lessonPositionLine(course.modules, activeLessonId);
  // Rendering into document.body takes the layer out of the parent's layout. The lesson is drawn
  // only if its module is not locked; otherwise the path above it remains as the way to others.
  return createPortal(
    <div ref={layer} className="overlay-layer sv-course-layer" {...{ [EDGE_SWIPE_LAYER]: "layer" }}>
      <button type="button" aria-label="Закрыть" tabIndex={-1} onClick={onClose} />
      <section
        ref={panel}
        className="sv-course-page"
        role="dialog"
        aria-modal="true"
        aria-label={course?.title || "Курс"}
        tabIndex={-1}
        data-hue="speech-structure"
      >
        <header className="sv-course-bar" data-header-bar>
          {!hasHostBack && (
            <button type="button" aria-label="Закрыть курс" onClick={onClose}>
              <CloseMark size={22} />
            </button>
          )}
          <div>
            <small>{contentsMode ? "Курс" : position || course?.title || "Курс"}</small>
            <h1 tabIndex={-1}>
              {contentsMode ? "Содержание" : active?.lesson.title || course?.title || "Курс"}
            </h1>
          </div>
          <button
            type="button"
            className="sv-link"
            disabled={!course || loading}
            onClick={() => {
              // The same button switches both ways. It is disabled without a course and while one
              // loads, so the list is not opened on missing data.
              flow.showContents(!contentsMode);
              scrollToTop();
            }}
          >
            {contentsMode ? "К уроку" : "Содержание"}
          </button>
        </header>

        {!course && loading && (
          <div role="status" aria-busy="true" aria-label="Загружаем курс">
            <SkeletonCard lines={2} />
            <SkeletonCard variant="card" />
          </div>
        )}
        {milestone && (
          <div className="sv-notice sv-course-milestone" role="status">
            <span>
              <b>{milestone.title}</b>
              {milestone.body}
            </span>
            <button type="button" aria-label="Закрыть" onClick={flow.forgetMilestone}>
              <CloseMark size={20} />
            </button>
          </div>
        )}
        {course && contentsMode && (
          <CourseContents
            course={course}
            activeLessonId={activeLessonId}
            sectionsEnabled={props.sectionsEnabled}
            onOpenLesson={(lessonId, moduleClosed) => {
              // The list is left first, whether or not the module is closed, and only then is the
              // lesson asked for.
              flow.showContents(false);
              openLesson(lessonId, moduleClosed);
            }}
            onOpenAbout={props.onOpenAbout}
            onOpenRating={rating.isAllowed ? rating.open : undefined}
          />
        )}
        {course && !contentsMode && (
          <>
            <CoursePath
              course={course}
              activeLessonId={activeLessonId}
              expandedModuleId={flow.expandedModuleId}
              onExpand={flow.expandModule}
              onOpenLesson={openLesson}
            />
            {course.courseType === "cohort" && <CohortLine cohort={course.cohort} />}
            {course.curator && <CuratorCard curator={course.curator} />}
            {active && !active.module.locked && (
              <LessonStage
                key={active.lesson.id}
                {...props}
                course={course}
                lesson={active.lesson}
                flow={flow}
                assessments={assessments}
                onScrollToTop={scrollToTop}
              />
            )}
          </>
        )}
        {!course && failure && !loading && (
          <LoadFailure kind={failure} onClose={onClose} onRetry={onRetry} />
        )}

        {course && (
          <CourseRatingSheet
            open={rating.isOpen}
            courseId={course.id}
            load={() => getCourseRating(accessToken, course.id)}
            save={(payload) => saveCourseRating(accessToken, course.id, payload)}
            onSaved={({ summary }) => props.onRatingSaved(course.id, summary)}
            onClose={rating.close}
          />
        )}
        <CourseEnd {...props} isOpen={flow.completionOpen} onCloseSheet={flow.closeCompletion} />
        {lockNotice && (
          <Toast
            key={lockNotice.id}
            inline
            message={lockNotice.text}
            durationMs={lockNotice.step ? Number.POSITIVE_INFINITY : undefined}
            action={
              lockNotice.step
                ? {
                    label: `К модулю ${lockNotice.step.number}`,
                    // The step is checked again because the callback runs later, on the press. A
                    // notice with a step has an infinite duration, so it stays until it is used or
                    // closed; one without a step keeps the toast's own timing.
                    onClick: () => lockNotice.step && flow.jumpToModule(lockNotice.step),
                  }
                : undefined
            }
            onClose={() => flow.closeLockNotice(lockNotice.id)}
          />
        )}
      </section>
    </div>,
    document.body,
  );
}

interface CourseEndProps extends CoursePageProps {
  isOpen: boolean;
  onCloseSheet: () => void;
}

/** What follows a finished course. Whichever way it goes on, the course is closed. */
function CourseEnd({ isOpen, onCloseSheet, course, accessToken, ...props }: CourseEndProps) {
  const { courses, onClose, onOpenCourseCard, onGoToPractice } = props;
  // Returning early is allowed here because this component calls no hooks. With no course there is
  // nothing to finish.
  if (!course) return null;
  const { id } = course;
  // May be missing; the sheet then gets neither a suggestion nor a handler to open it.
  const next = nextCourseSuggestion(courses, id);
  // Makes a handler that closes the sheet, then the course, and only then goes on. In another
  // order the parent's onClose would run after the next view had been asked for. Called without an
  // argument, it just closes both.
  const after = (goOn?: () => void) => () => {
    onCloseSheet();
    onClose();
    goOn?.();
  };
  // The requests are handed over as closures over the token and this course's id, so the sheet can
  // make them without knowing the token.
  return (
    <CourseCompletionSheet
      open={isOpen}
      courseTitle={course.title || "Курс"}
      outcomes={course.outcomes}
      goalLabel={props.goalLabel}
      diplomaEligible={course.diplomaEligible}
      courseId={id}
      firstName={props.firstName}
      nextStepLabel="К практике"
      onNextStep={onGoToPractice && after(onGoToPractice)}
      onClose={after()}
      onRequestDiploma={(request) => submitDiplomaApplication(accessToken, id, request)}
      onLoadDiplomaApplication={() => getDiplomaApplication(accessToken, id)}
      onShared={() => prefetch(() => reportShareXp(accessToken))}
      onLoadCourseRating={() => getCourseRating(accessToken, id)}
      onSaveCourseRating={(payload) => saveCourseRating(accessToken, id, payload)}
      onCourseRatingSaved={({ summary }) => props.onRatingSaved(id, summary)}
      nextCourse={next}
      onOpenNextCourse={next ? after(() => onOpenCourseCard(next.courseId)) : undefined}
    />
  );
}

/** Whoever has finished the course may rate it; of others the server knows. */
function useCourseRating(token: string, course: CourseDetail | null, isAsked: boolean) {
  const [isOpen, setOpen] = useState(false);
  // Keeps the id and not a plain yes, so that leave to rate one course does not pass to the next:
  // with "a" stored and "b" open, the comparison below fails.
  const [eligibleId, setEligibleId] = useState<string | null>(null);
  const isFinished = isCourseFinished(course);
  const id = course?.id;
  const news = useNews();

  // The key is null without a course, outside the contents, or once the course is finished, as no
  // answer is needed then. News is part of the key, so a change there gives a new key for the same
  // course. The empty string only satisfies the type, since a missing id already makes the key
  // null.
  useLoad(
    token,
    id && isAsked && !isFinished ? `${id} ${news}` : null,
    () => getCourseRating(token, id ?? ""),
    (end) => {
      // An existing rating is enough even if canRate is false, so whoever has rated before can
      // reach the rating again.
      if (end.stage === "ready" && (end.data.canRate || end.data.rating)) setEligibleId(id ?? null);
    },
  );

  // A finished course allows rating at once, without waiting for the server. The check for
  // undefined keeps a missing course from counting as allowed.
  return {
    isAllowed: isFinished || (id !== undefined && eligibleId === id),
    isOpen,
    open: () => setOpen(true),
    close: () => setOpen(false),
  };
}

interface LoadFailureProps {
  kind: CourseLoadFailureKind;
  onClose: () => void;
  onRetry?: () => void;
}

/**
 * A missing course gets its own text, and any other failure gets the advice to check the
 * connection. Without onRetry the way back to the list becomes the primary button, so one main
 * action is left in either case.
 */
const LoadFailure = ({ kind, onClose, onRetry }: LoadFailureProps) => (
  <div className="sv-course-failure">
    {kind === "not_found" ? (
      <EmptyState compact icon="book" title="Этот курс сейчас недоступен" />
    ) : (
      <EmptyState
        compact
        art="offline"
        title="Не получилось открыть курс"
        description="Проверьте интернет и попробуйте ещё раз. Прогресс сохранён."
      />
    )}
    {onRetry && (
      <Button full size="lg" onClick={onRetry}>
        Повторить
      </Button>
    )}
    <Button full size="lg" variant={onRetry ? "ghost" : "primary"} onClick={onClose}>
      К списку курсов
    </Button>
  </div>
);

/**
 * The course is taken out of the page's props and declared again without null, because the stage
 * is drawn only when there is one.
 */
interface LessonStageProps extends Omit<CoursePageProps, "course"> {
  course: CourseDetail;
  lesson: CourseLesson;
  flow: LessonFlow;
  assessments: LessonAssessments;
  onScrollToTop: () => void;
}

/** The open lesson, and the button that leads through it. */
function LessonStage({
  course,
  lesson,
  flow,
  assessments,
  accessToken,
  loading,
  videoResume,
  onScrollToTop,
}: LessonStageProps) {
  // Wraps the player so that the foot button can find the video element inside it.
  const stage = useRef<HTMLDivElement>(null);
  const { quiz, changeQuiz } = flow;
  // Worked out on each render from the quiz, the lesson and the submissions, so there is no second
  // copy that could fall behind them.
  const reading = readQuiz(quiz, lesson, assessments.submissions);
  // Null when no lesson follows, which lessonFoot learns as hasNext being false.
  const next = nextLessonId(course.modules, lesson.id);
  // Compares ids, so saving another lesson does not put this one's button into its loading state.
  const isSaving = flow.savingLessonId === lesson.id;
  const noteFilm = useLessonViews(accessToken, course.id, lesson, !loading);
  const media = useFreshMedia({ token: accessToken, lessonId: lesson.id, flow, assessments });
  // A quiz in which something has fired counts as a film already started, so coming back to the
  // lesson does not begin from nothing. The page keys this component by lesson id, and the
  // starting value is therefore read afresh for each lesson.
  const [wasFilmOn, setFilmOn] = useState(quiz.fired.size > 0);
  const { allResolved, canComplete, quizPrimaryActive } = reading;
  // One word decides the label, the look and the action of the foot button, which keeps the three
  // in step. A progress error in the flow and a lesson reported as unsent both count as waiting.
  const foot = lessonFoot({
    ...{ lesson, hasNext: next !== null, isSaving, allResolved, wasFilmOn },
    isWaiting: flow.progressError !== null || isLessonUnsent(accessToken, course.id, lesson.id),
  });
  // Another lesson, or another button in the place of the one that was pressed
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of them is guarded
  useLayoutEffect(guardSecondPress, [foot]);

  // Stands below the hooks, since returning before them would change how many run from one render
  // to the next. A lesson without material gets this notice in place of both player and button.
  if (isEmptyLesson(lesson)) {
    return (
      <p className="sv-notice" role="status">
        Материал урока ещё готовится.
      </p>
    );
  }

  // Acts on the foot of the current render, the same one whose label is on the button.
  function pressFoot() {
    switch (foot) {
      case "next":
        // The check narrows next from null. The false hands the lesson over as one whose module is
        // not closed.
        if (next) void flow.openLesson(next, false);
        return onScrollToTop();
      case "finish":
        return flow.openCompletion();
      case "questions":
        // Passed as a function, so the step starts from the latest quiz state and not from the one
        // this render has seen.
        return changeQuiz((state) =>
          openFirstUnresolvedCheckpoint(state, lesson, reading.resolved),
        );
      case "film": {
        // Undefined if the player has no video element at the moment; the lines below handle that
        // like a refused start.
        const film = stage.current?.querySelector("video");
        // play returns a promise that is rejected when the browser will not start the film. On
        // success nothing is set here, because onVideoPlaying marks the film as begun.
        film?.scrollIntoView({ block: "center", behavior: "smooth" });
        // Without its film the lesson still has its questions.
        if (film) film.play().catch(() => setFilmOn(true));
        else setFilmOn(true);
        return;
      }
      case "complete":
        // The promise is dropped on purpose of this void; the saving state and any error reach the
        // stage through savingLessonId and progressError.
        return void flow.completeLesson();
    }
  }

  // The foot button gives way while the course loads and while the reading reports
  // quizPrimaryActive. The player itself stays in place through both.
  return (
    <>
      <div ref={stage}>
        <CourseLessonPlayer
          lesson={lesson}
          courseId={course.id}
          accessToken={accessToken}
          coverUrl={course.coverUrl}
          videoResume={videoResume}
          quiz={quiz}
          reading={reading}
          onQuiz={changeQuiz}
          assessments={assessments}
          progressError={flow.progressError}
          onRefreshVideo={media.refreshVideo}
          onRefreshQuestionMedia={media.refreshQuestion}
          onVideoPlaying={() => {
            // Also reached when the film is started from the player and not from the foot button,
            // so both ways count as having begun it.
            setFilmOn(true);
            noteFilm();
          }}
          onVideoEnded={() => {
            // Whoever watches it once more has no reason to be led away.
            if (lesson.status !== "completed" && !isSaving && canComplete) {
              // A completed lesson is not sent again, a save under way is not doubled, and the
              // reading of the quiz has to allow completion. If one of these fails, the end of the
              // film completes nothing, and the foot button remains the way on.
              void flow.completeLesson();
            }
          }}
        />
      </div>
      {!quizPrimaryActive && !loading && (
        <PinnedAction>
          <Button
            full
            size="lg"
            variant={isMainFoot(foot) ? "primary" : "secondary"}
            loading={isSaving}
            onClick={pressFoot}
          >
            {FOOT_LABELS[foot]}
          </Button>
        </PinnedAction>
      )}
    </>
  );
}
