import type { AnimationEvent, ReactNode } from "react";
import type { CalendarEvent } from "../../api/secondary/content";
import type { CohortRange } from "./cohorts";

/** For a row that another layout draws. */
export interface CalendarRow {
  state: "loading" | "ready" | "error";
  nearest: CalendarEvent | null;
  /** The class with which the row takes over from its skeleton. */
  reveal: string;
  /** For the skeleton's `onAnimationStart`. */
  onSkeletonShown: (event: AnimationEvent) => void;
  onSelectEvent: (event: CalendarEvent) => void;
  onOpenMonth: () => void;
  onRetry: () => void;
  /** The row has to place it. */
  monthSheet: ReactNode;
}

export interface HomeCalendarBlockProps {
  accessToken: string;
  tabActive: boolean;
  refreshNonce: number;
  cohortRanges: CohortRange[];
  monthOpen: boolean;
  onMonthOpenChange: (open: boolean) => void;
  onSelectEvent: (event: CalendarEvent) => void;
  row?: (row: CalendarRow) => ReactNode;
  /** Leaves only what belongs to this course. */
  courseId?: string;
}

export function HomeCalendarBlock(_props: HomeCalendarBlockProps) {
  return null;
}
