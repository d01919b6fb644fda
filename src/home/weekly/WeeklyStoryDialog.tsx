import type { WeeklyReport } from "../../api/schemas/weekly-report";
import type { BaseTrainerKey } from "../../api/start-now";

export interface WeeklyStoryDialogProps {
  report: WeeklyReport;
  onClose: () => void;
  onStart: (trainer: BaseTrainerKey) => void;
}

export function WeeklyStoryDialog(_props: WeeklyStoryDialogProps) {
  return null;
}
