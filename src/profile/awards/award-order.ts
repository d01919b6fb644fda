/*
 * Puts awards in display order and cuts the ordered list to a collapsed length. `sortAwards`
 * compares the group first, then the position within it, then the award's own `sortOrder`, and
 * works on a copy because sorting happens in place. `awardsShown` expects a list that is sorted
 * already.
 */
import type { GamificationAchievement as Award } from "../../api/account/profile";

/** Within reach of a beginner. */
const AWARD_PRIORITY_CODES = [
  "practice_first",
  "ai_speech",
  "ai_fillers",
  "ai_interview",
  "streak_3",
  "streak_7",
  "knowledge_5",
  "course_complete",
  "lesson_10",
  "share_item",
  "visit_streak_7",
];

/** A long way off. */
const AWARD_DEFERRED_CODES = [
  "streak_30",
  "streak_90",
  "streak_180",
  "visit_streak_14",
  "visit_streak_30",
  "visit_streak_90",
  "visit_streak_180",
  "visit_streak_365",
  "referral_1",
  "referral_3",
  "referral_5",
  "referral_10",
];

const AWARDS_COLLAPSED_COUNT = 6;

/**
 * The order of tests matters: an award marked as coming soon lands in group 3 even if it is also
 * unlocked.
 */
function groupOf({ code, comingSoon, unlocked }: Award): number {
  if (comingSoon) return 3;
  if (unlocked) return 0;
  return AWARD_PRIORITY_CODES.includes(code) ? 1 : 2;
}

/**
 * Gives 0–10 for the near list, 100–111 for the deferred one and 200 plus a character code for the
 * rest, so the ranges don't meet: "streak_90" gets 101, "bravery" 298.
 */
function positionOf({ code }: Award): number {
  if (AWARD_PRIORITY_CODES.includes(code)) return AWARD_PRIORITY_CODES.indexOf(code);
  if (AWARD_DEFERRED_CODES.includes(code)) return 100 + AWARD_DEFERRED_CODES.indexOf(code);
  return 200 + code.charCodeAt(0);
}

/** What is earned, what is near, what is far, and what can't be earned yet. */
export const sortAwards = (awards: readonly Award[]): Award[] =>
  [...awards].sort(
    (a, b) => groupOf(a) - groupOf(b) || positionOf(a) - positionOf(b) || a.sortOrder - b.sortOrder,
  );

/**
 * Ten awards collapsed give six shown and `hiddenCount` 4; expanded, or with six or fewer, the
 * count is 0.
 */
export function awardsShown(sorted: readonly Award[], expanded: boolean) {
  const shown = expanded ? sorted : sorted.slice(0, AWARDS_COLLAPSED_COUNT);
  return { shown, hiddenCount: sorted.length - shown.length };
}
