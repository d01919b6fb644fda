/*
 * Ties the pull gesture to the current screen and draws its spinner. On the newer home the pull
 * goes into the root's homePull instead, and nothing is drawn here.
 */
import { useLayoutEffect } from "react";
import "../../ui/kit/Spinner.css";
import { isRootTab } from "../../ui/resume/resume-place";
import { refreshScreens } from "../effects/today";
import { useField, useFields } from "../root/fields";
import { useRoot } from "../root/root";
import { usePullToRefresh } from "./pull-to-refresh";

/** Alone in its component: a finger on the move draws it with every frame. */
export function PullToRefresh() {
  const root = useRoot();
  const { screen, homeOverlay, coursesOverlay, knowledgeOverlay } = useFields(root.screen);
  const { isOnboarded, leadStoriesPending } = useFields(root.person);
  const { home_v3: isNewerHome } = useField(root.data, "flags");
  const isCovered = homeOverlay || coursesOverlay || knowledgeOverlay || leadStoriesPending;

  // The surface is looked up by a function because its ref is filled only after rendering.
  // Changing the screen changes resetKey, which ends a pull or refresh under way.
  const pull = usePullToRefresh(() => root.page.surface, {
    enabled: !isCovered && (isRootTab(screen) || screen === "complete"),
    onRefresh: () => refreshScreens(root),
    resetKey: screen,
  });

  const isDrawnByHome = screen === "home" && isNewerHome && isOnboarded;
  // On other screens homePull goes back to null. The pull object changes only when the gesture
  // does, so setting the field doesn't start this effect again.
  useLayoutEffect(() => {
    root.screen.set({ homePull: isDrawnByHome ? pull : null });
  }, [root, isDrawnByHome, pull]);

  const { distance, refreshing } = pull;
  // The mark follows at half the finger's pace and is fully opaque from 40 px on: a pull of 20 px
  // moves it by 10 at half opacity, one of 56 px by 28.
  if (isDrawnByHome || (distance === 0 && !refreshing)) return null;
  return (
    <div className="sv-ptr" aria-hidden="true">
      <span
        className="sv-ptr__mark is-spinning"
        style={{ transform: `translateY(${distance / 2}px)`, opacity: Math.min(1, distance / 40) }}
      >
        <i className="sv-spinner" />
      </span>
    </div>
  );
}
