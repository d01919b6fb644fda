/*
 * Decides the title and subtitle shown for a trainer. The server's settings go through
 * `parseStartNowConfig`, and `practiceActionById` then passes the texts of one trainer to the two
 * functions for home. These typeset a text, compare it with what is known to be outdated, and fall
 * back to the built-in copy when it is old or empty. The address of a trainer's picture is made
 * here too, from its hue.
 */
import { type BaseTrainerKey, parseStartNowConfig } from "../api/trainers/start-now";
import type { TrainerKey } from "../core/trainer-key";
import { resolveArtFallback } from "./art-fallback";
import { TRAINER_HUE } from "./trainer-hue";

/*
 * What the first five trainers are called. The server may rename them; names that it still has from
 * earlier versions of the app give way to today's.
 */

interface TrainerName {
  title: string;
  subtitle: string;
  /**
   * Compared whole and after typesetting, so entries have to be written with ё, « » and long
   * dashes or they will never match.
   */
  outdatedTitles: string[];
  outdatedSubtitles: string[];
}

export const HOME_TRAINER_COPY: Record<BaseTrainerKey, TrainerName> = {
  tongue: {
    title: "Дикция",
    subtitle: "Скороговорки от простых к сложным",
    outdatedTitles: ["Развитие дикции", "Тренажёр дикции"],
    outdatedSubtitles: [
      "Скороговорки — колода на каждый день",
      "От простого к сложному",
      "Тренажёр для дикции",
    ],
  },
  trainer: {
    title: "Экспромт",
    subtitle: "Минута на случайную тему",
    outdatedTitles: ["Экспромт на случайную тему", "Формулировка мыслей"],
    outdatedSubtitles: [
      "Формулирование мыслей",
      "Формулировка мыслей",
      "Тема, минута и речь без шпаргалки",
    ],
  },
  diagnosis: {
    title: "Самопрезентация",
    subtitle: "Минута о себе и разбор",
    outdatedTitles: ["Диагностика речи"],
    outdatedSubtitles: [
      "Минута о себе — оценка речи",
      "Минута о себе — оценка модели",
      "Диагностика",
    ],
  },
  situation: {
    title: "Убеждение",
    subtitle: "Отстоять позицию в разговоре",
    outdatedTitles: ["Тренировка убедительности", "Подготовка к ситуации"],
    outdatedSubtitles: [
      "Ситуации в общении, аргументы, защита позиции",
      "Ситуации: позиция, довод, следующий шаг",
      "Убедительность",
    ],
  },
  speech: {
    title: "Выступление",
    subtitle: "Структура речи и репетиция",
    outdatedTitles: ["Подготовка структуры к выступлению", "Структура выступления"],
    outdatedSubtitles: ["Телесуфлёр"],
  },
};

/** As it would be typeset: quotes, dashes and the letter ё. */
const typeset = (text: string) =>
  text
    .trim()
    .replace(/"([^"]*)"/g, "«$1»")
    .replace(/\s+-\s+/g, " — ")
    .replace(/(^|[^A-Za-zА-Яа-яЁё])([Тт])ренажер/g, "$1$2ренажёр");

// Home is drawn with these, and a phone takes long to make an expression that knows all letters of Unicode.
const OLD_WORDS = /(?:^|[^A-Za-zА-Яа-яЁё])(?:AI|[Тт]ренируй)(?![A-Za-zА-Яа-яЁё])/;
/**
 * Catches a whole family of old titles that the lists would have to name one by one. It relies on
 * `typeset` having put in the ё.
 */
const OLD_BEGINNING = /^Тренажёр\s+(?:для|на)\s/;

/**
 * A missing label becomes an empty text and gives the built-in title. "Развитие дикции" does too,
 * being listed, while a text that passes all three tests is returned in its typeset form, not as
 * the server sent it.
 */
export function homeTrainerTitle(trainer: BaseTrainerKey, label?: string | null): string {
  const { title, outdatedTitles } = HOME_TRAINER_COPY[trainer];
  const text = typeset(label ?? "");
  const isOld = OLD_WORDS.test(text) || OLD_BEGINNING.test(text) || outdatedTitles.includes(text);
  return text && !isOld ? text : title;
}

/**
 * Unlike titles, subtitles aren't tested for the old beginning, so one that starts that way has to
 * be in the list to be replaced.
 */
export function homeTrainerSubtitle(trainer: BaseTrainerKey, description?: string | null): string {
  const { subtitle, outdatedSubtitles } = HOME_TRAINER_COPY[trainer];
  const text = typeset(description ?? "");
  return text && !OLD_WORDS.test(text) && !outdatedSubtitles.includes(text) ? text : subtitle;
}

/** Takes what `useStartNowConfig` gives, as it is. */
export const practiceActions = (config: unknown) => parseStartNowConfig(config).actions;

/**
 * Accepts any id. One that the settings don't contain still gets a title and an empty description,
 * so callers needn't check for a missing trainer.
 */
export function practiceActionById(id: string, config: unknown) {
  const action = practiceActions(config).find((action) => action.id === id);
  if (!action) return { id, title: "Практика", description: "" };
  return {
    id,
    title: homeTrainerTitle(action.id, action.title),
    description: homeTrainerSubtitle(action.id, action.description),
  };
}

/**
 * Works for all trainer keys, not just the five with copy above. The file is named after the hue,
 * not the key: "tongue" asks for `/trainers/mascot-v1/diction.webp`.
 */
export const trainerArtUrl = (trainer: TrainerKey): string =>
  resolveArtFallback(`/trainers/mascot-v1/${TRAINER_HUE[trainer]}.webp`);
