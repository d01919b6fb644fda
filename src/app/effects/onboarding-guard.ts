/*
 * Closes onboarding that has no reason to stay open, by leaving its screens or by finishing it
 * locally. It acts only after the start has finished with a loaded profile, as isOnboarded can't
 * be relied on before that.
 */
import { useEffect } from "react";
import { SCREEN_CLASSES } from "../../core/screen-key";
import { PROFILE_NOT_LOADED } from "../boot/arrive";
import {
  continueAfterOnboarding,
  finishOnboardingLocally,
} from "../navigation/onboarding-continue";
import { openScreen } from "../navigation/open-screen";
import { useField, useFields } from "../root/fields";
import { useRoot } from "../root/root";

/** Only a first run or the stories for newcomers may leave onboarding open: everything else ends it. */
export function useOnboardingGuard(): void {
  const root = useRoot();
  const { phase, isFinished } = useFields(root.boot);
  const { isOnboarded, isInFirstRun, profileError, leadStoriesPending } = useFields(root.person);
  const screen = useField(root.screen, "screen");
  const isKnown = phase === "ready" && isFinished && profileError !== PROFILE_NOT_LOADED;
  const isDue = isKnown && (isOnboarded || !isInFirstRun);

  useEffect(() => {
    if (!isDue) return;
    // One step per run: somebody not onboarded on an onboarding screen goes home first, and the
    // changed screen runs the effect again to finish onboarding.
    if (SCREEN_CLASSES[screen] === "onboarding") openScreen(root, "home");
    else if (!isOnboarded && !leadStoriesPending && finishOnboardingLocally(root)) {
      continueAfterOnboarding(root);
    }
  }, [root, isDue, screen, isOnboarded, leadStoriesPending]);
}
