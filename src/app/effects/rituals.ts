import { useEffect } from "react";
import { ackAchievementEvent } from "../../api/account/profile";
import { ackVisitRitual } from "../../api/practice/visit-streak";
import { isMicBusy } from "../../core/bridge/mic-busy";
import type { ScreenKey } from "../../core/screen-key";
import { isRootTab } from "../../ui/resume/resume-place";
import { useHasModal } from "../../ui/sheet/modal-focus";
import { useLevelCeremonyHold } from "../../ui/state/levels/challenge";
import { ritualAcks, useRewardQueue } from "../../ui/state/practice/rewards";
import { useField, useFields } from "../root/fields";
import { type Root, tokenOf, useRoot } from "../root/root";
import { hasOpenSheet } from "../root/sheet-state";
import { ProgressRitualSheet } from "../screens/lazy-screens";

/** Shows what the person has earned, one celebration after the other, once nothing is under way. */
export function useRituals(): void {
  const root = useRoot();
  const accountId = useField(root.boot, "session")?.profile.id;
  const { rituals_v2: ritualsV2 } = useField(root.data, "flags");
  const [next, celebrate] = useRewardQueue(accountId, { ritualsV2 });
  const isPending = next !== null;
  const isShown = useField(root.sheets, "ritual") !== null;
  const isFree = useMayCelebrate();

  useEffect(() => {
    root.upkeep.celebrate = celebrate;
  }, [root, celebrate]);
  useEffect(() => {
    root.sheets.set({ isRitualPending: isPending });
    if (isPending) void ProgressRitualSheet.preload();
  }, [root, isPending]);
  useEffect(() => {
    // The one on the screen may have taken in another, or belong to somebody who has left.
    if (isShown) root.sheets.set({ ritual: next });
    else if (next && isFree) return whenCalm(() => root.sheets.set({ ritual: next }));
  }, [root, next, isShown, isFree]);
}

/** Longer than it takes a counted day, which has its own celebration, to show on the way back. */
const CALM_MS = 1400;

function whenCalm(act: () => void): () => void {
  const timer = setInterval(() => {
    if (!isMicBusy() && !document.hidden) act();
  }, CALM_MS);
  return () => clearInterval(timer);
}

interface Surroundings {
  screen: ScreenKey;
  /** By a sheet, a question, a countdown, another celebration, or by what is open inside a tab. */
  isCovered: boolean;
}

/** Never in the middle of something: a practice ends first, and its result is read in peace. */
export const mayCelebrate = ({ screen, isCovered }: Surroundings): boolean =>
  !isCovered && isRootTab(screen);

function useMayCelebrate(): boolean {
  const root = useRoot();
  const screen = useField(root.screen, "screen");
  const openInside: Partial<Record<ScreenKey, boolean>> = {
    home: useField(root.screen, "homeOverlay"),
    courses: useField(root.screen, "coursesOverlay"),
    knowledge: useField(root.screen, "knowledgeOverlay"),
  };
  const hasModal = useHasModal();
  const isVerdictDue = useLevelCeremonyHold();
  const isStageGone = useField(root.boot, "stage") === "gone" || root.nativeReady !== null;
  const isSheetOpen = hasOpenSheet(useFields(root.sheets));
  return mayCelebrate({
    screen,
    isCovered:
      openInside[screen] === true || hasModal || isVerdictDue || isSheetOpen || !isStageGone,
  });
}

/** The celebration on the screen was seen: it doesn't come back, and the server hears of it. */
export function dismissProgressRitual(root: Root): void {
  const { ritual } = root.sheets.get();
  if (!ritual) return;
  root.sheets.set({ ritual: null });
  root.upkeep.celebrate();

  const token = tokenOf(root);
  if (!token) return;
  const { eventIds, visitAchievementCodes } = ritualAcks(ritual);
  for (const id of eventIds) ackAchievementEvent(token, id).catch(() => {});
  for (const code of visitAchievementCodes) ackVisitRitual(token, code).catch(() => {});
}
