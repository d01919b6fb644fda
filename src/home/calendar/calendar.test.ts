/*
 * Checks the calendar's plain functions without a screen: course days, the nearest event, the
 * range asked of the server, texts, the month grid and the entry for the phone's calendar. Many
 * cases sit on an edge, such as Moscow's midnight, a missing end or an unreadable date.
 */
import { expect, test } from "vitest";
import { cohortLegendText, cohortSpan } from "./cohorts";
import {
  eventCourseLabel,
  eventTitleLine,
  nearEventsRange,
  nearestEvent,
  nearestEventMeta,
} from "./events";
import { monthGrid } from "./month";
import { nativeCalendarEvent } from "./phone-calendar";
import { eventWith as event } from "./testing";

const cohort = {
  courseId: "voice",
  title: "Голос лидера",
  cohortNumber: 3,
  startsAt: "2026-03-03T21:30:00Z",
  endsAt: "2026-04-28T18:00:00Z",
};

test("a cohort is taught on Moscow's days", () => {
  // 21:30 UTC on 3 March is already 00:30 on the 4th in Moscow, three hours ahead. An end before
  // the start, or a start that is no date, gives no span.
  expect(cohortSpan(cohort)).toMatchObject({ start: 20260304, end: 20260428 });
  expect(cohortLegendText(cohort)).toBe("Голос лидера · Поток №3 · 4 марта – 28 апреля");
  expect(cohortSpan({ ...cohort, endsAt: "2026-03-01T00:00:00Z" })).toBeNull();
  expect(cohortSpan({ ...cohort, startsAt: "скоро" })).toBeNull();
});

test("the nearest event is the first that isn't over", () => {
  const now = new Date("2026-03-09T12:00:00Z");
  const ended = event({ id: "ended", startsAt: "2026-03-09T11:00:00Z" });
  // Shares its start with `ended` and differs by an end one hour after `now`.
  const running = event({ ...ended, id: "running", endsAt: "2026-03-09T13:00:00Z" });
  const later = event({ id: "later", startsAt: "2026-03-09T12:30:00Z" });
  // The list is out of order on purpose, and `toBe` demands the very object that was passed in.
  expect(nearestEvent([later, ended, running], now)).toBe(running);
  expect(nearestEvent([ended, later], now)).toBe(later);
  expect(nearestEvent([ended, event({ startsAt: "скоро" })], now)).toBeNull();
});

test("the near days begin with Moscow's midnight", () => {
  // In Moscow it is 00:30 on 4 March, so the day began at 21:00 UTC on the 3rd; sixty days later
  // is 2 May.
  expect(nearEventsRange(new Date("2026-03-03T21:30:00Z"))).toEqual({
    from: "2026-03-03T21:00:00.000Z",
    to: "2026-05-02T21:00:00.000Z",
  });
});

test.each([
  ["webinar", "Голос и паузы", "Вебинар «Голос и паузы»"],
  ["webinar", " вебинар о паузах", "вебинар о паузах"],
  ["zoom", "Разбор «Тоста»", "Zoom Разбор «Тоста»"],
  ["new_type", "Встреча", "Встреча"],
])("a %s called %j reads %j", (type, title, line) => {
  // A name that already starts with the label, in either case, isn't given it again; one with
  // quotes of its own gets no second pair; an unknown type adds nothing.
  expect(eventTitleLine({ type, title })).toBe(line);
});

test("says whose event it is, and when", () => {
  expect(eventCourseLabel(event({ courseId: "1", cohortNumber: 3 }))).toBe("Курс · Поток №3");
  // 2.5 is no whole number, so the cohort is left out.
  expect(eventCourseLabel(event({ courseId: "1", courseTitle: "Тост", cohortNumber: 2.5 }))).toBe(
    "Тост",
  );
  expect(eventCourseLabel(event({ courseTitle: "Тост" }))).toBeNull();
  // Local parts, since the text shows the device's clock.
  const startsAt = new Date(2026, 2, 9, 9, 5).toISOString();
  expect(nearestEventMeta({ startsAt, registered: true })).toBe("Ближайшее · 09:05 · вы записаны");
});

test("a month begins on Monday and fills whole weeks", () => {
  // Month 1 is February. In 2026 it starts on a Sunday: six blanks and 28 days make 34, filled up
  // to 35. In 2027 it starts on a Monday and needs no blanks.
  const sundayFirst = monthGrid(2026, 1);
  expect(sundayFirst.slice(0, 7)).toEqual([null, null, null, null, null, null, 1]);
  expect(sundayFirst).toHaveLength(35);
  expect(monthGrid(2027, 1)).toEqual(Array.from({ length: 28 }, (_, index) => index + 1));
});

test("the phone's calendar gets an hour, the notes and the link", () => {
  const entry = { ...event({ title: " Голос\n и  паузы " }), courseTitle: null };
  const hour = {
    title: "Голос и паузы",
    startsAt: "2026-03-09T16:30:00.000Z",
    endsAt: "2026-03-09T17:30:00.000Z",
  };
  expect(nativeCalendarEvent(entry)).toEqual(hour);
  // An end before the start is replaced by an hour, just like a missing one.
  expect(nativeCalendarEvent({ ...entry, endsAt: "2026-03-09T16:00:00Z" })).toEqual(hour);
  expect(
    nativeCalendarEvent({
      ...entry,
      description: " О паузах ",
      courseTitle: "Тост",
      meetUrl: "https://zoom.example/1",
    }),
  ).toEqual({
    ...hour,
    notes: "Тост\n\nО паузах\n\nhttps://zoom.example/1",
    location: "https://zoom.example/1",
  });
  expect(nativeCalendarEvent({ ...entry, title: "  " })).toBeNull();
  expect(nativeCalendarEvent({ ...entry, startsAt: "скоро" })).toBeNull();
});
