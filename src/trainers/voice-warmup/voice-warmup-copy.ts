/*
 * Holds the Russian words of the warm-up and the helpers that join a count to its plural form.
 * Texts are plain values, apart from daysInRow, which takes a number.
 */
import { BREATH_PATTERN } from "../../api/schemas/voice-warmup";
import { countWithPluralRu, pluralRu } from "../../core/plural-ru";

/**
 * The title's numbers come from the same pattern the breathing runs on, so changing the pattern
 * changes the words too.
 */
const { inhale, hold, exhale } = BREATH_PATTERN;

/** What both layouts say. */
export const VOICE_WARMUP_COPY = {
  title: "Голос и дыхание",
  steps: ["Дыхание", "Резонанс", "Диапазон"],
  phases: { inhale: "Вдох", hold: "Задержка", exhale: "Выдох" },
  formats: { practice: "Практика", game: "Испытание" },
  start: { practice: "Начать разминку", game: "Начать испытание" },
  skip: "Пропустить шаг",
  // With the count after the colon, the words needn't agree with it.
  daysInRow: (days: number) => `Дней подряд: ${days}`,
  breathingTitle: `Вдох ${inhale} — задержка ${hold} — выдох ${exhale}`,
  breathingHint: "Дышите животом, плечи опущены. Выдох длиннее вдоха успокаивает голос.",
  rangeTitle: "Скажите фразу от низкого голоса к высокому",
  connecting: "Подключаем микрофон…",
  quiet: "Не слышим вас. Проверьте, что микрофон не выключен, и скажите пару слов.",
  listening: { resonance: "Слушаем ровность звука…", range: "Слушаем высоту голоса…" },
  withoutMic: {
    resonance: "Без микрофона цифр не будет, но упражнение работает: слушайте вибрацию в губах.",
    range:
      "Без микрофона диапазон не измерить. Проговорите фразу низко и высоко — это и есть упражнение.",
  },
} as const;

/**
 * Kept without quotation marks: the views add them.
 */
export const VOICE_RANGE_PHRASE = "Сегодня хороший день для разговора";

/** The number and its word, for a view that sets them differently. */
export function wholeSemitones(value: number): [count: number, word: string] {
  // Rounded down, so a semitone counts only when it is complete: 4.9 gives 4 and "полутона".
  // Anything below zero gives 0. The word is chosen by the rounded count, not by the raw value.
  const count = Math.max(0, Math.floor(value));
  return [count, pluralRu(count, "полутон", "полутона", "полутонов")];
}

/**
 * One string for running text: 4.9 becomes "4 полутона".
 */
export const semitonesLabel = (value: number) => wholeSemitones(value).join(" ");

/**
 * The forms go in the order one, few, many, as for 1, 2 and 5.
 */
export const exercisesCount = (count: number) =>
  countWithPluralRu(count, "упражнение", "упражнения", "упражнений");
