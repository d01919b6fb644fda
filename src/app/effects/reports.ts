/*
 * Hands the session's token to the analytics and issue queues and records the stories, the welcome
 * and visits to the main sections. The effects run in the order they are written, so the token is
 * set before the events of the same render are tracked.
 */
import { useEffect, useRef } from "react";
import type { ScreenKey } from "../../core/screen-key";
import { setIssueToken } from "../../core/telemetry/issues";
import { setAnalyticsToken, trackOnboarding } from "../../core/telemetry/queue";
import { useField } from "../root/fields";
import { tokenOf, useRoot } from "../root/root";

const SECTIONS: readonly ScreenKey[] = ["home", "practice", "knowledge", "courses", "profile"];

/** Tells the server which ways people take. */
export function useReports(): void {
  const root = useRoot();
  const session = useField(root.boot, "session");
  const isReady = useField(root.boot, "phase") === "ready";
  const screen = useField(root.screen, "screen");
  const hasStories = useField(root.person, "leadStoriesPending");
  const token = session?.accessToken ?? null;
  const userId = session?.profile.id;

  useEffect(() => {
    setAnalyticsToken(token);
    setIssueToken(token);
  }, [token]);

  // Keeps the event to one for as long as the app stays mounted, even if the person leaves home
  // and returns while stories are pending.
  const hasToldOfStories = useRef(false);
  const isShowingStories = isReady && screen === "home" && hasStories;
  useEffect(() => {
    if (!isShowingStories || hasToldOfStories.current) return;
    hasToldOfStories.current = true;
    const source = root.opening.get().leadContentId ? "lead" : "cold";
    trackOnboarding("onboarding_intro_opened", { source });
  }, [root, isShowingStories]);

  const isWelcomed = isReady && screen === "welcome";
  useEffect(() => {
    if (isWelcomed) trackOnboarding("onboarding_welcome_viewed");
  }, [isWelcomed]);

  useEffect(() => {
    // Read from the root when needed and not listed as a dependency, so a renewed token doesn't
    // count the same view again.
    const newest = tokenOf(root);
    if (!userId || !newest || !SECTIONS.includes(screen)) return;
    const view = { action: "section_view", targetId: screen, userId };
    import("../../api/telemetry")
      .then(({ recordUserBehavior }) => recordUserBehavior(newest, view))
      .catch(() => {});
  }, [root, userId, screen]);
}
