/*
 * Loads the near events, picks the nearest and gathers it with its state and callbacks into one
 * `CalendarRow`. That row is drawn here inside a chapter, or handed to the caller's `row`
 * function, so both layouts work from the same data. Whether the month is open is the parent's
 * state: the block only asks for a change through `onMonthOpenChange`.
 */
import type { AnimationEvent, ReactNode } from "react";
import type { CalendarEvent } from "../../api/home/content";
import { serverNow } from "../../core/server-time";
import { classNames } from "../../ui/class-names";
import { Chapter } from "../../ui/kit/Chapter";
import { SkeletonBar } from "../../ui/skeleton/pieces";
import { useSkeletonHold } from "../../ui/skeleton/skeleton-hold";
import { HOME_COPY } from "../copy";
import { CalendarErrorRow } from "./CalendarErrorRow";
import type { CohortRange } from "./cohorts";
import { nearestEvent } from "./events";
import { MonthSheet } from "./MonthSheet";
import { NearestEventRow } from "./NearestEventRow";
import { useNearEvents } from "./use-near-events";
import "../../ui/kit/Row.css";

/** For a row that another layout draws. */
export interface CalendarRow {
  /**
   * To be checked before `nearest`: a null there means that there are no events only when this is
   * "ready".
   */
  state: "loading" | "ready" | "error";
  /**
   * Can already be set while `state` is still "loading", because the skeleton may be held after
   * the events have come.
   */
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

/** The nearest event, and the way to all others of the month. */
export function HomeCalendarBlock({
  accessToken,
  tabActive,
  refreshNonce,
  cohortRanges,
  monthOpen,
  onMonthOpenChange,
  onSelectEvent,
  row: drawRow,
  courseId,
}: HomeCalendarBlockProps) {
  const { near, retry } = useNearEvents(accessToken, tabActive, refreshNonce);
  // The skeleton may outlast the loading itself, so `state` below follows `showsSkeleton` first
  // and the real stage after it.
  const [showsSkeleton, onSkeletonShown, reveal] = useSkeletonHold(near.stage === "loading");
  // Without a `courseId` everything passes. With one, events of no course drop out too, as their
  // null equals no id. The same test serves events and cohort ranges.
  const isShown = (item: { courseId: string | null }) => !courseId || item.courseId === courseId;

  // The nearest event is judged by the server's time: on a phone a day ahead, this evening's event
  // would otherwise count as over.
  const row: CalendarRow = {
    state: showsSkeleton ? "loading" : near.stage,
    nearest:
      near.stage === "ready"
        ? nearestEvent(near.events.filter(isShown), new Date(serverNow()))
        : null,
    reveal,
    onSkeletonShown,
    onSelectEvent,
    onOpenMonth: () => onMonthOpenChange(true),
    onRetry: retry,
    monthSheet: (
      <MonthSheet
        open={monthOpen}
        onClose={() => onMonthOpenChange(false)}
        accessToken={accessToken}
        courseId={courseId}
        cohortRanges={cohortRanges.filter(isShown)}
        onSelectEvent={(event) => {
          // An event chosen in the month closes the sheet first and is then passed on; one chosen
          // in the row goes straight to `onSelectEvent`.
          onMonthOpenChange(false);
          onSelectEvent(event);
        }}
      />
    ),
  };
  // The caller's layout replaces the chapter as well, so it must render `monthSheet` itself, or
  // `onOpenMonth` would have nothing to show.
  if (drawRow) return drawRow(row);
  return (
    <Chapter
      title={HOME_COPY.calendarTitle}
      titleId="home-v2-calendar-title"
      action={{ label: HOME_COPY.calendarAll, onPress: row.onOpenMonth }}
    >
      <div className={classNames("sv-rows", reveal)}>
        <CalendarRowContent {...row} />
      </div>
      {row.monthSheet}
    </Chapter>
  );
}

function CalendarRowContent({
  state,
  nearest,
  onSkeletonShown,
  onRetry,
  onSelectEvent,
}: CalendarRow) {
  // Error and loading come before `nearest`, so the empty text appears only once the events are
  // ready and none is ahead.
  if (state === "error") return <CalendarErrorRow onRetry={onRetry} />;
  if (state === "loading") {
    return (
      <div className="sv-row" role="status" aria-busy="true" aria-label="Загружаем календарь">
        <span className="sv-skel sv-skel-col" onAnimationStart={onSkeletonShown}>
          <SkeletonBar width="64%" />
          <SkeletonBar width="40%" height={10} />
        </span>
      </div>
    );
  }
  if (nearest) return <NearestEventRow event={nearest} onSelect={onSelectEvent} />;
  return (
    <div className="sv-row">
      <span className="sv-row-text">
        <b>{HOME_COPY.calendarEmptyTitle}</b>
        <small>{HOME_COPY.calendarEmptyBody}</small>
      </span>
    </div>
  );
}
