import type { CoachAnalysis } from "../../api/schemas/coach-analysis";
import { SELF_INTRO_SCENARIO_ID } from "../../api/trainers/trainer-constants";
import { countAnalysisFillers } from "../../voice/feedback/achievement-links";
import { type FirstProgress, parkGuestProgress, takeGuestProgress } from "./guest-progress";

/** The award that the first phrase has unlocked. */
export interface FirstReward {
  code: string;
  title: string;
}

const MAX_FILLERS = 24;

export const firstProgressOf = (analysis: CoachAnalysis): FirstProgress => ({
  scenarioId: SELF_INTRO_SCENARIO_ID,
  fillerCount: Math.min(MAX_FILLERS, countAnalysisFillers(analysis)),
});

/** Reports the first take, and gives the award that it has unlocked. */
export async function reportFirstRunProgress(plan: {
  progress: FirstProgress;
  accountId: string;
  /** A guest's report may be refused; it is made again after the sign-in. */
  waitsForSignIn: boolean;
  now: number;
  report: (progress: FirstProgress) => Promise<{ achievementsUnlocked: FirstReward[] } | undefined>;
}): Promise<FirstReward | null> {
  const { progress, accountId, waitsForSignIn, now, report } = plan;
  if (waitsForSignIn) parkGuestProgress({ ...progress, accountId, at: now });
  const answer = await report(progress);
  if (waitsForSignIn && answer) takeGuestProgress(accountId, now);
  const award = answer?.achievementsUnlocked[0];
  return award ? { code: award.code, title: award.title } : null;
}
