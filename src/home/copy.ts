import type { BaseTrainerKey } from "../api/trainers/start-now";
import type { NextFocusTrainerId } from "../api/trainers/trainer-constants";
import { countWithPluralRu, daysCountText } from "../core/plural-ru";
import { RESULT_CRITERION_LABELS } from "../results/frame/criterion-labels";

/* What both home screens say. The trainers' names are in `ui/trainer-names`. */

export const HOME_TRAINER_DURATION: Readonly<Record<BaseTrainerKey, string>> = {
  tongue: "2 мин",
  trainer: "1 мин",
  diagnosis: "1 мин · с разбором",
  situation: "5 мин",
  speech: "5 мин",
};

/** Why to do it, when it is the day's first. */
export const HOME_GOAL_WHY: Readonly<Record<BaseTrainerKey, string>> = {
  tongue: "Пара скороговорок — и голос звучит яснее.",
  trainer: "Тема выпадет сама. Минута речи без подготовки.",
  diagnosis: "Минута о себе — разбор покажет, что улучшить.",
  situation: "Разговор с возражениями: держите позицию спокойно.",
  speech: "Соберите тезис, пример и вывод и проговорите по суфлёру.",
};

/** Why to do it, when the day is counted already. */
export const HOME_EXTRA_WHY: Readonly<Record<BaseTrainerKey, string>> = {
  tongue: "Пара скороговорок на разминку.",
  trainer: "Ещё одна тема на минуту.",
  diagnosis: "Ещё одна минута о себе.",
  situation: "Ещё один разговор с возражениями.",
  speech: "Проговорите короткую речь по суфлёру.",
};

/** Ends the line about the weakest score. */
export const HOME_WEAKEST_TIP: Readonly<Record<Exclude<NextFocusTrainerId, "tongue">, string>> = {
  speech: "Соберите тезис, пример и вывод.",
  trainer_research: "Перед речью найдите факт и пример.",
  situation: "Потренируйтесь держать позицию и аргументы.",
  diagnosis: "Запишите минуту о себе ещё раз с правками.",
};

/**
 * Home names a criterion just as the results do, since both use the one object.
 */
export const HOME_CRITERION_LABELS = RESULT_CRITERION_LABELS;

/** "7 ч 5 мин" */
export function formatTimeLeft(ms: number): string {
  // Negative time counts as zero, and part of a minute is dropped: 3,599,999 ms gives 59 minutes,
  // not an hour.
  const minutes = Math.floor(Math.max(0, ms) / 60_000);
  // Without this case both counts below would be 0 and the text would come out empty.
  if (minutes < 1) return "меньше\u00a0минуты";
  const parts = [
    [Math.floor(minutes / 60), "ч"],
    [minutes % 60, "мин"],
  ] as const;
  // A zero unit is left out together with its name: 60 minutes give 1 and 0, so the text is "1 ч",
  // while 425 give "7 ч 5 мин".
  return parts.flatMap(([count, unit]) => (count > 0 ? [count, unit] : [])).join("\u00a0");
}

/** `hour` is the device's. */
export function homeGreeting(firstName: string | null | undefined, hour: number): string {
  // A name of spaces alone is empty after the trim and gets the greeting without a comma.
  const name = firstName?.trim();
  return name ? `${greetingAt(hour)}, ${name}` : greetingAt(hour);
}

/**
 * Morning runs from 5 up to 12 and day from 12 up to 18. What remains is evening, so the hours
 * from 0 to 4 are greeted as evening too.
 */
function greetingAt(hour: number): string {
  if (hour >= 5 && hour < 12) return "Доброе утро";
  return hour >= 12 && hour < 18 ? "Добрый день" : "Добрый вечер";
}

/** For the evening when a streak would end. */
export const HOME_STREAK_COPY = {
  eyebrow: "Серия ждёт",
  // `ms` must be the time left until that 05:00; the caller measures it.
  left: (ms: number) => `До 05:00 по Москве осталось ${formatTimeLeft(ms)}`,
  title: (days: number) => `Серия ${daysCountText(days)}\u00a0— продолжим сегодня?`,
  whyTongue: "Хватит одной карточки дикции — это минута.",
  whyAny: "Хватит любой одной тренировки.",
  whyContinue: "Запишите ответ ещё раз — это сохранит и серию.",
  ctaTongue: "Сохранить серию — 1\u00a0минута",
  ctaAny: "Сохранить серию",
} as const;

/**
 * 05:00 is written out in several of these texts and in HOME_STREAK_COPY, so they have to be
 * changed by hand if the app day comes to begin at another hour.
 */
export const HOME_COPY = {
  todayLabel: "Сегодня",
  eyebrowNext: "Следующий шаг",
  eyebrowContinue: "Продолжить",
  eyebrowDone: "Сегодня сделано",
  eyebrowFirstMinute: "Первая минута",
  eyebrowFirstStep: "Первый шаг",
  eyebrowOffline: "Можно без интернета",
  eyebrowLimitCap: "Разборы на сегодня закончились",

  firstMinuteTitle: "Минута о себе",
  firstMinuteWhy: "Расскажите о себе минуту — подскажем, что улучшить.",
  firstMinuteMeta: "1 мин · бесплатно",
  firstMinuteExtraWhy: "Бесплатно: подскажем, что улучшить в речи.",
  impromptuWhyAi: "Тема выпадет сама. Скажите минуту — подскажем, что улучшить.",
  impromptuWhy: "Тема выпадет сама. Скажите минуту без подготовки.",
  // `tip` follows a full stop, so it has to be a whole sentence, as those in HOME_WEAKEST_TIP are.
  weakestWhy: (label: string, score: number, tip: string) =>
    `${label} — ${score} из 100 в последнем разборе, ниже других. ${tip}`,
  continueWhy: "Вторая попытка: запишите ответ ещё раз.",
  continueFree: "та же тема",
  extraTitle: (name: string) => `Можно ещё: ${name}`,
  allDoneTitle: "На сегодня всё",
  allDoneWhy: "Завтра после 05:00 по Москве всё откроется снова.",
  limitTitle: "Экспромт без разбора",
  limitWhyDay: "Запись и самооценка останутся. Разбор снова будет завтра после 05:00 по Москве.",
  limitWhyForGood: "Запись и самооценка останутся.",
  limitMeta: "1 мин",
  offlineWhy: "Разборы вернутся, когда появится сеть.",
  offlineNoTrainerTitle: "Нет сети",
  offlineNoTrainerWhy: "Тренажёры откроются, когда появится сеть.",

  ctaStart: "Начать",
  ctaContinue: "Продолжить",
  ctaWarmUp: "Размяться",
  ctaStartNoAnalysis: "Начать без разбора",
  ctaAllTrainers: "Все тренажёры",
  ctaRetry: "Повторить",

  offlineBanner: "Нет сети — показываем сохранённое",
  progressFailed: "Серия и неделя не загрузились",
  progressStale: "Серия не обновилась — показываем сохранённое",
  retry: "Повторить",

  weekGoal: (days: number) => `Цель: ${daysCountText(days)} в неделю`,
  weekGoalHint: "Изменить можно в профиле",
  // Whether the goal is met is for the caller to decide: the two numbers aren't compared here, and
  // weekProgress takes the same pair.
  weekMet: (days: number, goal: number) => `${days} из ${goal} дней — цель недели выполнена`,
  weekProgress: (days: number, goal: number) => `${days} из ${goal} дней на этой неделе`,
  weekStreak: (days: number) => `серия ${daysCountText(days)}`,
  weekStreakStart: "Начните серию сегодня",

  savedJustNow: "сохранено только что",
  // The three forms are for counts such as 1, 3 and 5, in the case that "назад" asks for:
  // "минуту", not "минута".
  savedMinutes: (minutes: number) =>
    `сохранено ${countWithPluralRu(minutes, "минуту", "минуты", "минут")} назад`,
  savedHours: (hours: number) =>
    `сохранено ${countWithPluralRu(hours, "час", "часа", "часов")} назад`,
  // `date` goes in as it comes, so the caller brings it in its final wording.
  savedOn: (date: string) => `сохранено ${date}`,

  trainersTitle: "Тренажёры",
  trainersAll: "Все",
  wordLabel: "Слово дня",
  wordMeaning: "Значение.",
  wordExample: "Пример.",
  wordWhy: "Зачем.",

  calendarTitle: "Календарь",
  calendarAll: "Весь месяц",
  calendarNearest: "Ближайшее",
  calendarRegistered: "вы записаны",
  calendarEmptyTitle: "Пока событий нет",
  calendarEmptyBody: "Когда появятся, они будут здесь",
  calendarError: "Не удалось загрузить календарь",
  monthSheetTitle: "Календарь на месяц",

  support: "Поддержка",
  social: "Тальса в соцсетях",
  weeklyRailLabel: "Ваша неделя",
} as const;
