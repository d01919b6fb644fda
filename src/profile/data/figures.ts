/*
 * Turns raw account figures into the numbers the profile shows, with an answer for missing
 * statistics and for ranges that would divide by zero.
 */
import type { Gamification, ProfileStats } from "../../api/account/profile";
import type { TrainerRoundRecord } from "../../api/trainers/rounds";
import { distinctDayCount, practiceDaysCount } from "../../home/practice-days";

/**
 * 3 of 8 materials gives 38. Missing statistics or a total of 0 give 0 instead of NaN.
 */
export const materialsPercent = (stats: ProfileStats | null) =>
  stats && stats.knowledgeTotal > 0
    ? Math.round((stats.knowledgeCompleted / stats.knowledgeTotal) * 100)
    : 0;

/**
 * Hands over both the server's count and the distinct days of the given rounds, so rounds can
 * count even while stats is null.
 */
export const practiceDaysOf = (stats: ProfileStats | null, rounds: readonly TrainerRoundRecord[]) =>
  practiceDaysCount({
    statsPracticeDays: stats?.practiceDays,
    localActivityDays: distinctDayCount(rounds.map(({ completedAt }) => completedAt)),
  });

/**
 * Measures progress inside the current rank, not from zero. With ranks at 100 and 300 XP, a total
 * of 150 gives 50 / 200, or 25. The last rank is always full.
 */
export function rankProgressPercent({ totalXp, rank, nextRank }: Gamification): number {
  if (!nextRank) return 100;
  // At least 1, so two ranks with the same threshold can't cause a division by zero.
  const span = Math.max(1, nextRank.minXp - rank.minXp);
  return Math.min(100, Math.round((Math.max(0, totalXp - rank.minXp) / span) * 100));
}
