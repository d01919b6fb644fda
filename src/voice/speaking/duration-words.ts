import { countWithPluralRu } from "../../core/plural-ru";

/** "3 минуты", but "90 секунд": only what makes whole minutes, from two up, is told in minutes. */
export function formatDurationWords(seconds: number): string {
  const whole = Number.isFinite(seconds) ? Math.max(0, Math.round(seconds)) : 0;
  return whole >= 120 && whole % 60 === 0
    ? countWithPluralRu(whole / 60, "минута", "минуты", "минут")
    : countWithPluralRu(whole, "секунда", "секунды", "секунд");
}
