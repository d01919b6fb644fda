import { reportCoachProgress } from "../../api/account/profile";
import { shouldShowProgressRitual } from "../../ui/state/practice/rewards";
import { type Root, tokenOf } from "../root/root";

export type CoachTake = Parameters<typeof reportCoachProgress>[1];

/** A take was analysed. Points alone are not worth a celebration; a rank or an award is. */
export async function noteCoachProgress(root: Root, take: CoachTake): Promise<void> {
  const token = tokenOf(root);
  if (!token) return;
  const outcome = await reportCoachProgress(token, take);
  if (root.page.isGone || !outcome || !shouldShowProgressRitual(outcome)) return;
  const hasAward = outcome.achievementsUnlocked.length > 0;
  root.upkeep.celebrate({ ...outcome, ...(hasAward && { headline: "Новое достижение" }) });
  root.sheets.set({ xpGain: null });
}
