import type { PracticeStreakSheetProps } from "../practice/streak-sheet";
import { HomeStreakSheet } from "./HomeStreakSheet";
import { todayWeekBars, todayWeekCopy } from "./today/week";

/** Home's sheet about the streak, as the practice tab opens it. */
export function PracticeStreakSheet({ todayKey, ...sheet }: PracticeStreakSheetProps) {
  const week = {
    bars: todayWeekBars(sheet.progress, todayKey),
    ...todayWeekCopy(sheet.progress, { isNew: false, savedAt: null }),
  };
  return <HomeStreakSheet {...sheet} week={week} minutes={null} atRisk={false} />;
}
