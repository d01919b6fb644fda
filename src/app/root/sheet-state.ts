import type { ProgressRitual } from "../../ui/state/rewards";

/** What lies over the screens. */
export const INITIAL_SHEET_STATE = {
  supportSheet: { open: false, kind: "support" },
  /** The screen that a bug is reported from; null while the sheet is closed. */
  bugScreen: null as string | null,
  devices: false,
  linkAccount: false,
  /** One line about what was just done or refused. */
  actionToast: null as string | null,
  ritual: null as ProgressRitual | null,
  xpGain: null as { xpGained: number; totalXp: number } | null,
  guestSaved: null as "saved" | "signedIn" | null,
  dailyCap: false,
  reminderOptIn: false,
  pushAsk: false,
  dayScreen: false,
};

export type SheetState = typeof INITIAL_SHEET_STATE;
