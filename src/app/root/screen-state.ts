import type { ScreenKey, TabKey } from "../../core/screen-key";
import type { ScreenMotion } from "../../ui/motion/screen-motion";
import type { Pull } from "../frame/pull-to-refresh";

/** Which screen is on show, how it came, and where each pushed screen goes back to. */
export const INITIAL_SCREEN_STATE = {
  screen: "home" as ScreenKey,
  motion: "none" as ScreenMotion,
  /** Tabs seen so far; they stay mounted. */
  visitedTabs: [] as readonly TabKey[],

  trainerReturn: "home" as ScreenKey,
  situationReturn: "home" as ScreenKey,
  speechReturn: "home" as ScreenKey,
  mentorReturn: "home" as ScreenKey,
  tongueDeckReturn: "home" as ScreenKey,
  diagnosisReturn: "home" as ScreenKey,
  /** Retell, the voice warm-up and erudition share theirs. */
  extraTrainerReturn: "home" as ScreenKey,
  dialogsReturn: "practice_hub" as ScreenKey,
  supportOrigin: "home" as ScreenKey,

  /** What the screens say about overlays of their own. */
  homeOverlay: false,
  coursesOverlay: false,
  knowledgeOverlay: false,
  coursesPlayer: false,
  speechStage: false,
  /** How far home is pulled down, while it draws that itself. */
  homePull: null as Pull | null,
  /** Where home stands in somebody's first week: false when it is over, undefined until home knows. */
  homeFirstWeek: undefined as unknown,
};

export type ScreenState = typeof INITIAL_SCREEN_STATE;

/** A screen's own step back. True: it closed something, and the screen stays. */
export type BackHandler = () => boolean;

/** One for each family of screens. A screen replaces its own; nobody draws them. */
export type BackSlot =
  | "home"
  | "knowledge"
  /** Impromptu trainer and diction deck. */
  | "trainer"
  /** First minute, coach history, situations and speech diagnosis. */
  | "coach"
  | "dialogs";
