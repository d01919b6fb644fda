/*
 * Shows the catalogue of courses and lays the page of an opened course over it. `useCourseList`
 * keeps the list and follows a link, `useOpenCourse` keeps the one open course, and `Courses`
 * carries news between them. Cards and links both go through `openCourse`; progress and ratings
 * from the page are written back into the list, which is fetched again on closing. Hiding the tab
 * closes the course.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { isBegun } from "../../api/learn/courses";
import type { RatingSummary } from "../../api/schemas/course-rating";
import { currentSession } from "../../core/session/scope";
import { useWhenOnline } from "../../core/util/use-when-online";
import { SectionHelpTrigger } from "../../ui/help/SectionHelpTrigger";
import { EmptyState } from "../../ui/kit/EmptyState";
import { ErrorNotice } from "../../ui/kit/ErrorNotice";
import { SectionReadyGate } from "../../ui/kit/SectionReadyGate";
import { SkeletonCard } from "../../ui/skeleton/SkeletonCard";
import { useSkeletonHold } from "../../ui/skeleton/skeleton-hold";
import { CourseCatalog } from "./CourseCatalog";
import { CoursePreviewSheet } from "./CoursePreviewSheet";
import { withCourseRating } from "./courses-api";
import { CoursePage } from "./page/CoursePage";
import { courseCoverArt } from "./presentation";
import type { CourseDetail } from "./records";
import { useCourseList } from "./use-course-list";
import { useCourseViews, useOpenCourse } from "./use-open-course";
import "./CoursesScreen.css";

export interface CoursesScreenProps {
  accessToken: string;
  /** False while the tab is hidden: it then neither loads nor polls. */
  tabActive?: boolean;
  /** Raised to have everything loaded again. */
  refreshNonce?: number;
  /** A link to a course, by id or slug; the number is raised with every request. */
  openCourseSlug: string | null;
  openCourseNonce?: number;
  firstName?: string;
  goalLabel?: string;
  /** Heads the lessons of a module with its sections. */
  courseSectionsEnabled?: boolean;
  /** Films go on where they were left. */
  videoResume?: boolean;
  showHelp?: boolean;
  onGoToPractice?: () => void;
  /** Something lies over the whole tab, which then needs its bar no longer. */
  onOverlayActiveChange: (isActive: boolean) => void;
  /**
   * Called together with `onOverlayActiveChange` and with the same value: true when a course's
   * page appears, false when it goes.
   */
  onPlayerActiveChange: (isActive: boolean) => void;
}

/** The courses tab. It begins anew for another sign-in, but not for a renewed token: a lesson may be open. */
export const CoursesScreen = (props: CoursesScreenProps) => (
  <Courses key={currentSession()?.epoch} {...props} />
);

function Courses({
  accessToken,
  tabActive = true,
  refreshNonce = 0,
  openCourseSlug,
  openCourseNonce = 0,
  firstName,
  goalLabel,
  courseSectionsEnabled = false,
  videoResume = false,
  showHelp = true,
  onGoToPractice,
  onOverlayActiveChange,
  onPlayerActiveChange,
}: CoursesScreenProps) {
  const { open, load, close, update } = useOpenCourse(accessToken);
  const [isAboutOpen, setAboutOpen] = useState(false);
  const list = useCourseList({
    token: accessToken,
    isActive: tabActive,
    refreshNonce,
    slug: openCourseSlug,
    slugNonce: openCourseNonce,
    openCourseId: open.id,
    onOpen: openCourse,
  });
  const { courses } = list;
  // Only a network failure is worth repeating when the line is back. The page's retry button
  // follows the same rule.
  useWhenOnline(open.failure === "network", () => void load(open.id ?? ""));
  // A hidden tab shows no page, even in the render before the effect below has closed the course.
  const isPageOpen = tabActive && open.id !== null;
  // While a course loads or after it failed, an older copy may still be held. It isn't passed on
  // as seen.
  const shown = open.loading || open.failure ? null : open.course;
  useCourseViews(accessToken, isPageOpen ? open.id : null, shown);

  // A hoisted declaration, which is why `useCourseList` above can already take it. The sheet about
  // the course is shut first, or it would open over the next one.
  function openCourse(courseId: string) {
    setAboutOpen(false);
    return load(courseId);
  }
  function openCard(courseId: string) {
    list.forgetLink();
    void openCourse(courseId);
  }
  // With no course open this only resets the sheet and fetches nothing. That matters because the
  // effect below also runs it when the tab is mounted hidden.
  function closeCourse() {
    setAboutOpen(false);
    if (!open.id) return;
    close();
    void list.renew();
  }

  // An effect event sees the current `open.id` although the effect depends on `tabActive` alone.
  // As a plain dependency, `closeCourse` is new in every render and would run the effect each
  // time.
  const leaveTab = useEffectEvent(closeCourse);
  useEffect(() => {
    if (!tabActive) leaveTab();
  }, [tabActive]);

  const tellOverlay = useEffectEvent((isActive: boolean) => {
    onPlayerActiveChange(isActive);
    onOverlayActiveChange(isActive);
  });
  // The cleanup pairs each true with one false, also when the whole component is replaced for
  // another sign-in. Going from one course straight to another keeps `isPageOpen` true, so the bar
  // doesn't flicker.
  useEffect(() => {
    if (!isPageOpen) return undefined;
    tellOverlay(true);
    return () => tellOverlay(false);
  }, [isPageOpen]);

  // A save may be answered after its course was closed, and `update` tells whether the course is
  // still open. Say "Вдох" is saved while the learner closes the page: the list fetched on closing
  // says 0 of 3, and the one fetched here says 1 of 3.
  function takeUpdate(course: CourseDetail) {
    const isOpen = update(course);
    const { progress } = course;
    if (isBegun(course)) list.change(course.id, (summary) => ({ ...summary, progress }));
    // The list that was asked for on closing names the lesson that has only now been saved.
    if (!isOpen) void list.renew();
  }
  const takeRating = (courseId: string, rating: RatingSummary | null) =>
    list.change(courseId, (summary) => withCourseRating(summary, rating));

  // Placeholders appear only when there is nothing to show. A renewal keeps the old cards in
  // place.
  const [showsSkeleton, onSkeletonStart, revealClass] = useSkeletonHold(
    list.isLoading && courses.length === 0,
  );
  // A failed load isn't an empty catalogue: without the last condition, the error would stand
  // beside a promise that courses are coming.
  const isEmpty = !showsSkeleton && courses.length === 0 && !list.hasFailed;

  // Known courses count as ready even while they are renewed, and so does a hidden tab, which
  // loads nothing. A change of `open.opening` remounts the page, so nothing of the former
  // opening's state carries over.
  return (
    <section className="sv-column-wide sv-courses">
      <SectionReadyGate
        ready={!list.isLoading || courses.length > 0 || !tabActive}
        label="Загружаем курсы…"
      >
        <header className="sv-courses__head">
          <h1 className="sv-hero">Курсы</h1>
          <SectionHelpTrigger accessToken={accessToken} sectionKey="courses" enabled={showHelp} />
        </header>
        {showsSkeleton ? (
          <div
            className="sv-skel sv-courses__skeleton"
            role="status"
            aria-busy="true"
            aria-label="Загружаем курсы"
            onAnimationStart={onSkeletonStart}
          >
            <SkeletonCard lines={3} />
            <SkeletonCard lines={3} />
          </div>
        ) : (
          <>
            <LinkMessage
              error={list.linkError}
              hasCourses={courses.length > 0}
              onRetry={list.retryLink}
            />
            {list.hasFailed && list.linkError !== "failed" && (
              <ErrorNotice text="Не удалось загрузить курсы" onRetry={() => void list.retry()} />
            )}
            {isEmpty && (
              <EmptyState
                art="courses"
                title="Курсы скоро появятся"
                description="Мы готовим программы. Пока можно потренироваться на главной."
              />
            )}
            <CourseCatalog
              courses={courses}
              className={revealClass}
              coverFor={courseCoverArt}
              onContinue={(courseId) => void openCourse(courseId)}
              onOpenCard={({ id }) => openCard(id)}
            />
          </>
        )}
      </SectionReadyGate>
      {isPageOpen && (
        <CoursePage
          key={open.opening}
          {...open}
          courses={courses}
          accessToken={accessToken}
          firstName={firstName}
          goalLabel={goalLabel}
          sectionsEnabled={courseSectionsEnabled}
          videoResume={videoResume}
          onClose={closeCourse}
          onRetry={
            open.id && open.failure === "network" ? () => void load(open.id ?? "") : undefined
          }
          onCourseUpdated={takeUpdate}
          onRatingSaved={takeRating}
          onOpenAbout={() => setAboutOpen(true)}
          onOpenCourseCard={openCard}
          onGoToPractice={onGoToPractice}
        />
      )}
      <CoursePreviewSheet
        course={isPageOpen && isAboutOpen ? open.course : null}
        onClose={() => setAboutOpen(false)}
      />
    </section>
  );
}

/**
 * A "missing" course gets no retry, since asking again wouldn't bring it. A "failed" one does, and
 * replaces the list's own error notice, so that two don't stand together. `hasCourses` decides
 * whether the text may point to the cards below.
 */
interface LinkMessageProps {
  error: "missing" | "failed" | null;
  hasCourses: boolean;
  onRetry?: () => void;
}

/** What became of a link to a course that didn't open. */
function LinkMessage({ error, hasCourses, onRetry }: LinkMessageProps) {
  if (error === "failed") {
    return (
      <ErrorNotice
        text="Курс по ссылке не открылся. Проверьте интернет и попробуйте ещё раз."
        onRetry={onRetry}
      />
    );
  }
  return (
    error && (
      <p className="sv-notice" role="status">
        {hasCourses
          ? "Курса по этой ссылке сейчас нет. Выберите другой ниже."
          : "Курса по этой ссылке сейчас нет."}
      </p>
    )
  );
}
