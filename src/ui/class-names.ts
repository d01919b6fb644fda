/** `classNames("sv-day", isToday && "is-today")`: whatever is empty or false is left out. */
export const classNames = (...names: (string | false | 0 | null | undefined)[]): string =>
  names.filter(Boolean).join(" ");
