import type { PracticeProgress } from "../api/schemas/progress";
import { createChunkPort } from "../ui/lazy/chunk-port";

export interface PracticeStreakSheetProps {
  open: boolean;
  progress: PracticeProgress;
  todayKey: string;
  dayLine: string | null;
  onClose: () => void;
}

/** The sheet about the streak is home's; the week's card borrows it. */
export const streakSheet = createChunkPort<{ PracticeStreakSheet: PracticeStreakSheetProps }>();
