import { upperFirst } from "./first-letter";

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

/** After "от", "до", "из": "до 21 слова", "до 22 слов". */
export const countOfRu = (n: number, one: string, many: string) =>
  countWithPluralRu(n, one, many, many);

/** "осталась 21 секунда", "осталось 2 дня". `verb` is the one that goes with a single thing. */
export const countLeftRu = (
  n: number,
  verb: "остался" | "осталась" | "осталось",
  ...noun: [one: string, few: string, many: string]
) => `${pluralRu(n, verb, "осталось", "осталось")} ${countWithPluralRu(n, ...noun)}`;

/** "Осталась 21 секунда" */
export const secondsLeftRu = (seconds: number) =>
  upperFirst(
    countLeftRu(Math.max(0, Math.ceil(seconds)), "осталась", "секунда", "секунды", "секунд"),
  );

/** Goes with a count of words, "21 слово". */
export const wordsNoun = (n: number) => pluralRu(n, "слово", "слова", "слов");
export const minutesWord = (n: number) => pluralRu(n, "минута", "минуты", "минут");

export const dayWord = (n: number) => pluralRu(n, "день", "дня", "дней");

/** "3 дня" */
export const daysCountText = (days: number) => `${days} ${dayWord(days)}`;
