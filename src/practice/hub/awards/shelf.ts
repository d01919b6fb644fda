import type { GamificationAchievement as Achievement } from "../../../api/account/profile";
import type { AchievementProgressItem } from "../../../api/practice/skills";
import { countUnlocked } from "../../visible-achievements";

export type ProgressByCode = ReadonlyMap<string, AchievementProgressItem>;

/** How far an award has come; nothing for one that isn't being worked towards. */
export function wayTo({ code, unlocked, comingSoon }: Achievement, progress: ProgressByCode) {
  const way = progress.get(code);
  if (!way || unlocked || comingSoon || way.value >= way.target) return null;
  const { value, target } = way;
  return { share: value / target, left: target - value, text: `${value} из ${target}` };
}

export function nearestAchievements(
  achievements: readonly Achievement[],
  progress: ProgressByCode,
  limit = 5,
) {
  const begun = achievements.flatMap((achievement) => {
    const way = wayTo(achievement, progress);
    return way ? [{ achievement, ...way }] : [];
  });
  return begun
    .sort(
      (a, b) =>
        b.share - a.share || a.left - b.left || a.achievement.sortOrder - b.achievement.sortOrder,
    )
    .slice(0, limit);
}

const CATEGORIES = new Map([
  ["practice", "Практика"],
  ["trainer", "Тренажёры"],
  ["ai", "Разбор речи"],
  ["course", "Курсы"],
  ["knowledge", "Материалы"],
  ["social", "Друзья"],
  ["other", "Другое"],
]);

export const groupAchievements = (achievements: readonly Achievement[]) =>
  [...CATEGORIES].flatMap(([key, label]) => {
    const items = achievements
      .filter(({ category }) => (CATEGORIES.has(category) ? category : "other") === key)
      .sort((a, b) => a.sortOrder - b.sortOrder);
    return items.length > 0 ? [{ key, label, items, unlocked: countUnlocked(items) }] : [];
  });

export function achievementStatusText(achievement: Achievement, progress: ProgressByCode): string {
  if (achievement.unlocked) return "Открыто";
  if (achievement.comingSoon) return "Скоро появится";
  return wayTo(achievement, progress)?.text ?? "Ещё впереди";
}
