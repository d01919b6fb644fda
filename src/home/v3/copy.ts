/*
 * Holds the Russian texts of the newer home in two constant tables, one for the screen and one for
 * its blocks. Entries that depend on a number or a name are functions, and those that count days
 * or minutes take the noun's form from the plural helpers. `supportChatBody` is chosen once, when
 * the module loads, by whether the app runs in the native shell.
 */
import { runsInNativeShell } from "../../core/host/kind";
import { daysCountText, minutesWord } from "../../core/plural-ru";

/**
 * For labels that go on inside a sentence: "Тема дня" becomes "тема дня" after "Дальше: ". It
 * lowers every letter, so an abbreviation would lose its capitals.
 */
const lower = (text: string) => text.toLocaleLowerCase("ru");

/** Titles and lines of the screen itself. */
export const HOME_V3_COPY = {
  railTitle: "Для вас",

  streakAria: (days: number) => `Серия: ${daysCountText(days)}. Открыть неделю`,
  streakSheetTitle: "Серия",
  // Zero has words of its own; 5 gives "5 дней подряд".
  streakNow: (days: number) => (days > 0 ? `${daysCountText(days)} подряд` : "Серии пока нет"),
  streakLongest: (days: number) => `Лучшая — ${daysCountText(days)}`,
  streakTonight: "Сегодня занятий ещё не было.",

  nextLabel: "Ближайшее",
  nextEmptyTitle: "Пока событий нет",
  nextEmptyBody: "Когда появятся, они будут здесь",
  nextRegistered: "вы записаны",
  monthAria: "Календарь на месяц",

  talsaLabel: "Тальса рядом",
  support: "Поддержка",
  supportAnswered: "Поддержка ответила",
  supportChatBody: runsInNativeShell()
    ? "Ответим здесь, в приложении"
    : "Ответим в приложении, уведомим в Telegram",
  supportTelegramBody: "Ответим в Telegram, если что-то не получается",
  social: "Тальса в соцсетях",

  pull: "Потяните, чтобы обновить",
  release: "Отпустите — обновим",
  refreshing: "Обновляем…",
  refreshed: "Обновили",
} as const;

/** What the blocks say: the day's card, its quest, the streak in the evening, and the expert. */
export const HOME_V3_BLOCK_COPY = {
  todayMinutes: (minutes: number) => `Сегодня · ${minutes} ${minutesWord(minutes)}`,
  focusTitle: (label: string) => `Главное сейчас — ${lower(label)}`,
  // `tip` comes after a full stop, so it must be a sentence of its own. Here the label is quoted
  // and keeps its capital, unlike in `focusTitle`.
  focusWhy: (label: string, score: number, tip: string) =>
    `В последнем разборе «${label}» — ${score} из 100. ${tip}`,

  questTitle: "Тренировка дня",
  questWhyWeakest: (label: string, score: number) =>
    `В последнем разборе «${label}» — ${score} из 100. Три коротких шага.`,
  questWhy: "Три коротких шага: разминка, тренировка и повтор с советом.",
  questStepsLabel: "Три шага",
  questSteps: {
    warmup: "Разогрев",
    main: {
      trainer: "Тема дня",
      speech: "Речь",
      situation: "Разговор",
      diagnosis: "О себе",
    },
    advice: "С советом",
  },
  questStart: "Начать",
  questNext: (name: string) => `Дальше: ${lower(name)}`,
  /** For `questNext`, where the step's own name doesn't say what comes. */
  questNextMain: { diagnosis: "минута о себе" },
  questDone: "Готово",
  questDoneEyebrow: "Тренировка дня выполнена",
  // Both scores are printed as they come, also when the second is lower.
  questDoneShift: (label: string, before: number, after: number) =>
    `${label}: ${before} → ${after}`,
  questDoneTitle: "Три шага сделаны",
  // With 0 days the sentence about the streak is dropped. A streak that isn't known arrives here
  // as 0 too.
  questDoneWhy: (days: number) =>
    days > 0
      ? `Серия — ${daysCountText(days)}. Новые шаги — завтра после 05:00.`
      : "Новые шаги — завтра после 05:00.",
  questDoneCta: "Ещё тренажёр",

  /** The time that is left follows. */
  streakEyebrow: (days: number) => `Серия ${daysCountText(days)} · ещё `,
  streakTitleTongue: "Сохраните серию",
  streakTitleAny: "Сохраните серию",
  streakWhyTongue: "Хватит карточки дикции.",
  streakWhyAny: "Хватит любой одной тренировки.",
  streakShield: "Один пропуск серия простит",

  talsaSheetTitle: "Тальса рядом",
  talsaSocial: "соцсети",
  talsaSocialTitle: "Тальса в соцсетях",
  talsaIntroName: "Тальса Зельтова",
  talsaIntroLine: "Автор методики Sanvel",
  talsaIntroAbout: "Тренер по публичным выступлениям и технике речи, автор методики Sanvel",
} as const;
