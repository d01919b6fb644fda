import type { DailyPracticeState } from "../../api/practice/daily-practice";
import { INITIAL_DAILY_PRACTICE } from "../../api/practice/initial-daily-practice";
import type { TodayPractice } from "../../api/practice/practice";
import type { VisitStreak } from "../../api/practice/visit-streak";
import { type FeatureFlags, SAFE_FEATURE_DEFAULTS } from "../../api/start/flags";
import type { UsageCounters } from "../../api/trainers/usage";

/** What the server told, and what keeps it fresh. */
export const INITIAL_DATA_STATE = {
  flags: SAFE_FEATURE_DEFAULTS as FeatureFlags["flags"],
  config: {} as FeatureFlags["config"],
  /** The stored copy's flags that a start began with: while `flags` are these, they are not fresh. */
  copyFlags: null as FeatureFlags["flags"] | null,
  /** Null: not known yet, and the trainers that count wait for them. */
  quotas: null as UsageCounters | null,
  todayPractice: null as TodayPractice | null,
  dailyPractice: INITIAL_DAILY_PRACTICE as DailyPracticeState,
  isPracticeLocked: false,
  isPracticeAdvancing: false,
  isNextPracticeLoading: false,
  visitStreak: null as VisitStreak | null,

  /** Raised to make every mounted tab load again. */
  refreshNonce: 0,
  /** Raised to load the code of a tab again after a failure. */
  knowledgeRetry: 0,
  coursesRetry: 0,
};

export type DataState = typeof INITIAL_DATA_STATE;
