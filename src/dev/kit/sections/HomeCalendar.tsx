/*
 * Shows the home calendar three times, with an error row and the event sheet. The copies share
 * props and callbacks, so an event picked in one of them lands in the same state and goes to the
 * one sheet. WithAccount supplies the access token passed down to them.
 */
import { useState } from "react";
import type { CalendarEvent } from "../../../api/home/content";
import { DAY_MS } from "../../../core/app-day";
import { CalendarErrorRow } from "../../../home/calendar/CalendarErrorRow";
import { CalendarEventSheet } from "../../../home/calendar/CalendarEventSheet";
import { HomeCalendarBlock } from "../../../home/calendar/HomeCalendarBlock";
import type { KitSection } from "../kit-section";
import { WithAccount } from "../WithAccount";

const inDays = (days: number) => new Date(Date.now() + days * DAY_MS).toISOString();
/**
 * Dates are counted from module load, so today is inside the range: it began 9 days ago, ends in
 * 5, and lasts 14.
 */
const COHORT = {
  courseId: "d75226fa-4a1b-5077-9f92-12b0dfefb6e6",
  title: "Большое выступление",
  cohortNumber: 7,
  startsAt: inDays(-9),
  endsAt: inDays(5),
};

function Calendar({ accessToken }: { accessToken: string }) {
  const [monthOpen, setMonthOpen] = useState(false);
  const [event, setEvent] = useState<CalendarEvent | null>(null);
  // monthOpen stays false for the copies that don't set it; the first overrides it after the
  // spread and follows the state.
  const block = {
    accessToken,
    tabActive: true,
    refreshNonce: 0,
    cohortRanges: [COHORT],
    monthOpen: false,
    onMonthOpenChange: setMonthOpen,
    onSelectEvent: setEvent,
  };
  return (
    <>
      <HomeCalendarBlock {...block} monthOpen={monthOpen} />
      <HomeCalendarBlock {...block} courseId="none" />
      <HomeCalendarBlock {...block} tabActive={false} />
      <div className="sv-rows">
        <CalendarErrorRow onRetry={() => {}} />
      </div>
      <CalendarEventSheet accessToken={accessToken} event={event} onClose={() => setEvent(null)} />
    </>
  );
}

export default {
  group: "Поверх экрана",
  title: "Календарь",
  content: <WithAccount>{(accessToken) => <Calendar accessToken={accessToken} />}</WithAccount>,
} satisfies KitSection;
