/*
 * Reports the first analysis as progress and holds the award that comes back. ask covers the usual
 * path, right after an analysis; the watcher on guest covers progress parked until the sign-in.
 * Both go through report, and isSettled tells the screens when to stop waiting.
 */
import { useEffect, useState } from "react";
import { reportCoachProgress } from "../../../api/account/profile";
import type { CoachAnalysis } from "../../../api/schemas/coach-analysis";
import { isFirstRunPolish } from "../../../ui/switches/switches";
import {
  type FirstReward,
  firstProgressOf,
  reportFirstRunProgress,
} from "../../shared/first-progress";
import { type FirstProgress, takeGuestProgress } from "../../shared/guest-progress";
import { useOnChange } from "./use-on-change";
import type { Run } from "./use-run";

/** The result is kept waiting no longer for the question whether there is an award. */
const REWARD_WAIT_MS = 3000;

export type RunReward = ReturnType<typeof useFirstReward>;

/** The award that the phrase unlocks: now, or for a guest after the sign-in. */
export function useFirstReward({ accessToken, accountId, look, v11, replay, guest }: Run) {
  const [reward, setReward] = useState<FirstReward | null>(null);
  const [isFromGuest, setFromGuest] = useState(false);
  const [isAsking, setAsking] = useState(false);

  const report = (progress: FirstProgress) =>
    reportFirstRunProgress({
      progress,
      accountId,
      waitsForSignIn: guest,
      now: Date.now(),
      report: (sent) => reportCoachProgress(accessToken, sent),
    });

  async function ask(analysis: CoachAnalysis) {
    // A guest's progress is still reported when the polish switch is on, with waitsForSignIn set.
    // The plain look and replays never touch isAsking, so they count as settled.
    if (look === "v9" || replay || (guest && !isFirstRunPolish())) return;
    setAsking(true);
    const award = await report(firstProgressOf(analysis));
    if (award) setReward(award);
    setAsking(false);
  }

  // Running out of time only ends the waiting: the report goes on, and an award that comes later
  // is still stored.
  useEffect(() => {
    if (!isAsking) return undefined;
    const timer = setTimeout(() => setAsking(false), REWARD_WAIT_MS);
    return () => clearTimeout(timer);
  }, [isAsking]);

  // The first value counts too, so a run that opens with guest false looks for parked progress
  // straight away.
  useOnChange(guest, async () => {
    const isDue = v11 && !replay && !guest && isFirstRunPolish();
    const parked = isDue && takeGuestProgress(accountId, Date.now());
    const award = parked && (await report(parked));
    if (!award) return;
    setFromGuest(true);
    setReward(award);
  });

  return { reward, isFromGuest, isSettled: !isAsking, ask };
}
