import { expect, test } from "vitest";
import type { PracticeProgress } from "../../api/schemas/progress";
import { addDaysToDayKey } from "../weekly/model";
import { rewardBarIndex, shouldCelebrateWeek, todayWeekBars, todayWeekCopy } from "./week";

const MONDAY = "2026-03-09";
const dayOf = (index: number) => addDaysToDayKey(MONDAY, index);

/** A week with these minutes on its first days; null is a day without practice. */
function weekWith(minutes: (number | null)[], streak = 0, goalDays: 3 | 5 | 7 = 3) {
  const practicedDays = minutes.filter((day) => day !== null).length;
  return {
    week: {
      days: Array.from({ length: 7 }, (_, index) => ({
        dayKey: dayOf(index),
        practiced: typeof minutes[index] === "number",
        minutes: minutes[index] ?? 0,
      })),
      practicedDays,
      goalDays,
      goalMet: practicedDays >= goalDays,
    },
    streak: { current: streak, longest: streak, freeMissRemaining: 0, carriedFrom: null },
    minutesThisWeek: 0,
    weeksGoalStreak: 0,
  } satisfies PracticeProgress;
}

test("every day of practice is well to be seen, and today stands out until it is one", () => {
  const bars = todayWeekBars(weekWith([0, 10, 45]), dayOf(3));
  expect(bars.map(({ state, scale }) => [state, scale])).toEqual([
    ["done", 0.45],
    ["done", 0.73],
    ["done", 1],
    ["today", 0.42],
    ["rest", 0.16],
    ["rest", 0.16],
    ["rest", 0.16],
  ]);
});

const HOUR = 3_600_000;
const now = Date.parse("2026-03-10T12:00:00Z");
const usual = { isNew: false, savedAt: null, now };

test.each([
  [
    "somebody new",
    weekWith([]),
    { ...usual, isNew: true },
    "Цель: 3 дня в неделю",
    "Изменить можно в профиле",
  ],
  ["a week on its way", weekWith([5, 5], 21), usual, "2 из 3 дней на этой неделе", "серия 21 день"],
  ["a broken streak", weekWith([5]), usual, "1 из 3 дней на этой неделе", "Начните серию сегодня"],
  [
    "a goal that is met",
    weekWith([5, 5, 5], 3),
    usual,
    "3 из 3 дней — цель недели выполнена",
    "серия 3 дня",
  ],
  [
    "a fresh copy",
    weekWith([5]),
    { ...usual, savedAt: now + HOUR },
    "1 из 3 дней на этой неделе",
    "сохранено только что",
  ],
  [
    "a copy of this hour",
    weekWith([5]),
    { ...usual, savedAt: now - HOUR + 1 },
    "1 из 3 дней на этой неделе",
    "сохранено 59 минут назад",
  ],
  [
    "a copy of today",
    weekWith([5]),
    { ...usual, savedAt: now - HOUR },
    "1 из 3 дней на этой неделе",
    "сохранено 1 час назад",
  ],
  [
    "an old copy",
    weekWith([5]),
    { ...usual, savedAt: now - 120 * HOUR },
    "1 из 3 дней на этой неделе",
    "сохранено 5 марта",
  ],
])("the week row speaks of %s", (_name, progress, options, title, sub) => {
  expect(todayWeekCopy(progress, options)).toEqual({ title, sub });
});

test("the goal is celebrated once, on the day that met it", () => {
  const bars = todayWeekBars(weekWith([5, 5, null, 5]), dayOf(3));
  expect(rewardBarIndex(bars, dayOf(3))).toBe(3);
  expect(rewardBarIndex(bars, dayOf(5))).toBe(3);
  expect(rewardBarIndex(bars, dayOf(1))).toBe(1);
  expect(rewardBarIndex(todayWeekBars(weekWith([]), MONDAY), MONDAY)).toBe(-1);

  const met = { goalMet: true, savedCopy: false, weekStart: MONDAY, celebratedWeek: null };
  expect(shouldCelebrateWeek(met)).toBe(true);
  expect(shouldCelebrateWeek({ ...met, celebratedWeek: MONDAY })).toBe(false);
  expect(shouldCelebrateWeek({ ...met, savedCopy: true })).toBe(false);
});
