import type { ScreenKey } from "../../core/screen-key";
import type { TrainingHistorySession } from "../../results/history/training-session";
import type { ProgramEntry } from "../../ui/state/practice/program-requests";
import type { SupportRoute } from "../../ui/state/support/support-route";

export type KnowledgeTab = "materials" | "books" | "practices" | "podcasts";
export type FirstMinuteEntry = "onboarding" | "home" | "program" | "practice";
export type CoachTrainer = "diagnosis" | "persuasion";

export interface CoachHistoryTarget {
  trainer: CoachTrainer;
  sessionId?: string;
  from: ScreenKey;
}

export interface ImpromptuResultTarget {
  sessionId: string;
  title: string | null;
}

/** The first attempt that the impromptu trainer goes on from. */
export interface TrainerFocus {
  firstSessionId: string;
  first: unknown;
}

/** What a screen opens on. Whoever opens a screen sets it, and it stays until the next opening. */
export const INITIAL_OPENING_STATE = {
  trainerSource: "home" as "home" | "startapp" | "share_topic",
  trainerTopicId: null as string | null,
  impromptuResult: null as ImpromptuResultTarget | null,
  trainerFocus: null as TrainerFocus | null,
  scenarioId: null as string | null,
  tongueCardId: undefined as string | undefined,

  coachHistory: null as CoachHistoryTarget | null,
  /** Kept while onboarding is open. */
  pendingCoachHistory: null as CoachHistoryTarget | null,
  coachHistoryDetail: null as CoachHistoryDetail | null,

  supportRoute: { view: "home" } as SupportRoute,
  /** From a link; opened as soon as support can be. */
  pendingSupportRoute: null as SupportRoute | null,

  firstMinuteEntry: "onboarding" as FirstMinuteEntry,
  firstMinuteSessionId: null as string | null,
  programEntry: null as ProgramEntry | null,
  /** A step of the program is open; home then leads back to the program. */
  isFromProgram: false,

  courseSlug: null as string | null,
  /** Raised with every request, so that the same course opens twice. */
  courseNonce: 0,
  knowledgeTab: "materials" as KnowledgeTab,
  leadContentId: null as string | null,
  /** Raised with every request, so that the same material opens twice. */
  leadNonce: 0,
  leadError: null as string | null,

  ownPractice: null as { nonce: number; runId: string } | null,
  duelLink: null as string | null,
  startsWeekStep: false,
};

/** A session picked in the history: the text coach goes on with it, or begins it anew. */
export interface CoachHistoryDetail {
  kind: "resume" | "repeat";
  session: TrainingHistorySession;
  childClientSessionId?: string;
}

export type OpeningState = typeof INITIAL_OPENING_STATE;
