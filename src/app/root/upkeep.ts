import type { FirstMinuteEligibility } from "../../api/schemas/first-minute";
import type { ProgressRitual } from "../../ui/state/practice/rewards";

/** What the effects remember between their turns. Nobody draws it. */
export const createUpkeep = () => ({
  /** Queues celebrations. Without one: that on the screen was seen. */
  celebrate: (_ritual?: ProgressRitual) => {},
  /** Asked ahead, so that it is known when onboarding ends. */
  firstMinute: null as { token: string; eligibility: Promise<FirstMinuteEligibility> } | null,
  hasFirstValue: false,
  /** Reminders will be offered, as soon as nobody is in the middle of a practice. */
  isOptInDue: false,
  /** By the page's clock. */
  ticketsAskedAt: Number.NEGATIVE_INFINITY,
});
