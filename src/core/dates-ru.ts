import { MOSCOW_AHEAD_MS } from "./app-day";

/* Dates as people write them, by the clock of their device where nothing else is said. */

/** Made with its first use: to learn a language's dates takes a phone longer than to draw a screen. */
export function dateFormatRu(options: Intl.DateTimeFormatOptions) {
  let made: Intl.DateTimeFormat | undefined;
  return (date: Date): string => {
    made ??= new Intl.DateTimeFormat("ru", options);
    return made.format(date);
  };
}

/** From Monday on. */
export const WEEKDAYS_RU = ["Пн", "Вт", "Ср", "Чт", "Пт", "Сб", "Вс"];

/** "9 марта" */
export const dayMonthRu = dateFormatRu({ day: "numeric", month: "long" });

/** "9 марта" by Moscow's calendar: a group of a course begins there, wherever the phone is. */
export const moscowDayMonthRu = dateFormatRu({
  day: "numeric",
  month: "long",
  timeZone: "Europe/Moscow",
});

/** The same with the year, when it is another one than that of `now`. */
export function formatMoscowDayMonth(date: Date, now: Date): string {
  const yearOf = (time: Date) => new Date(time.getTime() + MOSCOW_AHEAD_MS).getUTCFullYear();
  const isThisYear = yearOf(date) === yearOf(now);
  return isThisYear ? moscowDayMonthRu(date) : `${moscowDayMonthRu(date)} ${yearOf(date)}`;
}

/** "9 марта", and "9 марта 2025" in another year than that of `now`. */
export const formatDayMonth = (date: Date, now: Date): string =>
  date.getFullYear() === now.getFullYear()
    ? dayMonthRu(date)
    : `${dayMonthRu(date)} ${date.getFullYear()}`;

/** "09.03.2026" */
export const numericDateRu = dateFormatRu({});
export const moscowNumericDateRu = dateFormatRu({ timeZone: "Europe/Moscow" });

/** "Сегодня", "Вчера", and otherwise the date. */
export function formatRecentDay(date: Date, now: Date): string {
  if (date.toDateString() === now.toDateString()) return "Сегодня";
  const yesterday = new Date(now.getFullYear(), now.getMonth(), now.getDate() - 1);
  return date.toDateString() === yesterday.toDateString() ? "Вчера" : formatDayMonth(date, now);
}

const longDateRu = dateFormatRu({ day: "numeric", month: "long", year: "numeric" });

/** "9 марта 2026 г." */
export const formatLongDateRu = (time: string | number | Date) => longDateRu(new Date(time));

/** "09:05" */
export const clockTimeRu = dateFormatRu({ hour: "2-digit", minute: "2-digit" });

/** "09:00" */
export const formatHourLabel = (hour: number) => `${String(hour).padStart(2, "0")}:00`;

/** Null for a text that names no moment. */
export function dateOf(text: string | null | undefined): Date | null {
  const time = Date.parse(text ?? "");
  return time > 0 ? new Date(time) : null;
}
