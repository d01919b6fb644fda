/** The word that goes with a number: `pluralRu(21, "день", "дня", "дней")` is "день". */
export function pluralRu(n: number, one: string, few: string, many: string): string {
  const whole = Math.trunc(Math.abs(n));
  const lastTwo = whole % 100;
  const last = whole % 10;
  if (lastTwo >= 11 && lastTwo <= 14) return many;
  if (last === 1) return one;
  return last >= 2 && last <= 4 ? few : many;
}

/** "3 слова" */
export const countWithPluralRu = (n: number, one: string, few: string, many: string) =>
  `${n} ${pluralRu(n, one, few, many)}`;

export const dayWord = (n: number) => pluralRu(n, "день", "дня", "дней");

/** "3 дня" */
export const daysCountText = (days: number) => `${days} ${dayWord(days)}`;
