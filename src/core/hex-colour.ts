/** "#abc" and "#AABBCC" as "#aabbcc"; undefined for what is no colour. */
export function sixDigitColour(value: unknown): string | undefined {
  if (typeof value !== "string") return undefined;
  const [, digits] = /^#([\da-f]{3}|[\da-f]{6})$/.exec(value.trim().toLowerCase()) ?? [];
  if (!digits) return undefined;
  return `#${digits.length === 3 ? digits.replace(/./g, "$&$&") : digits}`;
}
