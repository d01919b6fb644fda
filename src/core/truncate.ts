/** At most `max` characters, the ellipsis included. */
export const truncateWithEllipsis = (text: string, max: number): string =>
  text.length > max ? `${text.slice(0, max - 1).trimEnd()}…` : text;

/** Puts a text into one line, whatever breaks and blanks it has, and cuts it there. */
export const shortenTitle = (text: string, max = 72): string =>
  truncateWithEllipsis(text.trim().replace(/\s+/g, " "), max);
