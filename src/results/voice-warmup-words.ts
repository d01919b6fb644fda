import { BREATH_CYCLE_SECONDS, type VoiceWarmupDay } from "../api/schemas/voice-warmup";
import { formatTenthsRu, roundToTenth } from "../core/numbers-ru";
import { pluralRu } from "../core/plural-ru";

export const isUnmeasured = (day: Pick<VoiceWarmupDay, "rangeSemitones" | "steadinessPercent">) =>
  day.rangeSemitones === null && day.steadinessPercent === null;

export const formatPercent = (value: number | null) => (value === null ? "—" : `${value}%`);

/** "5,3"; a dash for what wasn't measured. */
export const formatDecimal = (value: number | null): string =>
  value === null ? "—" : formatTenthsRu(value);

export const formatSignedDecimal = (value: number): string =>
  value < 0 ? formatDecimal(value) : `+${formatDecimal(value)}`;

/** What has changed since the day before; null where either day is missing. */
export const roundedDelta = (
  current: number | null | undefined,
  previous: number | null | undefined,
): number | null => (current == null || previous == null ? null : roundToTenth(current - previous));

export function streakLine(days: number): string | null {
  if (days <= 0) return null;
  return days === 1 ? "Серия: 1 день" : `Дней подряд: ${days}`;
}

export const breathCyclesWord = (count: number) =>
  `${pluralRu(count, "цикл", "цикла", "циклов")} дыхания`;

export const breathCyclesLine = (count: number): string | null =>
  count > 0 ? `${count} ${breathCyclesWord(count)}` : null;

export const firstBreathHint = (count: number): string | null =>
  count > 0
    ? null
    : `Дыхание засчитаем со следующего раза: один цикл — ${BREATH_CYCLE_SECONDS} секунд.`;

/** Follows a range; a part of a semitone takes the form of "полтора". */
export function semitoneWord(range: number | null): string {
  if (range === null) return "полутонов";
  const rounded = roundToTenth(range);
  return Number.isInteger(rounded)
    ? pluralRu(rounded, "полутон", "полутона", "полутонов")
    : "полутона";
}

/** What the button for sharing one's range says after each way out. */
export const VOICE_SHARE_LABELS = {
  idle: "Поделиться диапазоном",
  failed: "Поделиться диапазоном",
  shared: "Отправлено",
  link: "Открыли Telegram",
  copied: "Ссылка скопирована",
};
export type VoiceShareState = keyof typeof VOICE_SHARE_LABELS;
