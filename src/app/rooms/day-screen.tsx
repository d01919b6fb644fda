import type { PracticeProgress } from "../../api/schemas/progress";
import type { ScreenKey } from "../../core/screen-key";
import { Button } from "../../ui/kit/Button";
import { Sheet } from "../../ui/sheet/Sheet";

/* The day that counted, until home brings its celebration. */

export interface DayCountedMoment {
  /** The app day. */
  dayKey: string;
  /** The streak, before and now. */
  from: number;
  to: number;
  week: { label: string; practiced: boolean; today: boolean }[];
  goalDays: number;
  practicedDays: number;
  goalMet: boolean;
  weeksGoalStreak: number;
  nextDay: "today" | "tomorrow";
}

export interface DayScreenProps {
  model: DayCountedMoment;
  token: string;
  momentFrom: { firstWeek: PracticeProgress["firstWeek"]; todayKey: string } | null;
  onHome: () => void;
  onMore: () => void;
}
export const DayScreen = ({ model, onHome, onMore }: DayScreenProps) => (
  <Sheet open title={`День ${model.to} засчитан`} onClose={onHome}>
    <Button full onClick={onMore}>
      Ещё практика
    </Button>
  </Sheet>
);

export interface DayScreenFlow {
  /** With every screen that comes. */
  screen(key: ScreenKey): void;
  /** A training result has been shown. */
  result(): void;
}

export interface DayScreenDeps {
  now: () => Date;
  recall: () => PracticeProgress | undefined;
  fetchFresh: () => Promise<PracticeProgress>;
  settledDay: () => string | null;
  settle: (dayKey: string) => void;
  open: (model: DayCountedMoment, after: PracticeProgress) => void;
  onVisit: () => void;
}

/** No day is celebrated yet. */
export const createDayScreenFlow = (_: DayScreenDeps): DayScreenFlow => ({
  screen() {},
  result() {},
});
