import { dateFormatRu, dateOf } from "../../core/dates-ru";
import type { TrainingHistorySession } from "./training-session";

export const TRAINING_STATUS_LABELS: Readonly<Record<TrainingHistorySession["status"], string>> = {
  queued: "В очереди",
  running: "Разбираем",
  succeeded: "Готово",
  failed: "Не удалось разобрать",
  cancelled: "Отменено",
};

const dayAndTime = dateFormatRu({ dateStyle: "medium", timeStyle: "short" });

/** By the clock of the device. A text that is no time stays as it is. */
export function formatTrainingTime(createdAt: string): string {
  const date = dateOf(createdAt);
  return date ? dayAndTime(date) : createdAt;
}
