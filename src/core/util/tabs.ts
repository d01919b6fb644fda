import type { ScreenKey, TabKey } from "../screen-key";

const PRACTICE_SCREENS: ReadonlySet<string> = new Set<ScreenKey>([
  "practice_hub",
  "tongue_deck",
  "trainer",
  "speech",
  "situation",
  "ai_mentor",
  "speech_diagnosis",
  "retell",
  "voice_warmup",
  "erudition",
  "dialogs",
]);

/** A screen that leaves the highlighted tab as it was. */
const isTabNeutralScreen = (screen: string) => screen === "diagnosis";

/** The tab that the bottom bar highlights. */
export function tabOfScreen(screen: string, lastTab: TabKey = "home"): TabKey {
  if (isTabNeutralScreen(screen)) return lastTab;
  if (screen === "courses" || screen === "knowledge" || screen === "profile") return screen;
  return PRACTICE_SCREENS.has(screen) ? "practice_hub" : "home";
}

/** What to pass as `lastTab` from now on. */
export function nextRememberedTab(previous: string, next: string, lastTab: TabKey): TabKey {
  return isTabNeutralScreen(next) ? tabOfScreen(previous, lastTab) : lastTab;
}
