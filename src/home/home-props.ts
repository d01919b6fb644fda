import type { ReactNode } from "react";
import type { GoalKey, QuizAnswers } from "../api/onboarding/onboarding";
import type { TodayPractice } from "../api/practice/practice";
import type { CoachHistoryItem } from "../api/schemas/coach-analysis";
import type { TrainerRoundRecord } from "../api/trainers/rounds";
import type { UsageCounters } from "../api/trainers/usage";
import type { SupportRoute } from "../ui/state/support/support-route";
import type { LastPractice } from "../ui/state/trainers/last-practice";
import type { PendingSecondAttempt } from "../voice/second-attempt/pending-second";

/* What the root hands to the home screen. */

/** The newer home, by its own switches. */
export interface HomeV11Options {
  levels: boolean;
  league: boolean;
  year: boolean;
  accountCreatedAt: string | null | undefined;
  notifyPrivacy: boolean;
  courseSlot: boolean;
  newsInvite: boolean;
  firstrunWow: boolean;
  /** Present while the moment is on. */
  voiceCompare?: object;
  /** False: this person's first week is over. */
  onFirstWeek: (hasWeek: boolean) => void;
  /** A link has asked for today's step of the week. */
  weekStepLaunch: boolean;
  onWeekStepLaunched: () => void;
}

/** How far the page is pulled down. */
export interface PullState {
  distance: number;
  refreshing: boolean;
}

export interface HomePremiumProps {
  accessToken: string;
  /** False while the tab is hidden: it then neither loads nor polls. */
  tabActive: boolean;
  /** Raised to have everything loaded again. */
  refreshNonce: number;
  firstName: string;
  goalChosen: boolean;
  goalKey?: GoalKey;
  /** Null: none today, or not known yet. */
  practice: TodayPractice | null;
  /** The next practice is on its way. */
  loading: boolean;
  /** For newcomers; `introLead`: a link to a text has brought them. */
  introMode: boolean;
  introLead: boolean;
  initialQuotas: UsageCounters | null;
  /** Absent until they are known. */
  recentSessions?: readonly CoachHistoryItem[];
  recentRounds: readonly TrainerRoundRecord[];
  trainerRoundsCount: number;
  coachSessionsCount: number;

  homeV3: boolean;
  homeV11?: HomeV11Options;
  homeHelp?: ReactNode;
  homePull?: PullState;
  firstMinuteAi: boolean;
  showXp: boolean;
  retellEnabled: boolean;
  eruditionEnabled: boolean;
  impromptuAiEnabled: boolean;
  autoOpenLeadStories: boolean;
  pauseFeedbackPrompt: boolean;
  pausePracticeRefresh: boolean;
  /** Null while support has no screen. */
  supportChat: { unreadTicketId: string | null; unreadTitle: string | null } | null;

  onTrainer: () => void;
  onSituation: () => void;
  onSpeech: () => void;
  onTongueDeck: () => void;
  onSpeechDiagnosis: () => void;
  onFirstMinute: () => void;
  onOpenRetell: () => void;
  onOpenVoiceWarmup: () => void;
  onOpenErudition: () => void;
  onOpenPracticeHub: () => void;
  onOpenCourse: (courseId: string) => void;
  onContinueSecondAttempt: (attempt: PendingSecondAttempt) => void;
  onRepeatLast: (last: LastPractice) => void;
  onContinueHref: (href: string) => void;
  /** The short form; where support has a screen, it opens that. */
  onSupport: () => void;
  onOpenSupport: (route: SupportRoute) => void;
  /** Rejects when today's practice couldn't be loaded. */
  onRefreshPractice: () => Promise<void>;
  onLeadStoriesFinished: () => void;
  onFocusChange: (goal: GoalKey) => void;
  onRequizAnswers: (answers: QuizAnswers) => void;
  onRegisterBackHandler: (handler: (() => boolean) | null) => void;
  /** Something lies over the whole tab, which then needs its bar no longer. */
  onOverlayActiveChange: (isActive: boolean) => void;
}
