import type { GamificationAchievement } from "../api/account/profile";

const OF_POINTS = /(?:^|[_. -])(?:xp|rank)(?:$|[_. -])|опыт|ранг/;
const OF_DAILY_PRACTICE = /practice.?day|daily|практик[аи] дня/;

/** Without the awards for what the app doesn't show: the daily practice, and points while they are off. */
export const visibleAchievements = (
  achievements: readonly GamificationAchievement[],
  { showXp }: { showXp: boolean },
): GamificationAchievement[] =>
  achievements.filter(({ code, title, description }) => {
    const text = `${code} ${title} ${description}`.toLocaleLowerCase("ru");
    return !OF_DAILY_PRACTICE.test(text) && (showXp || !OF_POINTS.test(text));
  });

export const countUnlocked = (achievements: readonly GamificationAchievement[]) =>
  achievements.filter(({ unlocked }) => unlocked).length;
