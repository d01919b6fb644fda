import { useEffect } from "react";
import { gamificationCacheKey } from "../../api/keys";
import {
  getVisitStreak,
  optimisticVisitStreak,
  peekVisitStreak,
  recordVisit,
} from "../../api/practice/visit-streak";
import { invalidateCache } from "../../core/api/cache";
import { moscowDayKey } from "../../core/app-day";
import { tellNews } from "../../core/news";
import { onReturn } from "../../core/util/on-return";
import { shouldShowProgressRitual } from "../../ui/state/practice/rewards";
import { useField } from "../root/fields";
import { type Root, tokenOf, useRoot } from "../root/root";
import { useMemberToken } from "./use-member-token";

export function useVisits(): void {
  const root = useRoot();
  const isMember = useMemberToken() !== undefined;
  const isOnboarded = useField(root.person, "isOnboarded");
  useEffect(
    () => (isMember && isOnboarded ? watchVisits(root) : undefined),
    [root, isMember, isOnboarded],
  );
}

/** Opening the app counts as a visit, and so does coming back to it on another day. */
export function watchVisits(root: Root): () => void {
  let isOver = false;
  let isCounting = false;
  let isMissed = false;
  root.data.set({ visitStreak: peekVisitStreak(tokenOf(root) ?? "") ?? optimisticVisitStreak() });

  async function count({ isStart = false } = {}) {
    if (isCounting) return;
    isCounting = true;
    const token = tokenOf(root) ?? "";
    const noted = await recordVisit(token).catch(() => null);
    isCounting = false;
    isMissed = noted === null;
    const visitStreak = noted ?? (await getVisitStreak(token).catch(() => null));
    const isOutdated = !noted && !isMissed;
    if (isOver || isOutdated || !visitStreak) return;
    root.data.set({ visitStreak });
    if (noted?.isNewDay && !isStart) {
      // Awards that were asked for as soon as the day had changed don't count this visit yet.
      const wereAsked = invalidateCache(gamificationCacheKey(token));
      if (wereAsked) tellNews();
    }
    if (noted?.pendingRitual && shouldShowProgressRitual(noted.pendingRitual)) {
      root.upkeep.celebrate({
        headline: "Серия сохранена",
        ...noted.pendingRitual,
        visitAchievementCode: noted.pendingRitualAchievementCode ?? undefined,
      });
    }
  }

  void count({ isStart: true });
  const stop = onReturn(() => {
    const known = peekVisitStreak(tokenOf(root) ?? "");
    const isCounted = known && !known.isNewDay && known.streak > 0;
    // After a sleep the page still takes it for yesterday, until the next answer.
    const isDaySure = moscowDayKey() === moscowDayKey(new Date());
    if (!isCounted || !isDaySure) void count();
  });
  // A phone that wakes often has no line for some seconds, and this may be the day's only visit.
  const goOnline = () => {
    if (isMissed) void count();
  };
  window.addEventListener("online", goOnline);
  return () => {
    isOver = true;
    stop();
    window.removeEventListener("online", goOnline);
  };
}
