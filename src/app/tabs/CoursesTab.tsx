/*
 * Shows the courses tab with data from the root, inside an error boundary that can start it over.
 * Opening a course from elsewhere arrives as a slug with a nonce, and the screen reports its
 * overlay and player back to root.screen.
 */
import { coursesListCacheKey } from "../../api/keys";
import {
  buildOnboardingTrajectory,
  GOAL_FOCUS_OPTIONS,
  type QuizAnswers,
} from "../../api/onboarding/onboarding";
import { invalidateCache } from "../../core/api/cache";
import { useHeaderHelp } from "../frame/header-help";
import { openScreen } from "../navigation/open-screen";
import { openBugReport } from "../overlays/support-sheets";
import { useField, useFields } from "../root/fields";
import { useRoot } from "../root/root";
import { CoursesScreen } from "../screens/lazy-screens";
import { SectionErrorBoundary } from "../screens/SectionErrorBoundary";
import { firstAnswer } from "./goal-choice";
import { TabPane, useIsOpen } from "./TabPane";

export function CoursesTab({ token }: { token: string }) {
  const root = useRoot();
  const { flags, refreshNonce, coursesRetry } = useFields(root.data);
  const { firstName, answers } = useFields(root.person);
  const courseSlug = useField(root.opening, "courseSlug");
  const courseNonce = useField(root.opening, "courseNonce");

  // The cached list is invalidated and the lazy screen reset before the counters move, so the new
  // mount does not begin with the failed state. coursesRetry is the screen's key: going from 0 to
  // 1 makes React discard the old screen. refreshNonce is shared, so home sees the new number too.
  function retry() {
    invalidateCache(coursesListCacheKey(token));
    CoursesScreen.retry();
    root.data.set({ coursesRetry: coursesRetry + 1, refreshNonce: refreshNonce + 1 });
  }

  return (
    <TabPane tab="courses">
      <SectionErrorBoundary
        eyebrow="Курсы"
        description="Попробуйте ещё раз — курс подгрузится без перезапуска приложения."
        onRetry={retry}
        onReport={() => openBugReport(root, "courses")}
      >
        <CoursesScreen
          key={coursesRetry}
          accessToken={token}
          tabActive={useIsOpen("courses")}
          refreshNonce={refreshNonce}
          openCourseSlug={courseSlug}
          openCourseNonce={courseNonce}
          firstName={firstName}
          goalLabel={goalLabelOf(answers)}
          courseSectionsEnabled={flags.course_sections_v1}
          videoResume={flags.video_resume_v1}
          showHelp={useHeaderHelp() === null}
          onOverlayActiveChange={(coursesOverlay) => root.screen.set({ coursesOverlay })}
          onPlayerActiveChange={(coursesPlayer) => root.screen.set({ coursesPlayer })}
          onGoToPractice={() => openScreen(root, "practice_hub")}
        />
      </SectionErrorBoundary>
    </TabPane>
  );
}

/**
 * Without a goal answer the goal counts as "work". A goal that matches no option, or an option
 * without a short label, falls back to the focus of the trajectory.
 */
function goalLabelOf(answers: QuizAnswers): string {
  const goal = firstAnswer(answers, "goal") ?? "work";
  const option = GOAL_FOCUS_OPTIONS.find(({ key }) => key === goal);
  return option?.shortLabel ?? buildOnboardingTrajectory(answers).focus;
}
