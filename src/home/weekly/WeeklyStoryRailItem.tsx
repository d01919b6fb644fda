import type { WeeklyReport } from "../../api/schemas/weekly-report";

export interface WeeklyStoryRailItemProps {
  report: WeeklyReport;
  unread: boolean;
  onOpen: () => void;
}

export function WeeklyStoryRailItem(_props: WeeklyStoryRailItemProps) {
  return null;
}
