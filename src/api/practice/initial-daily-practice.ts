import type { DailyPracticeState } from "./daily-practice";

/** By itself, since the app begins with it long before anybody practises. */
export const INITIAL_DAILY_PRACTICE: DailyPracticeState = {
  index: 0,
  drafts: {},
  submittedSteps: {},
  submitting: false,
  completing: false,
  completePending: false,
  completed: false,
};
