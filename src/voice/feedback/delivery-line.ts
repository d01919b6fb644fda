import type { AudioFeatures } from "../../api/schemas/speech-metrics";
import { LONG_PAUSE_SEC } from "../../api/trainers/trainer-constants";
import { countWithPluralRu } from "../../core/plural-ru";

/** Null when the pauses were not measured. */
export function longPauseCount(features: AudioFeatures | null | undefined): number | null {
  if (!features || features.reliability === "insufficient_signal") return null;
  const intervals = features.lowVolume?.intervals;
  return intervals?.filter(({ durationSec }) => durationSec >= LONG_PAUSE_SEC).length ?? null;
}

interface Delivery {
  wordsPerMinute: number | null;
  fillers: number | null;
  longPauses: number | null;
}

/** "132 слова в минуту · 4 «э-э» · 2 долгие паузы"; null when nothing is known. */
export function deliveryLine({ wordsPerMinute, fillers, longPauses }: Delivery): string | null {
  const parts: string[] = [];
  if (wordsPerMinute !== null && wordsPerMinute > 0) {
    const pace = countWithPluralRu(Math.round(wordsPerMinute), "слово", "слова", "слов");
    parts.push(`${pace} в минуту`);
  }
  if (fillers !== null) parts.push(`${fillers} «э-э»`);
  if (longPauses !== null) {
    parts.push(countWithPluralRu(longPauses, "долгая пауза", "долгие паузы", "долгих пауз"));
  }
  return parts.length > 0 ? parts.join(" · ") : null;
}

export const markCountsLine = (items: readonly { label: string; count: number }[]) =>
  items
    .filter(({ count }) => count > 0)
    .map(({ label, count }) => `${label}: ${count}`)
    .join(" · ") || "Расшифровка записи";
