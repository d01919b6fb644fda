import type { CriterionKey } from "../../api/schemas/criteria";
import type { SpeechMarkKind } from "../../api/schemas/speech-metrics";
import type { CounterKey } from "../../api/trainers/usage";
import { upperFirst } from "../../core/first-letter";
import type { MarkGroup } from "../../voice/marks/explanations";

/** The second attempt: its screen, and the sheet that asks what stays in sight. */
export const IMPROMPTU_COPY = {
  title: "Экспромт",
  back: "Назад",
  eyebrow: "Попытка 2 · та же тема",
  topic: "Ваша тема",
  attempt: "Ваша первая попытка",
  said: "Как вы сказали",
  improved: "Улучшенная",
  improvedNote: "Ваши мысли и ваш пример — короче и точнее.",
  examples: "Хорошие примеры",
  example: (n: number) => `Пример ${n}`,
  more: "Показать целиком",
  less: "Свернуть",
  fillerMark: "слово-паразит",
  settings: "Настройки попытки",
  record: "с записью",
  noRecord: "без записи",
  analysis: "разбор",
  noAnalysis: "без разбора",
  otherTopic: "Выбрать другую тему",
  share: "Поделиться темой",
  choiceTitle: "Что оставить на экране?",
  choiceSaid: "Ваша первая попытка",
  choiceExample: "Хороший пример",
  choiceCancel: "Отмена",
  onScreenSaid: "Ваша первая попытка",
  onScreenExample: "Хороший пример",
} as const;

/** One line under each criterion of the result. */
export const IMPROMPTU_CRITERION_LINES: Record<CriterionKey, string> = {
  goalFit: "Раскрыта ли тема и есть ли позиция.",
  clarity: "Понятна ли мысль с первого раза.",
  structure: "Есть ли начало, середина и вывод без скачков.",
  specificity: "Есть ли факты, примеры и следующий шаг.",
  vocabulary: "Точные ли и уместные слова.",
};

/** Marks that the result counts together. */
export interface MarkSummary {
  key: string;
  kinds: readonly SpeechMarkKind[];
  label: string;
  /** Given the words that were found. */
  hint: (words: readonly string[]) => string;
}

/** «Эээ», «ну» */
const quoteMarkExamples = (words: readonly string[]): string =>
  words
    .map((word) => word.toLowerCase())
    .map((word, index) => `«${index === 0 ? upperFirst(word) : word}»`)
    .join(", ");

const quoted = (advice: string) => (words: readonly string[]) =>
  `${quoteMarkExamples(words)}. ${advice}`;

export const IMPROMPTU_DISTRACTING_MARKS: readonly MarkSummary[] = [
  {
    key: "fillers",
    kinds: ["filler", "hesitation"],
    label: "Слова-паразиты и заминки",
    hint: quoted("Вместо них лучше секунда тишины."),
  },
  {
    key: "repeat",
    kinds: ["repeat"],
    label: "Повторы",
    hint: quoted("Сделайте паузу и скажите слово один раз."),
  },
  {
    key: "profanity",
    kinds: ["profanity"],
    label: "Мат",
    hint: () => "Показываем со звёздочками. На выступлении отвлекает сильнее всего.",
  },
];

export const IMPROMPTU_WEAKENING_MARKS: readonly MarkSummary[] = [
  {
    key: "hedge",
    kinds: ["hedge"],
    label: "Неуверенность",
    hint: quoted("Скажите прямо или объясните, в чём сомневаетесь."),
  },
  {
    key: "intro",
    kinds: ["intro"],
    label: "Лишние вводные",
    hint: quoted("Оттягивают главное: начните сразу с мысли."),
  },
  {
    key: "apology",
    kinds: ["apology"],
    label: "Самоуничижение",
    hint: quoted("Не извиняйтесь заранее: слушатель начнёт искать ошибки."),
  },
  {
    key: "colloquial",
    kinds: ["colloquial"],
    label: "Сниженные слова",
    hint: quoted("С друзьями нормально, на выступлении звучит небрежно."),
  },
];

/** In the order in which the transcript's legend names them. */
export const IMPROMPTU_LEGEND_GROUPS: readonly MarkGroup[] = ["strong", "filler", "hedge"];

/** The counter of each trainer that a result sends people to. */
export const NEXT_TRAINER_COUNTERS = {
  speech: "speech",
  situation: "persuasion",
  diagnosis: "diagnosis",
  tongue: "tongue",
  trainer_research: "spin",
} as const satisfies Record<string, CounterKey>;

export const IMPROMPTU_WAIT_STEPS = [
  "Отправляем запись",
  "Распознаём речь",
  "Ищем сильные стороны и слова-паразиты",
  "Оцениваем по пяти критериям",
] as const;

/** After this long a wait promises no minute any more. */
export const IMPROMPTU_LONG_WAIT_MS = 60_000;

export const IMPROMPTU_FAILURE_ART = "/empty/error.webp";

/** What every take is asked to do. */
export const IMPROMPTU_TARGET_OUTCOME = "Раскрыть тему за минуту";

/** "пример, факт и вывод" */
export const joinWithAnd = (items: readonly string[]): string =>
  [items.slice(0, -1).join(", "), ...items.slice(-1)].filter(Boolean).join(" и ");

/** "1,5 с" */
export const formatPauseSec = (seconds: number): string =>
  `${seconds.toFixed(1).replace(".", ",")} с`;
