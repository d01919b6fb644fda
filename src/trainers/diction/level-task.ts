import { clamp } from "../../core/util/clamp";

/* The task of the trainer's level may name the levels of its cards: "Чёткие карточки, уровня 2–3". */

export interface DictionLevelTask {
  level: number;
  task: string;
}

const LEVELS = "уровн[яюе]\\s+(\\d)(?:\\s*[-–]\\s*(\\d))?";
const LAST_CLAUSE = new RegExp(`,[^,]*${LEVELS}$`);
const LAST_WORDS = new RegExp(`(?:^|\\s)${LEVELS}$`);

/** The levels of the cards that the task asks for; where it names none, the trainer's own. */
export function taskLevels(task: string | null, level: number): number[] | null {
  const [, from, to = from] = task?.match(LEVELS) ?? [];
  if (!from) return Number.isFinite(level) ? [clamp(Math.round(level), 1, 5)] : null;
  const lowest = Math.min(Number(from), Number(to));
  const length = Math.abs(Number(to) - Number(from)) + 1;
  return Array.from({ length }, (_, step) => lowest + step);
}

export const taskLineWithoutLevel = (task: string) => task.replace(LAST_CLAUSE, "");

export function dictionLevelTask(
  record: { level: number; task: string | null } | null,
): DictionLevelTask | null {
  if (!record?.task || !Number.isFinite(record.level)) return null;
  const clause = LAST_CLAUSE.test(record.task) ? LAST_CLAUSE : LAST_WORDS;
  const task = record.task.replace(clause, "").trim();
  return task ? { level: Math.round(record.level), task } : null;
}
