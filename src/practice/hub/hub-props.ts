import type { CoachHistoryItem } from "../../api/schemas/coach-analysis";
import type { BaseTrainerKey } from "../../api/trainers/start-now";
import type { UsageCounters } from "../../api/trainers/usage";
import type { ResultOpeners } from "../history/hub-sessions";

/** What goes from the root to a layout as it is. Without its opener, an entry is not offered. */
export interface HubBasics extends ResultOpeners {
  accessToken: string;
  /** Own practice is open to this account. */
  practiceAllowed?: boolean;
  initialQuotas?: UsageCounters | null;
  /** What the root knows already, until the tab has its longer list. */
  coachSessions?: readonly CoachHistoryItem[];
  showAiMentor?: boolean;
  showHelp?: boolean;
  impromptuAiEnabled?: boolean;
  retellEnabled?: boolean;
  eruditionEnabled?: boolean;
  onOpenAiMentor: () => void;
  onOpenFirstMinute?: () => void;
  onOpenRetell?: () => void;
  onOpenVoiceWarmup?: () => void;
  onOpenErudition?: () => void;
}

/** The openers stay the same functions for as long as the tab lives. */
export interface HubLayoutProps extends HubBasics {
  mentorLabel: string;
  firstMinuteEnabled?: boolean;
  onOpenMyPractice: () => void;
  onOpenTrainerMode: (trainer: BaseTrainerKey) => void;
  onRecordMinute: () => void;
}
