/*
 * Shows the streak in a sheet: the present count, a countdown when it is at risk, the week, the
 * longest run and the rules. It keeps no state, since the caller owns `open` and closes through
 * `onClose`. Parts without data are left out one by one, while the count and the rules stay.
 */
import type { PracticeProgress } from "../api/schemas/progress";
import { STREAK_FREE_MISS_TEXT, STREAK_RULES_TEXT } from "../practice/streak-copy";
import { StreakFlame } from "../ui/brand/StreakFlame";
import { Sheet } from "../ui/sheet/Sheet";
import { StreakCountdown } from "./streak/StreakCountdown";
import { TodayWeekRow } from "./today/TodayWeekRow";
import type { TodayWeek, WeekMinutes } from "./today/week";
import { HOME_V3_COPY } from "./v3/copy";
import "./HomeStreakSheet.css";

interface HomeStreakSheetProps {
  /**
   * Also tells the countdown whether to be live, so it isn't while the sheet is closed.
   */
  open: boolean;
  /** Without it there is nothing to open. */
  progress: PracticeProgress | null;
  week: TodayWeek | null;
  /**
   * Goes to the week row alone, so it has no effect while `week` is null.
   */
  minutes: WeekMinutes | null;
  /** The streak ends tonight, unless somebody practises. */
  atRisk: boolean;
  /** In the first week: which day it is. */
  dayLine?: string | null;
  onClose: () => void;
}

/** How the streak stands, this week, and by what rules. */
export function HomeStreakSheet({
  open,
  progress,
  week,
  minutes,
  atRisk,
  dayLine = null,
  onClose,
}: HomeStreakSheetProps) {
  // Must come before the next line, which would throw on null.
  if (!progress) return null;
  // With a current streak of 0, a longest of 5 and no free miss left, the flame is off, the
  // longest run is shown and the line on the free miss is not.
  const { current, longest, freeMissRemaining } = progress.streak;
  return (
    <Sheet open={open} title={HOME_V3_COPY.streakSheetTitle} onClose={onClose}>
      <div className="sv-streak-sheet">
        <p className="sv-streak-sheet__now">
          <StreakFlame size="lg" off={current === 0} />
          <b>{HOME_V3_COPY.streakNow(current)}</b>
        </p>
        {atRisk && (
          <p>
            {HOME_V3_COPY.streakTonight} <StreakCountdown live={open} />.
          </p>
        )}
        {dayLine && <p>{dayLine}</p>}
        {week && <TodayWeekRow week={week} reward={null} minutes={minutes} />}
        {longest > 0 && <p>{HOME_V3_COPY.streakLongest(longest)}</p>}
        {freeMissRemaining > 0 && <p>{STREAK_FREE_MISS_TEXT}</p>}
        <p className="sv-streak-sheet__rule">{STREAK_RULES_TEXT}</p>
      </div>
    </Sheet>
  );
}
