/*
 * Holds the Russian texts of the first week in three sets: the first wording, the second one that
 * replaces parts of it, and the short lines of the large card and its sheet. Texts that depend on
 * a day, an hour or a title are functions, and the rest are plain strings. Numbers that the rules
 * of practice also use, such as the days a league needs, come from their own modules, so the text
 * follows when a rule changes. Components choose between the first two sets by the d2 flag of the
 * week.
 */
import { streakStepLabel } from "../../api/schemas/progress";
import { LEAGUE_REQUIRED_DAYS } from "../../api/trainers/league-rules";
import { FIRST_CHALLENGE_LEVEL } from "../../api/trainers/level-keys";
import { RETELL_SIZES, TAKE_MAX_TEXT } from "../../api/trainers/trainer-constants";
import { formatHourLabel } from "../../core/dates-ru";
import { minutesWord } from "../../core/plural-ru";
import { inQuotes } from "../../core/quotes";
import type { TrainerKey } from "../../core/trainer-key";
import { fromLevelLabel } from "../../trainers/levels/locks";

/**
 * Lower case by Russian rules, for a label that starts with a capital but stands inside a line
 * here.
 */
const lower = (text: string) => text.toLocaleLowerCase("ru");

/** When people are reminded, unless the server allows other hours only. */
export const REMINDER_HOUR = 19;

/** What a day of the first week can ask for. */
export type FirstWeekStepKey =
  Exclude<TrainerKey, "voice_warmup"> | "first_minute" | "repeat" | "voice" | "summary";

/**
 * The shape of each entry in steps. There, satisfies makes a missing or misspelt key an error, and
 * the cast after it turns the exact texts into plain strings, so any key can be looked up in the
 * same way.
 */
interface StepCopy {
  title: string;
  task: string;
}

/** The first week: seven days of practice, counted from the first one. */
export const FIRST_WEEK_COPY = {
  sub: (day: number) => `День ${day} из 7 · ваша первая неделя`,
  eyebrow: (day: number) => `Сегодня · день ${day}`,
  why: "Одна короткая практика — и день засчитан",
  /** `title` is tomorrow's; the last day has none. */
  counted: (day: number, title?: string | null) =>
    title
      ? `День ${day} засчитан. Завтра — ${title}.`
      : "Первая неделя пройдена. Дальше — в своём темпе.",
  listTitle: "Первая неделя",
  listNote: "в конце — сравните с первой минутой",

  unlockTitle: "Откроется по ходу",
  unlockFoot: "Сначала — привычка. Остальное появится, когда пригодится.",
  unlocks: {
    league: { title: "Лига", when: `после ${LEAGUE_REQUIRED_DAYS} дней` },
    year: { title: "Ваш год", when: "после недели" },
    trials: { title: "Испытания", when: lower(fromLevelLabel(FIRST_CHALLENGE_LEVEL)) },
    weekly: { title: "Ваша неделя", when: "по воскресеньям" },
  },

  // The word for minutes has to agree with the number, so minutesWord picks the form.
  cta: (day: number, minutes: number) => `Начать день ${day} · ${minutes} ${minutesWord(minutes)}`,
  ctaMore: "Ещё тренажёр",
  // For screen readers, in place of the bars and figures that are hidden from them.
  barsLabel: (days: number) => `Пройдено дней: ${days} из 7`,
  stepDone: "сделано",
  stepNow: "сегодня",
  weekBadge: "Знак первой недели",

  homeScreenTitle: "Sanvel на экране «Домой»",
  homeScreenSub: "Ярлык рядом с приложениями — без поиска в Telegram",
  homeScreenCta: "Добавить",
  // The default holds for a missing hour only; an hour that is given, such as 18, is used as it
  // is.
  remindTitle: (hour = REMINDER_HOUR) => `Напомнить завтра в ${formatHourLabel(hour)}?`,
  remindSub: "Одно сообщение — чтобы не потерять серию",
  remindCta: "Да",
  // Short, as it states an hour already set and asks nothing.
  remindSet: (hour = REMINDER_HOUR) => `В ${formatHourLabel(hour)}`,
  remindDenied: "Telegram не разрешил боту писать — включите в настройках бота",

  steps: {
    first_minute: { title: "Первая минута", task: "о себе, с разбором" },
    tongue: { title: "Дикция", task: "одна карточка, 2 минуты" },
    trainer: { title: "Экспромт", task: "минута на случайную тему" },
    repeat: { title: "Повтор с советом", task: "ответ ещё раз, с одной правкой" },
    situation: { title: "Убеждение", task: "один короткий разговор" },
    voice: { title: "Голос и дыхание", task: "разминка 3 минуты" },
    speech: { title: "Выступление", task: "тезис, пример и вывод" },
    summary: { title: "Итог недели", task: "минута о себе — сравните с первой" },
    diagnosis: { title: "Самопрезентация", task: "минута о себе, с разбором" },
    retell: {
      title: "Пересказ",
      task: `прочитать и пересказать за ${RETELL_SIZES[1].retellSec} секунд`,
    },
    erudition: { title: "Словарный запас", task: "синонимы на букву" },
  } satisfies Record<FirstWeekStepKey, StepCopy> as Readonly<Record<FirstWeekStepKey, StepCopy>>,
} as const;

/**
 * An object and not three arguments, so that day, minutes and streak, all numbers, cannot be
 * swapped by mistake.
 */
interface DayWhy {
  day: number;
  minutes: number;
  streak?: number | null;
}

/**
 * Says why today's step is worth the time. The streak leads if there is one, then comes the time,
 * then the promise that the day will count.
 */
function dayWhy({ day, minutes, streak }: DayWhy): string {
  const time = `${minutes} ${minutesWord(minutes)}`;
  // On the first day there is no streak to speak of, so it is ignored. One minute becomes the
  // single word "Минута" without a number; with 3 minutes the number stays.
  if (day <= 1) return `${minutes === 1 ? "Минута" : time} — и день засчитан`;
  const base = `${time}, и день засчитан`;
  // Null, undefined and 0 all give the plain sentence. With a streak of 1 or more its label and a
  // colon go in front.
  return streak && streak >= 1 ? `${streakStepLabel(streak)}: ${base}` : base;
}

/** What the first week says instead while its second wording is on. */
export const FIRST_WEEK_D2_COPY = {
  // The no-break spaces hold the day and its number together, so a narrow line cannot end between
  // them.
  sub: (day: number) => `Первая неделя · день\u00a0${day}\u00a0из\u00a07`,
  why: dayWhy,
  // Stands above a title that already speaks of tomorrow, so it is what tells the reader that
  // today counts.
  doneEyebrow: (day: number) => `День ${day} засчитан`,
  // Takes tomorrow's title, not today's; the day card passes the step it has switched to.
  promiseTitle: (title: string) => `Завтра — ${title}`,
  // Also serves as the fallback of the lazy line on the day card, so it must work from the hour
  // and the channel alone.
  promiseAt: (hour: number, channel: string | null) => {
    // Only "push" speaks of a notification. Any other channel, null included, gets the words about
    // the bot.
    const promise = channel === "push" ? "Пришлю уведомление" : "Напомню в боте";
    return `${promise} в\u00a0${formatHourLabel(hour)}`;
  },
  // For a day that counts but has no reminder hour to name. The effort is optional, and its comma
  // goes with it: day 2 with "Экспромт" and null ends right after the title.
  countedNoHour: (day: number, title: string, effort?: string | null) =>
    `День ${day} засчитан. Завтра — ${title}${effort ? `, ${effort}` : ""}`,
  counted: "7 из 7 — неделя пройдена. Знак недели ваш.",
  listNote: "в 7-й день — сравните с первой записью",
  unlockFoot: "Откроется само, пока вы занимаетесь.",
  // Names today's step again, for a further try on a day that already counts.
  ctaTry: (title: string) => `Попробовать «${title}»`,

  homeScreenSub: "Открывать в одно касание, без поиска в Telegram",
  // The title comes first and the hour second, unlike remindTitle of the first wording, where the
  // hour is the first argument. Without a title, as after the last day, the question names the
  // hour alone.
  remindTitle: (title?: string | null, hour = REMINDER_HOUR) =>
    title
      ? `Завтра в ${formatHourLabel(hour)} — ${inQuotes(title)}. Напомнить?`
      : `Напомнить завтра в ${formatHourLabel(hour)}?`,
  remindSub: "Одно сообщение в боте. Отключить — одной кнопкой",
  // With 18 this reads "Напомню в 18:00", which the browser test looks for word for word.
  remindSet: (hour = REMINDER_HOUR) => `Напомню в ${formatHourLabel(hour)}`,
  remindDenied: "Sanvel пока не может вам писать. Разрешите в чате Sanvel",

  steps: {
    trainer: { title: "Экспромт", task: "минута на тему с барабана" },
    voice: { title: "Голос и дыхание", task: "дыхание и звук, 3 минуты" },
    situation: { title: "Убеждение", task: `уговорить собеседника, до ${TAKE_MAX_TEXT}` },
    diagnosisCompare: { title: "Самопрезентация", task: "минута о себе — сравните с первой" },
    erudition: { title: "Словарный запас", task: "сколько синонимов за минуту" },
  },
} as const;

/** The first week in short lines. */
export const FIRST_WEEK_LINE_COPY = {
  // The heading of the large card, so it names the week as well as the day.
  eyebrow: (day: number) => `Первая неделя · день\u00a0${day}`,
  // Shown when home passes no goal for the week; the total is fixed at seven.
  count: (days: number) => `${days} из 7 дней`,
  // The count stops at the goal: 6 practised days with a goal of 5 give "5 из 5 дней" and not 6
  // out of 5.
  goalCount: (days: number, goal: number) => `${Math.min(days, goal)} из ${goal} дней`,
  extra: "Ещё сегодня",
  // For a step that is still to be done today; counted below is its pair once the day is done.
  today: (day: number) => `Сегодня · день\u00a0${day}`,
  counted: (day: number) => `День ${day} засчитан`,
  tomorrowSuffix: "Завтра",
  // A label that names the step itself, where cta of the first wording names the day.
  startStep: (title: string, minutes: number) => `${title} · ${minutes} ${minutesWord(minutes)}`,
  // A command and not a question, since it labels the button that does it. At 18 it reads
  // "Напомнить завтра в 18:00", the name by which the test finds the button.
  remind: (hour = REMINDER_HOUR) => `Напомнить завтра в ${formatHourLabel(hour)}`,
  more: "Ещё тренажёр",
  // The same words as promiseTitle of the second wording, so a change to one leaves the other
  // behind.
  tomorrow: (title: string) => `Завтра — ${title}`,
  all: "Вся неделя",
  compareTitle: "Сравните с первой фразой",
  compareSub: "та же минута о себе — покажем, что изменилось",
  compareCta: "Записать фразу ещё раз",
  doneTitle: "Неделя пройдена",
  doneSub: "знак первой недели — ваш",
  sheetTitle: "Первая неделя",
  sheetCompare: "В 7-й день сравним с первой фразой.",
} as const;
