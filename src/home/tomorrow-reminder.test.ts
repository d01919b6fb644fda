/*
 * Checks how a reminder set for an hour in Moscow is read from the server, converted for a device
 * in another zone and put into words. The zone cases use a fixed instant, so the results don't
 * depend on the day of the run.
 */
import { expect, test } from "vitest";
import {
  parseTomorrowReminder,
  tomorrowHourOnDevice,
  tomorrowReminderLine,
} from "./tomorrow-reminder";

const reminder = (localHour: number) => ({
  localHour,
  timezone: "Europe/Moscow",
  hours: { min: 8, max: 20 },
  day2: "Самопрезентация",
});
/**
 * The 30 seconds matter: a zone offset must still come out in whole minutes.
 */
const NOW = Date.parse("2026-03-10T12:00:30Z");

test.each([
  [19, "Europe/Moscow", 19],
  [19, "Asia/Yekaterinburg", 21],
  [23, "Asia/Yekaterinburg", 1],
  [1, "Europe/London", 22],
  [19, "Asia/Kolkata", null],
  [19, "Mars/Olympus", null],
  [19, null, 19],
])("%i o'clock in Moscow, seen from %s", (hour, zone, expected) => {
  // 23 in Moscow is 1 in Yekaterinburg, two hours ahead. Kolkata is two and a half hours ahead,
  // which gives null.
  expect(tomorrowHourOnDevice(reminder(hour), zone, NOW)).toBe(expected);
});

test("a reminder is read with what the server leaves out", () => {
  // Hour 22 lies past the default maximum of 20 and is still accepted.
  expect(parseTomorrowReminder({ reminder: { localHour: 22, day2: "  " } })).toEqual({
    localHour: 22,
    timezone: "Europe/Moscow",
    hours: { min: 8, max: 20 },
    day2: null,
  });
  // A string, an hour past 23 and a reversed range.
  const refused = [
    { localHour: "19" },
    { localHour: 24 },
    { localHour: 9, hours: { min: 21, max: 8 } },
  ];
  for (const sent of refused) expect(parseTomorrowReminder({ reminder: sent })).toBeNull();
  expect(parseTomorrowReminder(null)).toBeNull();
});

test("the line says when, by what way, and what opens", () => {
  const lines = [
    tomorrowReminderLine(reminder(19), "telegram"),
    tomorrowReminderLine({ ...reminder(19), day2: null }, "push", 9),
    tomorrowReminderLine(reminder(19), "telegram", 19, true),
  ];
  expect(lines).toEqual([
    "Завтра в 19:00 напишу в боте: день\u00a02\u00a0— «Самопрезентация»",
    "Завтра в 09:00 придёт уведомление про второй день",
    "Завтра в 19:00 напомню в боте: откроется «Самопрезентация»",
  ]);
});
