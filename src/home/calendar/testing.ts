import type { CalendarEvent } from "../../api/home/content";

/** For tests: an open webinar on the evening of 9 March. */
export const eventWith = (change: Partial<CalendarEvent> = {}): CalendarEvent => ({
  id: "1",
  title: "Голос и паузы",
  startsAt: "2026-03-09T16:30:00.000Z",
  type: "webinar",
  description: null,
  endsAt: null,
  courseId: null,
  courseTitle: null,
  cohortNumber: null,
  meetUrl: null,
  meetLocked: false,
  registered: false,
  visibility: "all",
  ...change,
});
