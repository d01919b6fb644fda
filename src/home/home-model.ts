import type { ReactElement, ReactNode, RefCallback } from "react";
import type { CalendarEvent } from "../api/home/content";
import type { HomeLayoutBlock, WordOfDay } from "../api/home/home";
import type { GoalKey } from "../api/onboarding/onboarding";
import type { CoachHistoryItem } from "../api/schemas/coach-analysis";
import type { PracticeProgress } from "../api/schemas/progress";
import type { WeeklyReport } from "../api/schemas/weekly-report";
import type { TrainerRoundRecord } from "../api/trainers/rounds";
import type { BaseTrainerKey, StartNowAction } from "../api/trainers/start-now";
import type { UsageCounters } from "../api/trainers/usage";
import type { TrainerKey } from "../core/trainer-key";
import type { HomeProgress } from "../practice/loading/home-progress";
import type { ExtraTrainerTile } from "../practice/tiles/tile-states";
import type { ExtraTrainerKey } from "../trainers/framework/extra-trainers";
import type { LastPractice } from "../ui/state/trainers/last-practice";
import type { PendingSecondAttempt } from "../voice/second-attempt/pending-second";
import type { SocialLink } from "./blocks/social-links";
import type { CohortRange } from "./calendar/cohorts";
import type { StoryHighlight } from "./stories/highlights";
import type { EveningThreat, TodayView } from "./today/view";
import type { TodayWeek, WeekMinutes, WeekReward } from "./today/week";

/* What the host of the home screen hands to its layouts, and what their common model makes of it. */

export interface HomeHandlers {
  onTongueDeck: () => void;
  onTrainer: () => void;
  onSpeechDiagnosis: () => void;
  onSituation: () => void;
  onSpeech: () => void;
  onOpenPracticeHub: () => void;
  onFirstMinute?: () => void;
  onContinueSecondAttempt?: (attempt: PendingSecondAttempt) => void;
  onRepeatLast?: (last: LastPractice) => void;
  onRefineGoal?: () => void;
  onOpenRetell?: () => void;
  onOpenVoiceWarmup?: () => void;
  onOpenErudition?: () => void;
  onOpenCourse: (courseId: string) => void;
  onSupport: () => void;
  onOpenLink: (url: string) => void;
  onSelectEvent: (event: CalendarEvent) => void;
  onSelectHighlight: (highlight: StoryHighlight) => void;
}

export interface HomeModelInput {
  firstName: string;
  accessToken: string;
  tabActive: boolean;
  /** Raised to have everything loaded again. */
  refreshNonce: number;
  flags: { firstMinute: boolean; impromptuAi: boolean; retell: boolean; erudition: boolean };
  handlers: HomeHandlers;

  /** Absent until they are known. */
  recentSessions?: readonly CoachHistoryItem[];
  recentRounds?: readonly TrainerRoundRecord[];
  coachSessionsCount: number;
  trainerRoundsCount: number;
  practiceDoneToday: boolean;
  goalChosen: boolean;
  goalKey?: GoalKey;
  goalReached: boolean;

  quotas: UsageCounters | null;
  quotasReady: boolean;
  homeLayout: HomeLayoutBlock[];
  homeLayoutReady: boolean;
  /** Blocks that the server has switched off. */
  hiddenWidgets: readonly string[];

  /** Null for a guest. */
  bell: ReactNode;
  railHighlights: StoryHighlight[];
  railLoading: boolean;
  wordOfDay: WordOfDay | null;
  wordOfDayLoading: boolean;
  wordLabel: string;
  coursePromoWidget?: HomeLayoutBlock;
  cohortRanges: CohortRange[];
  socialLinks: SocialLink[];
  socialTitle: string;
  /** Gets what closes the uppermost overlay of the layout, or null when there is none. */
  onOverlayChange: (close: (() => void) | null) => void;
}

/** Something that lies over home and that "back" closes first. */
export interface HomeOverlayEntry {
  key: string;
  open: boolean;
  close: () => void;
}

export interface HomeModelOptions {
  /** For a guest: asks to sign in, in place of whatever was pressed. Nothing is loaded then. */
  guestAsk?: () => void;
  /** The app day, where the layout follows it by itself. */
  todayKey?: string;
  evening?: (day: {
    progress: PracticeProgress | null;
    practicedToday: boolean;
  }) => EveningThreat | null;
  overlays?: readonly HomeOverlayEntry[];
}

/** A line under the main button. */
export interface TodayExtraLink {
  label: string;
  /** Its name for those who listen, where the label doesn't say enough. */
  aria?: string;
  onPress: () => void;
}

export interface TodayExtras {
  repeatLast: TodayExtraLink | null;
  dismissTip: TodayExtraLink | null;
  refineGoal: TodayExtraLink | null;
}

/** Blocks whose views are counted. */
export type HomeBlock = "today" | "trainers" | "stories" | "word" | "offer" | "calendar" | "footer";

type HomeBlockRef = RefCallback<HTMLElement>;

export interface HomeModel {
  props: HomeModelInput;
  guestAsk?: () => void;
  data: HomeProgress;
  offline: boolean;
  /** "stale": the progress on the screen is older than it could be. */
  progressError: "stale" | "failed" | null;

  /** The first five trainers, as far as they are on. */
  actions: StartNowAction[];
  trainers: { id: BaseTrainerKey; title: string }[];
  extraTiles: ExtraTrainerTile[];
  nameOf: (trainer: BaseTrainerKey) => string;
  openTrainer: (trainer: BaseTrainerKey) => void;
  openExtraTrainer: (trainer: ExtraTrainerKey) => void;
  /** The trainer grows out of the tile that was pressed, where it can. */
  openTile: (trainer: TrainerKey, tile?: Element) => void;
  /** The practice tab, with all trainers. */
  openAll: () => void;
  onTodayAction: (view: TodayView) => void;

  todayKey: string;
  pending: PendingSecondAttempt | null;
  practicedToday: boolean;
  loading: boolean;
  evening: EveningThreat | null;
  view: TodayView;
  week: TodayWeek | null;
  extras: TodayExtras;
  reward: WeekReward | null;
  minutes: WeekMinutes | null;

  pinned: BaseTrainerKey[];
  /** Whose pin sheet is open. */
  pinMenu: BaseTrainerKey | null;
  setPinMenu: (trainer: BaseTrainerKey | null) => void;
  togglePin: (trainer: BaseTrainerKey) => void;
  trainersDoneToday?: ReadonlySet<TrainerKey>;

  /** The one tip that somebody doesn't want to see. */
  dismissedTip: string | null;
  /** The tip that was hidden just now. */
  undoTip: string | null;
  undoDismissTip: () => void;
  closeUndoTip: () => void;

  report: WeeklyReport | null;
  storyOpen: boolean;
  setStoryOpen: (open: boolean) => void;
  monthOpen: boolean;
  setMonthOpen: (open: boolean) => void;
  socialOpen: boolean;
  setSocialOpen: (open: boolean) => void;
  weeklyItem: ReactElement | null;
  /** It stands before the other stories. */
  weeklyFirst: boolean;
  showRail: boolean;

  /** One for each block: `<section ref={model.refs.word} data-home-block="word">`. */
  refs: Record<HomeBlock, HomeBlockRef>;
}
