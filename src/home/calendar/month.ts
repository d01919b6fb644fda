/* A month by the clock of the device. `month` counts from 0, as in `Date`. */

export const firstOfMonth = (date: Date): Date => new Date(date.getFullYear(), date.getMonth(), 1);

export const addMonths = (date: Date, count: number): Date =>
  new Date(date.getFullYear(), date.getMonth() + count, 1);

/** For the server: from its first moment to its last. */
export function monthRange(month: Date): { from: string; to: string } {
  const next = addMonths(month, 1);
  return {
    from: firstOfMonth(month).toISOString(),
    to: new Date(next.getTime() - 1).toISOString(),
  };
}

/** Whole weeks from Monday on; null where another month's days would stand. */
export function monthGrid(year: number, month: number): (number | null)[] {
  const before = (new Date(year, month, 1).getDay() + 6) % 7;
  const days = new Date(year, month + 1, 0).getDate();
  const cells = Math.ceil((before + days) / 7) * 7;
  return Array.from({ length: cells }, (_, index) => {
    const day = index - before + 1;
    return day >= 1 && day <= days ? day : null;
  });
}
