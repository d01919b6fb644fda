/* Courses are taught by Moscow's calendar, wherever the phone is. */

const TIME_ZONE = "Europe/Moscow";
const date = new Intl.DateTimeFormat("en-CA", {
  timeZone: TIME_ZONE,
  year: "numeric",
  month: "2-digit",
  day: "2-digit",
});
const dayAndMonth = new Intl.DateTimeFormat("ru", {
  timeZone: TIME_ZONE,
  day: "numeric",
  month: "long",
});

/** 20260304 for 4 March 2026: these numbers compare like dates. `month` counts from 0, as in `Date`. */
export const dayNumber = (year: number, month: number, day: number): number =>
  year * 10_000 + (month + 1) * 100 + day;

export const moscowDayNumber = (time: Date): number =>
  Number(date.format(time).replaceAll("-", ""));

/** The midnight with which this day began there. */
export const moscowMidnight = (time: Date): Date => new Date(`${date.format(time)}T00:00:00+03:00`);

/** "4 марта" */
export const moscowDayMonthRu = (time: Date): string => dayAndMonth.format(time);
