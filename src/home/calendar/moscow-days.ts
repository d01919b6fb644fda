import { MOSCOW_AHEAD_MS } from "../../core/app-day";

/* Courses are taught by Moscow's calendar, wherever the phone is. */

/** "2026-03-04" */
const dateThere = (time: Date): string =>
  new Date(time.getTime() + MOSCOW_AHEAD_MS).toISOString().slice(0, 10);

/** 20260304 for 4 March 2026: these numbers compare like dates. `month` counts from 0, as in `Date`. */
export const dayNumber = (year: number, month: number, day: number): number =>
  year * 10_000 + (month + 1) * 100 + day;

export const moscowDayNumber = (time: Date): number => Number(dateThere(time).replaceAll("-", ""));

/** The midnight with which this day began there. */
export const moscowMidnight = (time: Date): Date =>
  new Date(Date.parse(dateThere(time)) - MOSCOW_AHEAD_MS);
