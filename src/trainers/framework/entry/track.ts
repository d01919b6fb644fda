/*
 * Turns a trainer's numbers into three cells of finished Russian text. `entryStatsTrack` sets
 * their order, and each helper takes from the stats just the field it needs. Progress is counted
 * from the library marks, except for `voice_warmup`, which shows its best percentage instead.
 */
import type { EntryStats } from "../../../api/trainers/entry-stats";
import { dayWord, pluralRu } from "../../../core/plural-ru";
import type { TrainerKey } from "../../../core/trainer-key";
import type { EntryLibraryMarks, EntryTrackCell } from "./props";

const NOTHING_YET = "—";

/**
 * Whole numbers stay as they are, others get one decimal and a comma: 7.46 becomes "7,5". The
 * check comes before the rounding, so 6.98 becomes "7,0".
 */
const formatStatValue = (value: number): string =>
  Number.isInteger(value) ? String(value) : value.toFixed(1).replace(".", ",");

/** What the last result counts. */
const LAST_LABELS: Record<TrainerKey, (value: number | undefined) => string> = {
  trainer: () => "балл в прошлый раз",
  tongue: () => "«Чётко» в прошлый раз",
  diagnosis: () => "балл прошлого разбора",
  situation: () => "балл прошлого разбора",
  speech: () => "читали в прошлый раз",
  retell: () => "мыслей в прошлый раз",
  // The word follows the rounded number: 2.6 is worded as 3 would be. Without a last result the
  // default 0 still gives a label to stand beside the dash.
  voice_warmup: (value = 0) =>
    `${pluralRu(Math.round(value), "полутон", "полутона", "полутонов")} — диапазон`,
  erudition: (value = 0) => `${pluralRu(value, "синоним", "синонима", "синонимов")} в прошлый раз`,
};

const ENTRY_PROGRESS_LABELS: Record<TrainerKey, string> = {
  trainer: "тем пройдено",
  tongue: "режимов и темпов освоено",
  diagnosis: "встреч пройдено",
  situation: "ситуаций пройдено",
  speech: "ролей сыграно",
  retell: "текстов пройдено",
  voice_warmup: "лучшая ровность",
  erudition: "групп пройдено",
};

/** The last result, the progress and the days in a row. */
export function entryStatsTrack(
  trainer: TrainerKey,
  stats: EntryStats,
  marks: Pick<EntryLibraryMarks, "done" | "total"> | undefined,
): EntryTrackCell[] {
  return [
    lastResultCell(trainer, stats),
    progressCell(trainer, stats, marks),
    streakCell(trainer, stats),
  ];
}

function lastResultCell(trainer: TrainerKey, { last }: EntryStats): EntryTrackCell {
  return { value: lastValue(trainer, last), label: LAST_LABELS[trainer](last?.value) };
}

function lastValue(trainer: TrainerKey, last: EntryStats["last"]): string {
  if (!last) return NOTHING_YET;
  if (trainer === "speech") return `${formatStatValue(last.value)} с`;
  // With `of` the result reads as a part of a whole, 7 of 10 as "7 из 10"; without it the value
  // stands alone.
  return last.of ? `${last.value} из ${last.of}` : formatStatValue(last.value);
}

/**
 * Missing marks count as zeros, which gives "0 из 0" and no progress.
 */
function progressCell(
  trainer: TrainerKey,
  { best }: EntryStats,
  { done, total } = { done: 0, total: 0 },
): EntryTrackCell {
  const label = ENTRY_PROGRESS_LABELS[trainer];
  if (trainer === "voice_warmup") {
    // A best of 0 is a result, so only null becomes the dash. 87.5 reads "87,5%" and fills 0.875.
    const value = best === null ? NOTHING_YET : `${formatStatValue(best)}%`;
    return { value, label, progress: (best ?? 0) / 100 };
  }
  // 3 of 12 fills 0.25. An empty library has to skip the division, as 0 / 0 would be NaN.
  return { value: `${done} из ${total}`, label, progress: total > 0 ? done / total : 0 };
}

function streakCell(trainer: TrainerKey, { streak }: EntryStats): EntryTrackCell {
  const unit =
    trainer === "voice_warmup"
      ? pluralRu(streak, "разминка", "разминки", "разминок")
      : dayWord(streak);
  return { value: String(streak), label: `${unit} подряд` };
}
