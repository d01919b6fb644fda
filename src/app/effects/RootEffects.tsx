/*
 * Runs the root's background work by calling one hook after another from a component that renders
 * null. Nothing is passed between the hooks here; those that need the root get it from context, so
 * the component has to be mounted beneath RootProvider.
 */
import { useAchievements } from "./achievements";
import { useFetchAhead } from "./ahead";
import { useFirstMinuteAhead } from "./first-minute";
import { useReminderOffer } from "./first-value";
import { useFreshFlags } from "./flags";
import { useLeadStories } from "./lead-stories";
import { useMemory } from "./memory";
import { useNotices } from "./notices";
import { useOnboardingGuard } from "./onboarding-guard";
import { usePage } from "./page";
import { usePush } from "./push";
import { useQueuedTakes } from "./queued-takes";
import { useRecentPractice } from "./recent-practice";
import { useReminderHost } from "./reminder-host";
import { useReports } from "./reports";
import { useRituals } from "./rituals";
import { useSupportLink, useSupportTickets } from "./support-tickets";
import { useToday } from "./today";
import { useVisits } from "./visits";
import { useWaitingReports } from "./waiting-reports";

/** Joins what keeps the root fresh. Draws nothing, so its state redraws no screen. */
export function RootEffects() {
  // React tells hooks apart by the order of their calls, so none of these may be put behind a
  // condition. A hook that should rest decides that inside its own effect.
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
  usePush();
  useReminderHost();
  useMemory();
  useFetchAhead();
  useReports();
  useQueuedTakes();
  useWaitingReports();
  usePage();
  return null;
}
