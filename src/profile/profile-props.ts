import type { GoalKey } from "../api/onboarding/onboarding";
import type { VisitStreak } from "../api/practice/visit-streak";
import type { TrainerKey } from "../core/trainer-key";
import type { ResultOpeners } from "../practice/history/hub-sessions";
import type { SupportTicket } from "../support/tickets/tickets-api";
import type { SupportRoute } from "../ui/state/support/support-route";

export interface KnowledgePlace {
  contentUnitId: string;
  tab: "materials" | "books" | "practices" | "podcasts";
}

/** What both layouts get. A callback that is absent takes its row with it. */
export interface ProfileLayoutProps extends ResultOpeners {
  accessToken: string;
  /** False while another tab is shown. */
  tabActive: boolean;
  /** Raised to have everything loaded again. */
  refreshNonce: number;
  firstName: string;
  photoUrl?: string;
  focus: string;
  focusKey: string;
  visitStreak: VisitStreak | null;
  showTrajectory: boolean;
  showXp: boolean;
  showHelp: boolean;
  homeShortcut?: boolean;
  supportChat: boolean;
  supportTickets: readonly SupportTicket[] | null;
  onFocusChange: (goal: GoalKey) => void;
  onContinueHref: (href: string) => void;
  onAccountLinked: (outcome: { claimerRetired: boolean }) => void;
  onBrowseKnowledge?: (place?: KnowledgePlace) => void;
  /** Where trainers can't be reached, the history is a plain list of rounds. */
  onOpenTrainerMode?: (trainer: TrainerKey) => void;
  onSupport?: (kind: "support") => void;
  onOpenSupport?: (route: SupportRoute) => void;
  onRateApp?: () => void;
  onOpenDevices?: () => void;
  onWebSignOut?: () => void;
  onDeleteAccount?: () => Promise<void>;
}
