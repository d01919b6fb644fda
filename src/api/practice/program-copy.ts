/*
 * Holds the Russian texts of the program, with small functions where a number or a criterion goes
 * into the sentence. A focus arrives as a pair of criterion keys, and each key is turned into the
 * word form its sentence needs, so callers pass keys and not words. The length of the program
 * comes from PROGRAM_DAYS wherever it is named.
 */
import type { CriterionKey } from "../schemas/criteria";
import { PROGRAM_DAYS } from "../schemas/program";
import { CRITERION_LABELS } from "../trainers/trainer-constants";

/* The program's texts lie here because the first minute and the profile speak of it too. */

type Focus = readonly [CriterionKey, CriterionKey];

/**
 * «Подтянем» takes the accusative, so «структура» must become «структуру». The Record type refuses
 * to compile when a criterion has no form here.
 */
const ACCUSATIVES: Record<CriterionKey, string> = {
  goalFit: "цель",
  clarity: "ясность",
  structure: "структуру",
  specificity: "конкретику",
  vocabulary: "словарь",
};

const criterionAccusative = (key: CriterionKey) => ACCUSATIVES[key];
/**
 * Labels start with a capital, but here they stand inside a sentence: «Цель» becomes «цель».
 */
const lowerLabel = (key: CriterionKey) => CRITERION_LABELS[key].toLowerCase();

/**
 * The word «дней» is fixed and fits a length such as 14; with 21 the grammar would ask for «день».
 */
const TITLE = `Программа на ${PROGRAM_DAYS} дней`;

export const PROGRAM_COPY = {
  title: TITLE,
  offerTitle: TITLE,
  // For structure and specificity the sentence ends in «подтянем структуру и конкретику».
  offerBody: ([first, second]: Focus) =>
    `Три коротких шага в день: подтянем ${criterionAccusative(first)} и ${criterionAccusative(second)}.`,
  offerCta: "Собрать программу",
  loading: "Загружаем…",
  building: "Собираем программу…",
  buildError: "Не получилось собрать программу. Попробуйте ещё раз.",
  noAnalysis: "Сначала запишите минуту о себе — программа собирается из её разбора.",
  noAnalysisCta: "Записать минуту",
  empty: "Программа ещё не собрана. Она появится после первой минуты.",
  loadError: "Не удалось загрузить программу.",
  retry: "Повторить",
  back: "На главную",
  todayLabel: "Сегодня",
  dayLabel: (day: number) => `День ${day}`,
  focusLine: ([first, second]: Focus) =>
    `Работаем над: ${lowerLabel(first)} и ${lowerLabel(second)}`,
  progressLine: (days: number) => `${days} из ${PROGRAM_DAYS} дней сделано`,
  // The hour is plain text, not computed, so a change of the time when days open has to be made
  // here too.
  upcoming: (day: number) => `Откроется на ${day}-й день, в 05:00 по Москве`,
  dayDone: "День сделан",
  stepDone: "Сделано",
  openStep: "Открыть",
  repeatBadge: "Повторная минута",
  repeatIntro: "Запишите минуту о себе ещё раз — сравним с началом программы.",
  repeatCta: "Записать минуту",
  repeatDone: "Минута записана",
  compareTitle: "Было → стало",
  // Worded for a rise only; a fall or a standstill has its own texts below.
  compareUp: (points: number) => `Балл вырос на ${points}`,
  compareFlat: "Балл почти не изменился — посмотрите, что уже лучше",
  compareDown: "Балл ниже — так бывает, посмотрите, что уже лучше",
  /** Where nothing is better. */
  compareFlatOnly: "Балл почти не изменился — сравните две записи",
  compareDownOnly: "Балл ниже — так бывает, сравните две записи",
  finished: "Программа пройдена. Следующую можно собрать после новой минуты о себе.",
  stepReturnHint: "Шаг засчитывается, когда вы возвращаетесь из тренажёра.",
  profileRow: "Моя программа",
};
