/** For a text that will stand in « »: its own quotes become „ “. */
export const withInnerQuotes = (text: string) => text.replaceAll("«", "„").replaceAll("»", "“");

/** Somebody's words in « ». A quote inside that was cut off at either end is completed. */
export function inQuotes(text: string): string {
  const inner = withInnerQuotes(text);
  const opening = /^[^„]*“/.test(inner) && !inner.includes("”") ? "„" : "";
  const closing = /„[^“]*$/.test(inner) ? "“" : "";
  return `«${opening}${inner}${closing}»`;
}
