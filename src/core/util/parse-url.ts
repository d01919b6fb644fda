/** A whole address, or null. `URL.canParse` is missing on phones that are still in use. */
export function parseUrl(text: string): URL | null {
  try {
    return new URL(text);
  } catch {
    return null;
  }
}
