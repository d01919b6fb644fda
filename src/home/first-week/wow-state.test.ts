/*
 * Checks the title, the button and the foot line that firstWeekWowState gives for different points
 * of the week, and which unlocks are announced together. The weeks come from the real
 * buildFirstWeek, so a change in its plan or titles shows up here too.
 */
import { expect, test } from "vitest";
import { ALL_TRAINERS } from "../v3/testing";
import { unlockKeys } from "./FirstWeekUnlocks";
import { buildFirstWeek, type FirstWeekInput } from "./first-week";
import { firstWeekWowState } from "./wow-state";

/**
 * Holds for one digit only; 10 would give a key with three digits for the day.
 */
const day = (number: number) => `2026-03-0${number}`;
type Day = Parameters<typeof firstWeekWowState>[1];

/**
 * By default today is the day after the last practised one, so the step is still ahead: days 2
 * gives March 1 and 2, with today March 3 and day 3.
 */
function stateOf(
  {
    days = 0,
    today = days + 1,
    ...change
  }: { days?: number; today?: number } & Partial<FirstWeekInput>,
  wowDay: Partial<Day> = {},
) {
  // The days carry no list of trainers, so a step is done as soon as its day was practised.
  const week = buildFirstWeek({
    firstWeek: { days: Array.from({ length: days }, (_, index) => day(index + 1)) },
    todayKey: day(today),
    trainers: ALL_TRAINERS,
    firstMinute: true,
    voiceWarmup: true,
    pendingImpromptu: false,
    d2: true,
    streak: null,
    ...change,
  });
  if (!week) throw new Error("There is no first week");
  return firstWeekWowState(week, { remind: null, tryToday: false, chosen: null, ...wowDay });
}

/**
 * Puts today on the last practised day, so that day is finished and the state looks to tomorrow.
 */
const done = (days: number) => ({ days, today: days });

// The states are computed while the table is built, before any case runs, so an error in stateOf
// fails the whole file.
test.each([
  [
    "the day's step",
    stateOf({ days: 2 }),
    "Экспромт",
    "Начать день 3 · 1 минута",
    "Завтра — Повтор с советом",
  ],
  [
    "the comparison on the last day",
    stateOf({ days: 6 }),
    "Сравните с первой фразой",
    "Записать фразу ещё раз",
    undefined,
  ],
  [
    "the trainer from the quiz, after the first minute",
    stateOf(done(1), { tryToday: true, chosen: "persuasion" }),
    "Убеждение",
    "Убеждение · 5 минут",
    "Завтра — Дикция",
  ],
  [
    "impromptu, when the quiz named none of the week's",
    stateOf(done(1), { tryToday: true, chosen: "retell" }),
    "Экспромт",
    "Экспромт · 1 минута",
    "Завтра — Дикция",
  ],
  [
    "what takes the place of diction, where that is off",
    stateOf(
      { ...done(1), trainers: ["trainer", "situation"] },
      { tryToday: true, chosen: "retell" },
    ),
    "Дикция",
    "Дикция · 1 минута",
    "Завтра — Дикция",
  ],
  [
    "tomorrow, with a reminder at an hour that is allowed",
    stateOf(done(3), { remind: "ask", remindHour: 18 }),
    "Повтор с советом",
    "Напомнить завтра в 18:00",
    "Ещё тренажёр",
  ],
  [
    "what today still lacks",
    stateOf(done(3), { tryToday: true }),
    "Повтор с советом",
    "Попробовать «Экспромт»",
    undefined,
  ],
  ["the end of the week", stateOf(done(7)), "Неделя пройдена", "Ещё тренажёр", undefined],
])("offers %s", (_name, state, title, cta, foot) => {
  // A state without a foot gives undefined, which the rows spell out.
  expect([state.title, state.cta, state.foot?.text]).toEqual([title, cta, foot]);
});

test("the weekly summary is announced only where nothing larger is", () => {
  // The summary is unlocked in both calls, but is listed only once league and year are off; trials
  // doesn't hold it back.
  const all = { league: true, year: true, trials: false, weekly: true };
  expect(unlockKeys(all)).toEqual(["league", "year"]);
  expect(unlockKeys({ ...all, league: false, year: false, trials: true })).toEqual([
    "trials",
    "weekly",
  ]);
});
