/*
 * Shows the whole week in a tall sheet: the promise of a comparison on day 7 if there is one, a
 * note if given, all the steps and what opens later. It holds no state; the parent owns open and
 * must clear it in onClose.
 */
import type { ReactNode } from "react";
import { Sheet } from "../../ui/sheet/Sheet";
import { FIRST_WEEK_LINE_COPY } from "./copy";
import { FirstWeekStepList } from "./FirstWeekStepList";
import { FirstWeekUnlocks, type Unlocks } from "./FirstWeekUnlocks";
import type { FirstWeekModel } from "./first-week";
import "./FirstWeekSheet.css";

interface FirstWeekSheetProps {
  open: boolean;
  week: FirstWeekModel;
  unlocks: Unlocks;
  /**
   * Any empty value, false included, leaves no blank paragraph behind.
   */
  note?: ReactNode;
  onClose: () => void;
}

export const FirstWeekSheet = ({ open, week, unlocks, note, onClose }: FirstWeekSheetProps) => (
  <Sheet open={open} title={FIRST_WEEK_LINE_COPY.sheetTitle} height="tall" onClose={onClose}>
    <div className="sv-week-sheet">
      {week.compareOnDay7 && <p>{FIRST_WEEK_LINE_COPY.sheetCompare}</p>}
      {note && <p>{note}</p>}
      <FirstWeekStepList week={week} bare />
      <FirstWeekUnlocks unlocks={unlocks} d2={week.d2} />
    </div>
  </Sheet>
);
