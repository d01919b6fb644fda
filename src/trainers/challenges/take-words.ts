/*
 * Puts the measures of a take into short Russian lines for a card or a reading. The line functions
 * deal with missing measures first, then join the parts that are there, with the number helpers
 * choosing rounding and noun form.
 */
import { formatTenthsRu, roundToTenth } from "../../core/numbers-ru";
import { pluralRu } from "../../core/plural-ru";
import type { TakeMeasure } from "./challenges-api";

/** "8 из 10", never more than was heard. */
export const heardText = (share: number) => `${Math.floor(share * 10 + 1e-9)} из 10`;

/** "2,5 слова", "5 слов" */
function countTenthsRu(value: number, one: string, few: string, many: string): string {
  // Rounded before the noun is chosen, so both agree: 4.96 becomes 5 and takes "слов", while 2.5
  // stays a fraction and takes "слова".
  const rounded = roundToTenth(value);
  const noun = Number.isInteger(rounded) ? pluralRu(rounded, one, few, many) : few;
  return `${formatTenthsRu(rounded)} ${noun}`;
}

/** "2,5 слова/с" */
export const wordsPerSecText = (words: number) =>
  `${countTenthsRu(words, "слово", "слова", "слов")}/с`;

export const notesText = (notes: number) => countTenthsRu(notes, "нота", "ноты", "нот");

export function dictionTakeLine({ measured, heardShare, wordsPerSec }: TakeMeasure): string {
  // The share can be null even in a measured take, and it would be counted as 0 if it went on.
  if (!measured || heardShare === null) return "Эту карточку не удалось измерить.";
  const heard = `Разборчиво ${heardText(heardShare)}`;
  return wordsPerSec === null ? heard : `${heard} · ${wordsPerSecText(wordsPerSec)}`;
}

export function readingTakeLine(
  { measured, heardShare, readToEnd }: TakeMeasure,
  view: "full" | "keywords",
): string {
  if (!measured || readToEnd === null) return "Эту запись не удалось измерить.";
  // From keywords only the ending is told, even when a share was heard.
  if (view === "keywords") return readToEnd ? "Дошли до конца" : "До конца не дошли";
  const end = readToEnd ? "до конца" : "не до конца";
  return heardShare === null ? end : `Разборчиво ${heardText(heardShare)} · ${end}`;
}
