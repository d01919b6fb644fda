import { useState } from "react";
import type { WeeklyReport } from "../../api/schemas/weekly-report";
import { track } from "../../core/telemetry/queue";
import { markWeeklyStoryOpened, readWeeklyStoryOpened, weeklyStoryDue } from "../weekly/model";
import { WeeklyStoryRailItem } from "../weekly/WeeklyStoryRailItem";

/** Last week's story among the others, as long as it is on offer. */
export function useWeeklyStory(
  report: WeeklyReport | null,
  todayKey: string,
  openStory: () => void,
) {
  // Unread when home appeared, it stays first all week: nothing moves because it was opened.
  const [openedBefore] = useState(readWeeklyStoryOpened);
  const [openedNow, setOpenedNow] = useState<string | null>(null);
  if (!report || !weeklyStoryDue(report, todayKey)) return { weeklyItem: null, weeklyFirst: false };

  const { weekStart } = report;
  const weeklyFirst = openedBefore !== weekStart;
  function open() {
    openStory();
    markWeeklyStoryOpened(weekStart);
    setOpenedNow(weekStart);
    track("weekly_report_open", { channel: "story" });
  }
  return {
    weeklyItem: (
      <WeeklyStoryRailItem
        report={report}
        unread={weeklyFirst && openedNow !== weekStart}
        onOpen={open}
      />
    ),
    weeklyFirst,
  };
}
