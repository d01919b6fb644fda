import type { PracticeProgress } from "../../api/schemas/progress";
import type { DayCountedMoment } from "../../home/day-counted";
import type { SupportKind } from "../../support/tickets/SupportSheet";
import type { ProgressRitual } from "../../ui/state/practice/rewards";

/** A day that a practice has just made count, and the progress that proves it. */
export interface CountedDay {
  model: DayCountedMoment;
  after: PracticeProgress;
}

/** What lies over the screens. */
export const INITIAL_SHEET_STATE = {
  supportSheet: { open: false, kind: "support" as SupportKind },
  /** The screen that a bug is reported from; null while the sheet is closed. */
  bugScreen: null as string | null,
  devices: false,
  /** One line about what was just done or refused. */
  actionToast: null as string | null,
  ritual: null as ProgressRitual | null,
  /** One is on the screen, or waits for a better moment. */
  isRitualPending: false,
  xpGain: null as { xpGained: number; totalXp: number } | null,
  guestSaved: null as "saved" | "signedIn" | null,
  dailyCap: false,
  reminderOptIn: false,
  pushAsk: false,
  countedDay: null as CountedDay | null,
  isSurveyOpen: false,
  /** Whether people may rate the app of their own accord, or have just asked to. */
  rateApp: null as "possible" | "requested" | null,
};

export type SheetState = typeof INITIAL_SHEET_STATE;

/** Also one whose code is still on its way. */
export const hasOpenSheet = (sheets: SheetState): boolean =>
  sheets.supportSheet.open ||
  sheets.bugScreen !== null ||
  sheets.countedDay !== null ||
  sheets.dailyCap ||
  sheets.reminderOptIn ||
  sheets.pushAsk ||
  sheets.devices;
