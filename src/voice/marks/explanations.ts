/*
 * Turns a speech mark into what is shown about it: a group, a title and a short text. The kind
 * alone picks the group, while a strong mark can get a more exact text by its subtype. The tables
 * are typed by their full set of keys, so a new kind or subtype does not compile until it has an
 * entry.
 */
import type { SpeechMark, SpeechMarkKind, StrongSubtype } from "../../api/schemas/speech-metrics";

/** What marks are to a listener: worth keeping, disturbing, or weakening what is said. */
export type MarkGroup = "strong" | "filler" | "hedge";

export const markGroupLabels: Readonly<Record<MarkGroup, string>> = {
  strong: "Сильные места",
  filler: "Мешает слушать",
  hedge: "Ослабляет",
};

/**
 * Swearing shares a group with the pause fillers, though it has a text of its own.
 */
const GROUPS: Readonly<Record<SpeechMarkKind, MarkGroup>> = {
  strong: "strong",
  hesitation: "filler",
  filler: "filler",
  repeat: "filler",
  profanity: "filler",
  hedge: "hedge",
  intro: "hedge",
  apology: "hedge",
  colloquial: "hedge",
};

export const markGroupOf = (kind: SpeechMarkKind) => GROUPS[kind];

interface MarkText {
  title: string;
  body: string;
}
export interface MarkExplanation extends MarkText {
  group: MarkGroup;
}

/**
 * Read for strong marks whose reason is known; the others get the `strong` entry of `TEXTS`.
 */
const STRONG_TEXTS: Readonly<Record<StrongSubtype, MarkText>> = {
  position: {
    title: "Позиция",
    body: "Вы прямо говорите, что думаете. Подкрепляет «Цель».",
  },
  reason: {
    title: "Причина",
    body: "Объясняет, почему позиция верна. Подкрепляет «Ясность» и «Структуру».",
  },
  example: {
    title: "Пример",
    body: "Слушатель видит живой случай. Подкрепляет «Конкретику».",
  },
  number: {
    title: "Цифры",
    body: "Числа легко запомнить и проверить. Подкрепляют «Конкретику».",
  },
  order: {
    title: "Порядок",
    body: "За мыслью легко следить. Подкрепляет «Структуру».",
  },
  conclusion: {
    title: "Вывод",
    body: "Завершает мысль. Подкрепляет «Структуру».",
  },
};

const TEXTS: Readonly<Record<SpeechMarkKind, MarkText>> = {
  strong: {
    title: "Сильная формулировка",
    body: "Эту фразу стоит оставить и в следующей попытке.",
  },
  hesitation: {
    title: "Заминка",
    body: "Звук вместо слова: слушатель ждёт, пока вы найдёте мысль. Лучше секунда тишины.",
  },
  filler: {
    title: "Слово-паразит",
    body: "Пустое слово, которым заполняют паузу. Вместо него попробуйте короткую паузу.",
  },
  repeat: {
    title: "Повтор",
    body: "Слово прозвучало дважды подряд, и нить теряется. Сделайте паузу и скажите один раз.",
  },
  profanity: {
    title: "Мат",
    body: "На выступлении отвлекает сильнее всего и снижает доверие. Показываем со звёздочками.",
  },
  hedge: {
    title: "Неуверенность",
    body: "Смягчение делает мысль необязательной. Скажите прямо или объясните, в чём сомневаетесь.",
  },
  intro: {
    title: "Лишнее вводное",
    body: "Оттягивает главное. Начните сразу с мысли.",
  },
  apology: {
    title: "Самоуничижение",
    body: "Не извиняйтесь заранее: слушатель начнёт искать ошибки.",
  },
  colloquial: {
    title: "Сниженное слово",
    body: "С друзьями нормально, на выступлении звучит небрежно.",
  },
};

/** What a tapped mark says about itself. */
export function markExplanation({ kind, subtype, source }: SpeechMark): MarkExplanation {
  // Both the subtype and the source must fit, so a subtype from another source is ignored.
  // TypeScript carries this check over to `subtype` below because neither the constant nor the
  // parameter is reassigned.
  const isKnownWhy = kind === "strong" && subtype && source === "lexicon";
  // A lexicon mark with the subtype "number" is titled "Цифры", the same mark from a model
  // "Сильная формулировка"; the group is "strong" for both.
  return { group: GROUPS[kind], ...(isKnownWhy ? STRONG_TEXTS[subtype] : TEXTS[kind]) };
}
