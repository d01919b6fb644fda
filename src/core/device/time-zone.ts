/** The device's IANA time zone, if it tells one. */
export function deviceTimeZone(): string | null {
  try {
    const { timeZone } = new Intl.DateTimeFormat().resolvedOptions();
    return timeZone && timeZone.length <= 64 ? timeZone : null;
  } catch {
    return null;
  }
}
