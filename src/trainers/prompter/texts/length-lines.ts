/*
 * Measures a typed text and words the Russian lines about its length. `ownTextStats` does the
 * counting for an own text and the line builders only format its result. The line for a scene
 * takes the slower estimate for roles instead.
 */
import { SPEECH_TEXT_MIN } from "../../../api/text-limits";
import {
  countOwnTextWords,
  isOwnTextTooLong,
  OWN_TEXT_MAX_MINUTES,
  OWN_TEXT_MAX_WORDS,
  ownTextReadingSeconds,
} from "../../../core/own-text";
import { countWithPluralRu, pluralRu, wordsNoun } from "../../../core/plural-ru";
import { estimateReadSeconds } from "./reading-text";

/* What is said about the length of a text. */

export function ownTextStats(typed: string) {
  const text = typed.trim();
  const words = countOwnTextWords(text);
  const over = isOwnTextTooLong(text);
  return {
    chars: text.length,
    words,
    sec: ownTextReadingSeconds(words),
    empty: text === "",
    tooShort: text !== "" && text.length < SPEECH_TEXT_MIN,
    over,
    overBy: over ? Math.max(1, words - OWN_TEXT_MAX_WORDS) : 0,
  };
}
type OwnTextStats = ReturnType<typeof ownTextStats>;

/**
 * 45 gives "45 с", 120 gives "2 мин" and 125 gives "2 мин 5 с" when the unit is "с".
 */
function durationIn(unit: string, seconds: number): string {
  if (seconds < 60) return `${seconds} ${unit}`;
  const minutes = `${Math.floor(seconds / 60)} мин`;
  return seconds % 60 === 0 ? minutes : `${minutes} ${seconds % 60} ${unit}`;
}

const formatSpeechDuration = (seconds: number) => durationIn("с", Math.max(1, seconds));
const ownTextDuration = (seconds: number) => durationIn("сек", Math.max(0, Math.round(seconds)));

/**
 * The white space between the groups becomes non-breaking, so a number isn't split across two
 * lines.
 */
const groupedNumber = (count: number) => count.toLocaleString("ru-RU").replace(/\s/g, "\u00a0");

export const ownTextWordsLine = ({ words, sec }: OwnTextStats) =>
  `${words} ${wordsNoun(words)} · читать ≈ ${ownTextDuration(sec)}`;

export const ownTextCharsLine = ({ chars }: OwnTextStats) =>
  `${groupedNumber(chars)} ${pluralRu(chars, "знак", "знака", "знаков")}`;

export const ownTextOverLine = ({ overBy }: OwnTextStats) =>
  `Длинновато: больше ${OWN_TEXT_MAX_MINUTES} минут чтения. Сократите на ${groupedNumber(overBy)} ${wordsNoun(overBy)}.`;

/** The line under a plain field. */
export function ownTextNote(text: string) {
  const { words, sec: seconds, over, overBy } = ownTextStats(text);
  const duration = formatSpeechDuration(seconds);
  // The later cases overwrite this line, and being too long comes last, so it wins.
  let line = `≈ ${duration} чтения · из ${OWN_TEXT_MAX_MINUTES} возможных минут`;
  if (words === 0) line = `До ${OWN_TEXT_MAX_MINUTES} минут чтения.`;
  if (over) {
    line = `Дольше ${OWN_TEXT_MAX_MINUTES} минут чтения (≈ ${duration}). Сократите примерно на ${overBy} ${wordsNoun(overBy)}.`;
  }
  return { words, seconds, over, line };
}

export const sceneLengthLine = (text: string) =>
  `Текст примерно на ${countWithPluralRu(estimateReadSeconds(text), "секунду", "секунды", "секунд")} чтения`;
