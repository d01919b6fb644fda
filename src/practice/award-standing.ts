/*
 * Words an achievement's standing in Russian: the day it was earned when there is one, otherwise a
 * bare status.
 */
import type { GamificationAchievement } from "../api/account/profile";
import { dateOf, formatLongDateRu } from "../core/dates-ru";
import { COMING_SOON } from "../trainers/levels/locks";

export function awardStatusLabel({ unlocked, comingSoon }: GamificationAchievement): string {
  if (unlocked) return "Открыто";
  return comingSoon ? COMING_SOON : "Ещё не открыто";
}

/** The status, and the day of an award that is earned. */
export function awardStandingText(award: GamificationAchievement): string {
  // An unlocked award without a usable date falls back to plain "Открыто".
  const date = award.unlocked && dateOf(award.unlockedAt);
  return date ? `Открыто ${formatLongDateRu(date)}` : awardStatusLabel(award);
}
