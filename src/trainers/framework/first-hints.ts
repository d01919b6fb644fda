import { listOf, oneOf } from "../../api/readers";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import { subjectKey } from "../../core/token-subject";

/** Shown on somebody's first visit to a trainer, and never again. */
export const TRAINER_FIRST_HINTS = {
  tongue: "Читайте сначала медленно и чётко, потом ускоряйтесь.",
  trainer: "Мысль, пример, вывод. Паузы — нормально.",
  diagnosis: "Начните с того, кто вы и чем полезны людям. Минуты достаточно.",
  situation: "Назовите позицию, один довод и следующий шаг.",
  speech: "Сначала соберите тезис и пример, потом проговорите речь по суфлёру.",
  ai_mentor: "Говорите как с живым собеседником — наставника можно перебить.",
} as const;

export type FirstHintKey = keyof typeof TRAINER_FIRST_HINTS;

export const FIRST_HINT_COPY = { title: "Подсказка", dismiss: "Понятно" } as const;

const KEY = "sanvel.trainer.hintsSeen.v1";
const HINT_KEYS = Object.keys(TRAINER_FIRST_HINTS) as FirstHintKey[];

export function readTrainerHintsSeen(accessToken: string | null): Set<FirstHintKey> {
  const read = (stored: unknown) => listOf(stored, (key) => oneOf(key, HINT_KEYS));
  return new Set(readStoredJson(subjectKey(KEY, accessToken), read));
}

/** True when it is new and could be noted: only then show the hint, or it would come every time. */
export function markTrainerHintSeen(accessToken: string | null, trainer: FirstHintKey): boolean {
  const seen = readTrainerHintsSeen(accessToken);
  if (seen.has(trainer)) return false;
  return writeStoredJson(subjectKey(KEY, accessToken), [...seen, trainer]);
}
