import { useAchievements } from "./achievements";
import { useFirstMinuteAhead } from "./first-minute";
import { useReminderOffer } from "./first-value";
import { useFreshFlags } from "./flags";
import { useLeadStories } from "./lead-stories";
import { useNotices } from "./notices";
import { useOnboardingGuard } from "./onboarding-guard";
import { usePage } from "./page";
import { useRecentPractice } from "./recent-practice";
import { useReports } from "./reports";
import { useRituals } from "./rituals";
import { useSupportLink, useSupportTickets } from "./support-tickets";
import { useSwitches } from "./switches";
import { useToday } from "./today";
import { useVisits } from "./visits";

/** Joins what keeps the root fresh. Draws nothing, so its state redraws no screen. */
export function RootEffects() {
  useSwitches();
  useFreshFlags();
  useToday();
  useRituals();
  useAchievements();
  useVisits();
  useRecentPractice();
  useSupportTickets();
  useSupportLink();
  useNotices();
  useReminderOffer();
  useFirstMinuteAhead();
  useLeadStories();
  useOnboardingGuard();
  useReports();
  usePage();
  return null;
}
