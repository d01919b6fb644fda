/*
 * Settles the wait for the stories that greet newcomers on home. While they are pending and home
 * is free to show them, a timer runs; when it fires, endLeadStories clears the wait, marks the
 * welcome as seen and moves the person on. Somebody already onboarded with no lead story has the
 * wait cleared at once, without any navigation.
 */
import { useEffect } from "react";
import { trackOnboarding } from "../../core/telemetry/queue";
import { overlayOutranksStories } from "../../ui/state/home/home-overlays";
import { markWelcomeSeen } from "../../ui/state/seen-marks";
import {
  continueAfterOnboarding,
  finishOnboardingLocally,
} from "../navigation/onboarding-continue";
import { openScreen } from "../navigation/open-screen";
import { useHomeOverlay } from "../overlays/home-overlay";
import { useField } from "../root/fields";
import { type Root, useRoot } from "../root/root";

const LATEST_MS = 8000;

/** Home greets newcomers with stories. Should it not manage to, nobody is left waiting for them. */
export function useLeadStories(): void {
  const root = useRoot();
  const isPending = useField(root.person, "leadStoriesPending");
  const isOnboarded = useField(root.person, "isOnboarded");
  const hasLead = useField(root.opening, "leadContentId") !== null;
  const isAtHome = useField(root.screen, "screen") === "home";
  const isHomeCovered = useField(root.screen, "homeOverlay");
  const mustWait = overlayOutranksStories(useHomeOverlay());

  useEffect(() => {
    if (!isPending || !isOnboarded || hasLead) return;
    root.person.set({ leadStoriesPending: false });
    markWelcomeSeen("intro", root.boot.get().webApp);
  }, [root, isPending, isOnboarded, hasLead]);

  // Leaving home or covering it clears the timer, and the wait later starts from zero: after 5
  // seconds at home and an overlay, the full 8 are due again.
  const isAwaited = isPending && isAtHome && !isHomeCovered && !mustWait;
  useEffect(() => {
    if (!isAwaited) return;
    const timer = setTimeout(() => {
      // Read when the timer fires, because a lead may have been set since the effect ran without
      // restarting it.
      const isLead = root.opening.get().leadContentId !== null;
      if (!isLead) trackOnboarding("onboarding_intro_abandoned", { reason: "fail_open_timeout" });
      endLeadStories(root);
    }, LATEST_MS);
    return () => clearTimeout(timer);
  }, [root, isAwaited]);
}

/** They were read, closed or never came: what they had led up to comes next. */
export function endLeadStories(root: Root): void {
  const { leadContentId } = root.opening.get();
  root.person.set({ leadStoriesPending: false });
  markWelcomeSeen(leadContentId ? `lead_${leadContentId}` : "intro", root.boot.get().webApp);
  // Ending onboarding takes precedence over the lead's own destination; with neither, the screen
  // stays as it is.
  if (finishOnboardingLocally(root)) continueAfterOnboarding(root);
  else if (leadContentId) openScreen(root, "knowledge");
}
