/* Dates as people write them, by the clock of their device. */

const dayAndMonth = new Intl.DateTimeFormat("ru", { day: "numeric", month: "long" });
const hoursAndMinutes = new Intl.DateTimeFormat("ru", { hour: "2-digit", minute: "2-digit" });

/** "9 марта" */
export const dayMonthRu = (date: Date) => dayAndMonth.format(date);

/** "09:05" */
export const clockTimeRu = (date: Date) => hoursAndMinutes.format(date);

/** "09:00" */
export const formatHourLabel = (hour: number) => `${String(hour).padStart(2, "0")}:00`;

/** Null for a text that names no moment. */
export function dateOf(text: string | null | undefined): Date | null {
  const time = Date.parse(text ?? "");
  return time > 0 ? new Date(time) : null;
}
