/*
 * Turns a weekly report into the slides of the story and decides when that story is offered. One
 * choice of trainer, made from the report's next focus, feeds the last slide's title, text and
 * button as well as the hue, so they can't disagree. Day keys are handled as YYYY-MM-DD strings in
 * UTC. The week opened last is kept in device storage, apart from the report.
 */
import type { CriterionKey } from "../../api/schemas/criteria";
import type { WeeklyReport } from "../../api/schemas/weekly-report";
import type { BaseTrainerKey } from "../../api/trainers/start-now";
import { CRITERION_LABELS } from "../../api/trainers/trainer-constants";
import { daysCountText } from "../../core/plural-ru";
import { readStoredText, writeStoredText } from "../../core/storage";
import { TRAINER_HUE, type TrainerHue } from "../../ui/trainer-hue";
import { HOME_TRAINER_COPY } from "../../ui/trainer-names";
import { SUGGESTED_TRAINER_KEY } from "../suggested-trainer";

/* Last week, told in four slides. */

export type WeeklySlide =
  | { kind: "minutes"; eyebrow: string; minutes: number; text: string }
  | { kind: "growth"; eyebrow: string; big: string; text: string }
  | { kind: "quote"; eyebrow: string; quote: string | null; text: string }
  | {
      kind: "next";
      eyebrow: string;
      title: string;
      text: string;
      cta: string;
      /**
       * The key the start button hands on, already translated from the report's trainerId.
       */
      trainer: BaseTrainerKey;
    };

/**
 * The year slides borrow the minutes wording from here, so changing it changes both stories.
 */
export const WEEKLY_STORY_COPY = {
  minutesEyebrow: "Ваша неделя в Sanvel",
  minutes: (minutes: number) => `${minutes} мин`,
  // The count brings its own plural form: 4 gives "4 дня", 5 gives "5 дней".
  days: (days: number) => `Вы говорили ${daysCountText(days)} из 7.`,
  goalMet: "Цель недели выполнена.",
  growthText: "Рост по сравнению с четырьмя неделями до этой.",
  regularityEyebrow: "Регулярность",
  regularityBig: (days: number) => `${days} из 7`,
  regularityText: "Столько дней вы занимались на этой неделе.",
  quoteEyebrow: "Лучший момент недели",
  quoteText: "Фраза из вашего разбора. Она прозвучала сильно.",
  noQuoteText: "Запишите разбор — здесь появится ваша сильная фраза.",
  nextEyebrow: "На следующей неделе",
  nextTitle: (label: string, tip: string) => `${label}: ${tip}`,
  nextText: (trainer: string) => `Несколько минут в день в тренажёре «${trainer}».`,
  warmUpTitle: "Дикция: разминка перед речью",
  cta: "Начать",
} as const;

/**
 * The Record type asks for a tip for each criterion, so a new criterion key won't compile until it
 * has one here.
 */
const NEXT_FOCUS_TIPS: Readonly<Record<CriterionKey, string>> = {
  goalFit: "ведите речь к цели",
  clarity: "короче и яснее",
  structure: "тезис → пример → вывод",
  specificity: "факты и примеры",
  vocabulary: "точные слова вместо общих",
};

/**
 * The result has the same four kinds in the same order, whatever the report lacks; a missing value
 * changes a slide's content and does not remove it. With no best criterion, the growth slide shows
 * regularity, such as "4 из 7", where a delta of 7 would give "+7".
 */
export function buildWeeklyStorySlides(report: WeeklyReport): WeeklySlide[] {
  const copy = WEEKLY_STORY_COPY;
  const { minutes, practicedDays, goalDays, bestCriterion, bestQuote, nextFocus } = report;
  const days = copy.days(practicedDays);
  const trainer = weeklyStoryTrainer(report);
  // The goal counts as met when practised days equal it: 5 of 5 adds the sentence, 4 of 5 does
  // not. On the last slide, "tongue" gets the warm-up title even when a focus is present, since a
  // criterion's tip would not fit a diction exercise.
  return [
    {
      kind: "minutes",
      eyebrow: copy.minutesEyebrow,
      minutes,
      text: practicedDays >= goalDays ? `${days} ${copy.goalMet}` : days,
    },
    bestCriterion
      ? {
          kind: "growth",
          eyebrow: CRITERION_LABELS[bestCriterion.key],
          big: `+${bestCriterion.delta}`,
          text: copy.growthText,
        }
      : {
          kind: "growth",
          eyebrow: copy.regularityEyebrow,
          big: copy.regularityBig(practicedDays),
          text: copy.regularityText,
        },
    {
      kind: "quote",
      eyebrow: copy.quoteEyebrow,
      quote: bestQuote,
      text: bestQuote ? copy.quoteText : copy.noQuoteText,
    },
    {
      kind: "next",
      eyebrow: copy.nextEyebrow,
      title:
        nextFocus && trainer !== "tongue"
          ? copy.nextTitle(
              CRITERION_LABELS[nextFocus.criterion],
              NEXT_FOCUS_TIPS[nextFocus.criterion],
            )
          : copy.warmUpTitle,
      text: copy.nextText(HOME_TRAINER_COPY[trainer].title),
      cta: copy.cta,
      trainer,
    },
  ];
}

/** What to work on next week; diction when the report names nothing else. */
const weeklyStoryTrainer = ({ nextFocus }: WeeklyReport): BaseTrainerKey =>
  nextFocus && nextFocus.trainerId !== "tongue"
    ? SUGGESTED_TRAINER_KEY[nextFocus.trainerId]
    : "tongue";

/**
 * It goes through the same trainer choice as the last slide; a report without a focus therefore
 * gets the hue of "tongue".
 */
export const weeklyStoryHue = (report: WeeklyReport): TrainerHue =>
  TRAINER_HUE[weeklyStoryTrainer(report)];

/**
 * Parsing and adding both happen in UTC, so the local time zone and clock changes can't shift the
 * day. Days past the month's end carry over: 2024-02-26 plus 6 gives 2024-03-03. A key that is not
 * a valid date makes toISOString throw a RangeError.
 */
export function addDaysToDayKey(dayKey: string, days: number): string {
  const date = new Date(`${dayKey}T00:00:00Z`);
  date.setUTCDate(date.getUTCDate() + days);
  return date.toISOString().slice(0, 10);
}

/** For seven days, from the last one of the week it tells about; not for a week without practice. */
export function weeklyStoryDue(report: WeeklyReport | null, todayKey: string): boolean {
  // Either minutes or practised days is enough to count as practice; the story is withheld only
  // when both are zero or less.
  if (!report || (report.minutes <= 0 && report.practicedDays <= 0)) return false;
  const lastDay = addDaysToDayKey(report.weekStart, 6);
  // Comparing strings works because year, month and day are zero-padded and in that order;
  // todayKey must have the same form. For a last day of 2024-03-03, the final day is 2024-03-09.
  return todayKey >= lastDay && todayKey <= addDaysToDayKey(lastDay, 6);
}

const OPENED_KEY = "sanvel.home.weeklyStoryOpened.v1";

/** The first day of the week whose story was opened last. */
export const readWeeklyStoryOpened = () => readStoredText(OPENED_KEY);

/**
 * There is one slot, so marking a week replaces the one marked before.
 */
export const markWeeklyStoryOpened = (weekStart: string) => writeStoredText(OPENED_KEY, weekStart);
