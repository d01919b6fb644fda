/*
 * Binds the openers of past results to a root and a tab. PracticeTab and ProfileTab spread the
 * returned object into their screens, so its keys have to match the prop names there.
 */
import { coachResultKey } from "../../api/coach/coach-screens";
import type { TabKey } from "../../core/screen-key";
import { openCoachResult, openImpromptuResult } from "../navigation/navigation";
import type { CoachTrainer } from "../root/opening-state";
import type { Root } from "../root/root";

/** Past results open from a tab, and lead back to it. */
export const resultOpeners = (root: Root, from: TabKey) => ({
  onOpenImpromptuResult: (sessionId: string, title: string | null) =>
    void openImpromptuResult(root, sessionId, from, title),
  onOpenCoachResult: (sessionId: string, trainer: CoachTrainer) =>
    void openCoachResult(root, coachResultKey({ sessionId, trainer }), from),
});
