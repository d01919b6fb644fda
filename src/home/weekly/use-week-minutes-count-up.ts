/*
 * Gives the minutes figure to show while the weekly story counts up, remembering in storage the
 * value reached last.
 */
import { useLayoutEffect, useState } from "react";
import { readStoredText, writeStoredText } from "../../core/storage";
import { countUp, shouldCountUp } from "../../ui/kit/count-up";

const SEEN_KEY = "sanvel.home.weekMinutesSeen.v1";

/** The minutes run up from those that this device showed last, once. */
export function useWeekMinutesCountUp(value: number, active: boolean): number {
  const [shown, setShown] = useState(value);

  // A layout effect runs before the browser paints, so the final value set at first does not flash
  // before the run starts.
  useLayoutEffect(() => {
    if (!active) return;
    const seen = readStoredText(SEEN_KEY);
    // Stored before the run begins, so closing the story halfway does not make it run again.
    writeStoredText(SEEN_KEY, String(value));
    const before = seen ? Number(seen) : undefined;
    if (!shouldCountUp(before, value)) {
      setShown(value);
      return;
    }
    setShown(before);
    // The returned value serves as the effect's cleanup when the value changes, the slide is left
    // or the dialog unmounts.
    return countUp({ from: before, to: value, onUpdate: setShown });
  }, [value, active]);

  return shown;
}
