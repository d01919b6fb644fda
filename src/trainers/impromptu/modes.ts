import { lowerFirst } from "../../core/first-letter";
import { countWithPluralRu } from "../../core/plural-ru";
import { formatDurationRu, TRAINER_ENTRY_COPY, trainerHowLines } from "../framework/copy";
import type { ModeChoice } from "./session/session";

/* How a round can go, in words. */

export const MODE_LABELS: Record<ModeChoice, string> = {
  cuff: "Без подготовки",
  prep: "С подготовкой",
  research: "Изучить тему",
};

export const MODE_NOTES: Record<ModeChoice, string> = {
  cuff: "Начните сразу: сформулируйте мысль, приведите пример и подведите итог.",
  prep: "Сначала соберите мысли, затем раскройте тему за отведённое время.",
  research: "Найдите факты и пример в надёжных источниках. Затем расскажите своими словами.",
};

/** How the game goes, step by step. */
export function gameHowLines(mode: ModeChoice, hasLever: boolean): string[] {
  const how = hasLever ? trainerHowLines("trainer") : TRAINER_ENTRY_COPY.trainer.how;
  const ofMode = `«${MODE_LABELS[mode]}» — ${lowerFirst(MODE_NOTES[mode])}`;
  return [...how.slice(0, 2), ofMode, ...how.slice(2)];
}

/** On the button that begins a round; without a thought before it, the words differ by layout. */
export const beginLabel = (mode: ModeChoice, offTheCuff: string): string => {
  if (mode === "prep") return "Начать подготовку";
  return mode === "research" ? "Изучить тему" : offTheCuff;
};

/** "Начать · 1 минута" */
export const beginWithTimeLabel = (mode: ModeChoice, speakSeconds: number): string =>
  beginLabel(mode, `Начать · ${formatDurationRu(speakSeconds)}`);

/** "45 с", "1 мин", "1.5 мин" */
export function formatShortDuration(seconds: number): string {
  if (seconds < 60) return `${seconds} с`;
  const minutes = seconds / 60;
  return `${Number.isInteger(minutes) ? minutes : minutes.toFixed(1)} мин`;
}

export const countTopics = (count: number) => countWithPluralRu(count, "тема", "темы", "тем");
