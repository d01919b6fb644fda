import type { CoachHistoryItem } from "../../api/schemas/coach-analysis";
import type { TrainerRoundRecord } from "../../api/trainers/rounds";
import type { SupportTicket } from "../../support/tickets/tickets-api";

/** What this person did lately and has left, for home, practice and the profile. */
export const INITIAL_RECENT_STATE = {
  /** False until the lists below have been asked for once, whatever came of it. */
  isKnown: false,
  /** The latest ones first. */
  coachSessions: [] as readonly CoachHistoryItem[],
  rounds: [] as readonly TrainerRoundRecord[],
  /** Null: the coach didn't say. */
  mentorMinutes: null as number | null,
  mentorFreeDialogs: null as number | null,
  /** The section of their own practice is open to them. */
  hasOwnPractice: false,
  /** Null while support has no tickets, or they are not loaded yet. */
  supportTickets: null as readonly SupportTicket[] | null,
};

export type RecentState = typeof INITIAL_RECENT_STATE;
