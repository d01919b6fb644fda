import type { PracticeProgress } from "../../../api/schemas/progress";
import type { BaseTrainerKey, StartNowAction } from "../../../api/trainers/start-now";

/** The trainers that are on, the recommended one first. */
export function orderTrainerModes(
  modes: readonly StartNowAction[],
  recommendedId?: BaseTrainerKey,
): StartNowAction[] {
  const rank = ({ id }: StartNowAction) => (id === recommendedId ? 0 : 1);
  return modes.filter(({ enabled }) => enabled).sort((a, b) => rank(a) - rank(b));
}

export const hasPracticeHistory = ({ week, streak, minutesThisWeek }: PracticeProgress) =>
  week.practicedDays > 0 || streak.current > 0 || streak.longest > 0 || minutesThisWeek > 0;

interface WhatIsKnown {
  historyReady: boolean;
  historyRows: number;
  progress: PracticeProgress | null;
  progressFailed: boolean;
}

/** Nobody is called new while anything that could say otherwise is on its way. */
export function isNewHubUser({ historyReady, historyRows, progress, progressFailed }: WhatIsKnown) {
  if (!historyReady || historyRows > 0) return false;
  return progress ? !hasPracticeHistory(progress) : progressFailed;
}
