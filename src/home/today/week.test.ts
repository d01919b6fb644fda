/*
 * Checks the week row on home: the height of its bars, its two lines of text, and when and on
 * which bar the met goal is celebrated. Progress comes from `progressWith`, where practised days
 * are given as indexes counted from Monday.
 */
import { expect, test } from "vitest";
import { progressWith } from "../sample-progress";
import { addDaysToDayKey } from "../weekly/model";
import { rewardBarIndex, shouldCelebrateWeek, todayWeekBars, todayWeekCopy } from "./week";

const MONDAY = "2026-03-09";
const dayOf = (index: number) => addDaysToDayKey(MONDAY, index);

test("a bar is at least 0.45 high on a day of practice, and today has one of its own before that", () => {
  const { week, ...progress } = progressWith({ practiced: [0, 1, 2] });
  // 0 minutes give the floor of 0.45; 10 give 45 + 27.5 = 72.5, rounded to 0.73; 45 would go
  // beyond 100 and are capped at 1.
  const days = week.days.map((day, index) => ({ ...day, minutes: [0, 10, 45][index] ?? 0 }));
  const bars = todayWeekBars({ ...progress, week: { ...week, days } }, dayOf(3));
  expect(bars.map(({ state, scale }) => `${state} ${scale}`)).toEqual([
    "done 0.45",
    "done 0.73",
    "done 1",
    "today 0.42",
    "rest 0.16",
    "rest 0.16",
    "rest 0.16",
  ]);
});

const HOUR = 3_600_000;
const now = Date.parse("2026-03-10T12:00:00Z");
const week = (practiced: number[], current = 0) => progressWith({ practiced, streak: { current } });

test.each([
  [week([]), { isNew: true }, "Цель: 3 дня в неделю", "Изменить можно в профиле"],
  [week([]), {}, "0 из 3 дней на этой неделе", "Начните серию сегодня"],
  [week([0, 1], 21), {}, "2 из 3 дней на этой неделе", "серия 21 день"],
  [week([0, 1, 2], 3), {}, "3 из 3 дней — цель недели выполнена", "серия 3 дня"],
])("the week row reads %#", (progress, options, title, sub) => {
  const copy = todayWeekCopy(progress, { isNew: false, savedAt: null, now, ...options });
  expect(copy).toEqual({ title, sub });
});

// A negative age, from a copy stamped an hour ahead of the clock, counts as just now. One
// millisecond short of an hour still rounds down to 59 minutes, and 120 hours before 10 March is 5
// March.
test.each([
  [-HOUR, "сохранено только что"],
  [HOUR - 1, "сохранено 59 минут назад"],
  [HOUR, "сохранено 1 час назад"],
  [120 * HOUR, "сохранено 5 марта"],
])("a copy that is %i ms old says so", (age, sub) => {
  const copy = todayWeekCopy(week([0]), { isNew: false, savedAt: now - age, now });
  expect(copy.sub).toBe(sub);
});

test("the goal is celebrated once, on the day that met it", () => {
  const bars = todayWeekBars(week([0, 1, 3]), dayOf(3));
  expect(rewardBarIndex(bars, dayOf(3))).toBe(3);
  // Day 5 has no practice, so the last day that has takes over.
  expect(rewardBarIndex(bars, dayOf(5))).toBe(3);
  expect(rewardBarIndex(bars, dayOf(1))).toBe(1);
  expect(rewardBarIndex(todayWeekBars(week([]), MONDAY), MONDAY)).toBe(-1);

  // The base case passes; each line below it changes one field that must prevent the celebration.
  const met = { goalMet: true, savedCopy: false, weekStart: MONDAY, celebratedWeek: null };
  expect(shouldCelebrateWeek(met)).toBe(true);
  expect(shouldCelebrateWeek({ ...met, celebratedWeek: MONDAY })).toBe(false);
  expect(shouldCelebrateWeek({ ...met, savedCopy: true })).toBe(false);
});
