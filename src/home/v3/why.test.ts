/*
 * Checks the explanation of the day's recommendation against views made by the real builder, not
 * written by hand. A change in how the view is chosen can therefore fail these tests as well. They
 * cover the lead sentence, the rule marked as current and the list of rules.
 */
import { expect, test } from "vitest";
import type { WeakestCriterion } from "../../practice/history/weakest-criterion";
import type { TodayInput } from "../today/view";
import { nameOf, todayViewOf } from "./testing";
import { buildTodayWhy, type TodayWhyInput } from "./why";

const weakest: WeakestCriterion = { criterion: "clarity", score: 54, trainerId: "diagnosis" };
/**
 * 7 hours and 5 minutes in milliseconds, 25,500,000, which the second-attempt case expects to read
 * back as hours and minutes.
 */
const evening = { streak: 5, msLeft: (7 * 60 + 5) * 60_000, freeMiss: false };
const pending = { trainer: "trainer", topic: "Отпуск", freeAnalysis: true } as const;
/**
 * Both analyses of the day are used up, which is meant to turn the recommendation into the "limit"
 * view.
 */
const spent = { counters: { diagnosis: { used: 2, limit: 2, remaining: 0, period: "day" } } };

/**
 * Feeds the same facts of the day to the view and to the explanation, so the two can't contradict
 * each other. The streak is separate: it is null unless `more` sets it.
 */
const explain = (day: Partial<TodayInput>, more: Partial<TodayWhyInput> = {}) =>
  buildTodayWhy({
    view: todayViewOf(day),
    nameOf,
    weakest: day.weakest ?? null,
    evening: day.evening ?? null,
    pending: day.pending ?? null,
    goalChosen: day.goalChosen ?? false,
    goalKey: day.goalKey,
    streak: null,
    ...more,
  });

// The columns are the case name, the facts of the day, extra input for the explanation, the id of
// the current rule and the exact lead. An undefined rule means that none is marked, as when
// offline or done. The streaks of 21 and 5 also exercise two Russian plural forms, and a streak of
// 0 must leave the series out of the sentence.
test.each<[string, Partial<TodayInput>, Partial<TodayWhyInput>, string | undefined, string]>([
  [
    "offline",
    { offline: true },
    {},
    undefined,
    "Нет сети. Карточки дикции работают и без неё, а разборы вернутся, когда сеть появится.",
  ],
  [
    "offline without diction",
    { offline: true, trainers: [] },
    {},
    undefined,
    "Нет сети. Тренажёры откроются, когда она появится.",
  ],
  [
    "practised",
    { practicedToday: true },
    { streak: 21 },
    undefined,
    "Сегодня вы уже занимались — день засчитан, серия 21 день. Хотите ещё — вот что можно сделать сегодня.",
  ],
  [
    "all done",
    { practicedToday: true, trainers: [] },
    { streak: 0 },
    undefined,
    "Сегодня вы уже занимались — день засчитан. Завтра после 05:00 по Москве можно продолжить.",
  ],
  [
    "a streak at risk",
    { evening },
    {},
    "streak",
    "Сегодня ещё не было практики. Одна карточка дикции до 05:00 сохранит серию.",
  ],
  [
    "a second attempt that saves the streak, too",
    { pending, evening },
    {},
    "continue",
    "В тренажёре «Экспромт» осталась вторая попытка на тему «Отпуск». Со второго раза слышно, что изменилось. Она же сохранит серию — 5 дней, до 05:00 по Москве осталось 7\u00a0ч\u00a05\u00a0мин.",
  ],
  [
    "the first minute",
    { firstMinuteEligible: true },
    {},
    "first",
    "Вы ещё не записывали речь. Минута о себе бесплатная — разбор покажет, с чего начать.",
  ],
  [
    "the first step",
    { hasHistory: false },
    {},
    "first",
    "Разборов пока нет. «Экспромт» — минута на случайную тему, с него проще всего начать.",
  ],
  [
    "the weakest score",
    { weakest },
    {},
    "weakest",
    "В последнем разборе «Ясность» — 54 из 100, ниже других. «Самопрезентация» тренирует как раз это.",
  ],
  [
    "a chosen goal",
    { goalChosen: true, goalKey: "public" },
    {},
    "goal",
    "Вы выбрали цель «Выступления» — для неё подходит «Экспромт».",
  ],
])("explains %s", (_name, day, more, rule, lead) => {
  const why = explain(day, more);
  expect(why.lead).toBe(lead);
  // `find` gives undefined when no rule is current, which is why the table uses undefined and not
  // null.
  expect(why.rules.find(({ current }) => current)?.id).toBe(rule);
});

// The lead speaks of the limit, but the mark stays on "weakest": the view keeps the rule it was
// based on.
test("a spent analysis explains itself, under the rule that had chosen", () => {
  const why = explain({ weakest, quotas: spent as TodayInput["quotas"] });
  expect(why.lead).toMatch(/^Разборы на сегодня закончились\. «Экспромт» без разбора/);
  expect(why.rules.find(({ current }) => current)?.id).toBe("weakest");
});

test("all rules are listed, also those that nothing is known for", () => {
  // Compares the whole array, so the order is tested as well. With no facts given, the last two
  // rules fall back to their texts for a missing analysis and goal.
  expect(explain({}).rules.map(({ title, detail }) => `${title}: ${detail}`)).toEqual([
    "Незаконченная попытка: вторая запись той же темы",
    "Серия под угрозой: вечером — одна минута, чтобы её не потерять",
    "Первый шаг: первая запись, пока разборов нет",
    "Главное из последнего разбора: появится после первого разбора",
    "Ваша цель: пока не выбрана",
  ]);
});
