import { useEffect, useEffectEvent, useRef } from "react";
import { motionAllowed } from "../../core/device/motion";
import type { WeekReward } from "./week";

/** Celebrates the day that met the week's goal, once for each. Where nothing may move, it only counts. */
export function useWeekReward(
  reward: WeekReward | null,
  play: (barIndex: number) => Promise<void>,
): void {
  const celebrated = useRef<number>(undefined);
  const barIndex = reward?.barIndex;
  const celebrate = useEffectEvent((index: number) => {
    reward?.onPlayed();
    if (motionAllowed()) play(index).catch(() => {}); // cancelled halfway
  });
  useEffect(() => {
    if (barIndex === undefined || celebrated.current === barIndex) return;
    celebrated.current = barIndex;
    celebrate(barIndex);
  }, [barIndex]);
}
