/** A day of practice ends at five in the morning, when even late talkers are asleep. */
const DAY_BEGINS_MS = 5 * 60 * 60 * 1000;

const moscowDate = new Intl.DateTimeFormat("en-CA", {
  timeZone: "Europe/Moscow",
  year: "numeric",
  month: "2-digit",
  day: "2-digit",
});

/** The app day, "2026-03-09": the one that the server counts by, wherever the phone is. */
export const moscowDayKey = (date = new Date()) =>
  moscowDate.format(date.getTime() - DAY_BEGINS_MS);

/** The same for the device's own time zone. */
export function localDayKey(date = new Date()): string {
  const day = new Date(date.getTime() - DAY_BEGINS_MS);
  const twoDigits = (part: number) => String(part).padStart(2, "0");
  return `${day.getFullYear()}-${twoDigits(day.getMonth() + 1)}-${twoDigits(day.getDate())}`;
}
