/** At most `max` characters, the ellipsis included. */
export const truncateWithEllipsis = (text: string, max: number): string =>
  text.length > max ? `${text.slice(0, max - 1).trimEnd()}…` : text;

/** Of a text in one line, whatever breaks and blanks it has. */
export const shortenTitle = (text: string, max = 72): string =>
  truncateWithEllipsis(text.trim().replace(/\s+/g, " "), max);
