/*
 * Answers two questions for the current screen: does the header show, and does the tab bar. Both
 * answers start from useHeldChrome, which lets a request to hide count only on the ROUNDS, and
 * then add the rules for overlays, the course player and the speech stage.
 */
import type { ScreenKey } from "../../core/screen-key";
import { useChromeHideState, useTabsOnTeleprompter } from "../../ui/state/chrome-hide";
import { useField, useFields } from "../root/fields";
import { useRoot } from "../root/root";

/* Whether the header and the tab bar stand around the current screen. */

const ROUNDS: readonly ScreenKey[] = [
  "trainer",
  "situation",
  "speech_diagnosis",
  "tongue_deck",
  "speech",
  "retell",
  "voice_warmup",
  "erudition",
  "coach_history",
  "first_minute",
];

/**
 * Speech isn't listed, as useShowsTabs has a rule of its own for it. Neither is coach_history,
 * which has the bar only while it shows its list.
 */
const WITH_TABS: readonly ScreenKey[] = [
  "home",
  "courses",
  "practice_hub",
  "knowledge",
  "profile",
  "complete",
  "trainer",
  "situation",
  "speech_diagnosis",
  "tongue_deck",
  "retell",
  "voice_warmup",
  "erudition",
];

/** What the screen asks to have hidden. A hold that outlives its round counts on no other screen. */
function useHeldChrome() {
  const root = useRoot();
  const screen = useField(root.screen, "screen");
  const held = useChromeHideState();
  // With no detail open, coach_history is a plain list and not a round, so a hold can't hide
  // anything there.
  const isHistoryList =
    useField(root.opening, "coachHistoryDetail") === null && screen === "coach_history";
  const mayHide = ROUNDS.includes(screen) && !isHistoryList;
  return { tabs: mayHide && held.tabs, header: mayHide && held.header, isHistoryList };
}

export function useShowsHeader(): boolean {
  const { screen, coursesPlayer, speechStage } = useFields(useRoot().screen);
  const isHeld = useHeldChrome().header;
  // The player alone decides here. Courses isn't among the ROUNDS, so a hold wouldn't count
  // anyway.
  if (screen === "courses") return !coursesPlayer;
  if (screen === "first_run" || screen === "first_run_v9") return false;
  return !isHeld && !(screen === "speech" && speechStage);
}

export function useShowsTabs(): boolean {
  const root = useRoot();
  const { screen, homeOverlay, coursesOverlay, knowledgeOverlay, speechStage } = useFields(
    root.screen,
  );
  const isOnboarded = useField(root.person, "isOnboarded");
  const held = useHeldChrome();
  const isKeptOnTeleprompter = useTabsOnTeleprompter() && !speechStage;
  const covered: Partial<Record<ScreenKey, boolean>> = {
    home: homeOverlay,
    courses: coursesOverlay,
    knowledge: knowledgeOverlay,
  };

  // These come first and outrank the rules below: a hold hides the bar even on speech. A screen
  // with no entry in covered gives undefined and counts as uncovered.
  if (!isOnboarded || held.tabs || covered[screen]) return false;
  if (screen === "speech") return isKeptOnTeleprompter;
  return held.isHistoryList || WITH_TABS.includes(screen);
}
