import { serverNow } from "./server-time";

export const HOUR_MS = 60 * 60 * 1000;
export const DAY_MS = 24 * HOUR_MS;
/** A day of practice ends at five in the morning, when even late talkers are asleep. */
export const DAY_BEGINS_HOUR = 5;
const DAY_BEGINS_MS = DAY_BEGINS_HOUR * HOUR_MS;
/** All year round. A date format that knows the zone would cost a slow phone 150 ms of its start. */
export const MOSCOW_AHEAD_HOURS = 3;
export const MOSCOW_AHEAD_MS = MOSCOW_AHEAD_HOURS * HOUR_MS;

/** The app day, "2026-03-09": the one that the server counts by, wherever the phone is. */
export const moscowDayKey = (date = new Date(serverNow())) =>
  new Date(date.getTime() + MOSCOW_AHEAD_MS - DAY_BEGINS_MS).toISOString().slice(0, 10);

/** The same for the device's own time zone. */
export function localDayKey(date = new Date(serverNow())): string {
  const day = new Date(date.getTime() - DAY_BEGINS_MS);
  const twoDigits = (part: number) => String(part).padStart(2, "0");
  return `${day.getFullYear()}-${twoDigits(day.getMonth() + 1)}-${twoDigits(day.getDate())}`;
}

/** Until that hour comes next: when it has just struck, a whole day. */
export function msUntilMoscowHour(instant: Date, hour: number): number {
  const next = new Date(instant);
  next.setUTCHours((hour - MOSCOW_AHEAD_HOURS + 24) % 24, 0, 0, 0);
  if (next <= instant) next.setUTCDate(next.getUTCDate() + 1);
  return next.getTime() - instant.getTime();
}

export const msUntilDayBoundary = (instant: Date) => msUntilMoscowHour(instant, DAY_BEGINS_HOUR);
