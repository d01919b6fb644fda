/*
 * Picks the motion from the places of two screens in the tab order and, failing that, from their
 * classes. The first check that fits decides, so their order is part of the rule.
 */
import { SCREEN_CLASSES, type ScreenKey, TAB_KEYS } from "../../core/screen-key";

/** How one screen gives way to the next. */
export type ScreenMotion = "none" | "tab-left" | "tab-right" | "push" | "pop" | "fade";

export function screenMotionKind(from: ScreenKey, to: ScreenKey): ScreenMotion {
  if (from === to) return "none";
  const [fromTab, toTab] = [tabIndex(from), tabIndex(to)];
  if (fromTab >= 0 && toTab >= 0) {
    if (fromTab === toTab) return "none";
    return toTab > fromTab ? "tab-right" : "tab-left";
  }
  if (isOnboarding(from) || isOnboarding(to)) {
    return isOnboarding(from) && isOnboarding(to) ? "push" : "fade";
  }
  // The new screen is asked first: trainer to speech is a push, though trainer is pushed as well.
  if (isPushed(to)) return "push";
  return isPushed(from) ? "pop" : "fade";
}

/**
 * A screen that is no tab gets -1.
 */
const tabIndex = (screen: ScreenKey) =>
  (TAB_KEYS as readonly ScreenKey[]).indexOf(screen === "complete" ? "home" : screen);

const isOnboarding = (screen: ScreenKey) => SCREEN_CLASSES[screen] === "onboarding";

const isPushed = (screen: ScreenKey) =>
  SCREEN_CLASSES[screen] === "pushed" || screen === "practice";
