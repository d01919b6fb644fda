/*
 * Shows the month in a sheet and loads its events whenever another month is chosen. `LoadedMonth`
 * owns the month and passes the answer's events down to `MonthCalendar`, which reports paging back
 * through `setMonth`.
 */
import { useState } from "react";
import type { CalendarEvent } from "../../api/home/content";
import { listCalendarEvents } from "../../api/late";
import { useNews } from "../../core/news";
import { useAnswer } from "../../core/session/use-answer";
import { Sheet } from "../../ui/sheet/Sheet";
import { HOME_COPY } from "../copy";
import { CalendarErrorRow } from "./CalendarErrorRow";
import type { CohortRange } from "./cohorts";
import { MonthCalendar } from "./MonthCalendar";
import { firstOfMonth, monthRange } from "./month";

interface MonthSheetProps extends LoadedMonthProps {
  open: boolean;
  onClose: () => void;
}

export const MonthSheet = ({ open, onClose, ...month }: MonthSheetProps) => (
  <Sheet open={open} title={HOME_COPY.monthSheetTitle} height="tall" onClose={onClose}>
    <LoadedMonth {...month} />
  </Sheet>
);

interface LoadedMonthProps {
  accessToken: string;
  cohortRanges: CohortRange[];
  courseId?: string;
  onSelectEvent: (event: CalendarEvent) => void;
}

/**
 * `courseId` is taken out here because the calendar doesn't know it: the events are filtered
 * before they reach it, while the cohort ranges come in already filtered.
 */
function LoadedMonth({ accessToken, courseId, ...calendar }: LoadedMonthProps) {
  const [month, setMonth] = useState(() => firstOfMonth(new Date()));
  // The month's ISO text sets one question apart from the next, so a late answer for the month
  // before doesn't fill the one now shown.
  const [answer, askAgain] = useAnswer(
    accessToken,
    month.toISOString(),
    () => listCalendarEvents(accessToken, monthRange(month)),
    useNews(),
  );
  const hasFailed = answer.stage === "failed";
  // Empty while loading as well, which is why `pending` goes along: it keeps the calendar from
  // announcing an empty month too early.
  const events = answer.stage === "ready" ? answer.data : [];
  return (
    <>
      {hasFailed && <CalendarErrorRow onRetry={askAgain} />}
      {/* Stays underneath, so that the month and the day are still chosen after the retry. */}
      <div hidden={hasFailed} aria-busy={answer.stage === "loading"}>
        <MonthCalendar
          {...calendar}
          month={month}
          events={events.filter((event) => !courseId || event.courseId === courseId)}
          pending={answer.stage === "loading"}
          onMonthChange={setMonth}
        />
      </div>
    </>
  );
}
