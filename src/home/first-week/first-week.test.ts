/*
 * Checks how buildFirstWeek counts days, sets the state of each step, fills the plan when trainers
 * or switches are off, and when it gives null. The tests lay their changes over one shared input
 * through weekOf, which throws on null, so the cases that expect null call buildFirstWeek
 * directly. The states of the seven steps are joined into one string, so a single comparison
 * covers both their values and their order.
 */
import { expect, test } from "vitest";
import { buildFirstWeek, type FirstWeekInput, type FirstWeekModel } from "./first-week";

const D1 = "2026-03-02";
const D2 = "2026-03-03";
const LATER = "2026-03-05";

const member: FirstWeekInput = {
  firstWeek: { days: [] },
  todayKey: D1,
  trainers: ["tongue", "trainer", "diagnosis", "situation", "speech"],
  firstMinute: true,
  voiceWarmup: true,
  pendingImpromptu: false,
  d2: false,
  streak: null,
};

function weekOf(change: Partial<FirstWeekInput>): FirstWeekModel {
  const week = buildFirstWeek({ ...member, ...change });
  // Throwing narrows the type for the callers and stops a test at once when a week is missing.
  if (!week) throw new Error("There is no first week");
  return week;
}

const states = ({ steps }: FirstWeekModel) => steps.map(({ state }) => state).join(" ");

test("a newcomer has seven steps ahead and begins with the first minute", () => {
  const week = weekOf({});
  expect(week).toMatchObject({ day: 1, done: 0, practicedToday: false, tomorrow: null });
  expect(states(week)).toBe("now next next next next next next");
  expect(week.steps.map(({ title, minutes }) => `${title}, ${minutes}`)).toEqual([
    "Первая минута, 1",
    "Дикция, 2",
    "Экспромт, 1",
    "Повтор с советом, 1",
    "Убеждение, 5",
    "Голос и дыхание, 3",
    "Итог недели, 1",
  ]);
  expect(week.today.target).toEqual({ kind: "first_minute" });
});

test("days are counted by practice: whoever skips some finds the next step waiting", () => {
  // Out of order and with a double on purpose: the days are made unique and sorted before they are
  // counted, so this is two days of practice, not three.
  const firstWeek = { days: [D2, D1, D1] };
  const today = weekOf({ firstWeek, todayKey: D2 });
  expect(today).toMatchObject({
    day: 2,
    done: 2,
    practicedToday: true,
    tomorrowEffort: "1 минута",
  });
  expect(today.tomorrow?.title).toBe("Экспромт");
  expect(states(today)).toBe("done done next next next next next");

  // LATER is not among the practised days, so the day is 2 + 1 = 3, although March 4 was skipped.
  const afterABreak = weekOf({ firstWeek, todayKey: LATER });
  expect(afterABreak).toMatchObject({ day: 3, tomorrow: null, tomorrowEffort: null });
  expect(afterABreak.today).toMatchObject({ title: "Экспромт", state: "now" });
});

test("a day with another trainer counts, but its own step remains to be done", () => {
  // "impromptu" is the server's name for "trainer". The second step looks for "tongue" on D2,
  // doesn't find it, and stays "now" because D2 is today.
  const trainers = { [D1]: ["first_minute"], [D2]: ["impromptu"] };
  const firstWeek = { days: [D1, D2], trainers };
  const week = weekOf({ firstWeek, todayKey: D2 });
  // The bars go by the number of days alone, so both are done even though the second step is not.
  expect(week.bars.filter((bar) => bar === "done")).toHaveLength(2);
  expect(week.today).toMatchObject({ title: "Дикция", state: "now" });
  expect(states(week)).toBe("done now next next next next next");
  expect(weekOf({ firstWeek, todayKey: LATER }).day).toBe(3);

  // The first minute counts on whichever day it was recorded.
  const late = { days: [D1, D2], trainers: { [D1]: ["tongue"], [D2]: ["first_minute", "tongue"] } };
  expect(states(weekOf({ firstWeek: late, todayKey: D2 }))).toMatch(/^done done next/);
  // No day lists the first minute, and D1 is not today, so its step falls to "next" while the
  // later one is done.
  const never = { days: [D1, D2], trainers: { [D2]: ["tongue"] } };
  expect(states(weekOf({ firstWeek: never, todayKey: D2 }))).toMatch(/^next done next/);
});

test("the week ends with its seventh day of practice", () => {
  const days = [1, 2, 3, 4, 5, 6, 7].map((day) => `2026-03-0${day}`);
  // Day 7 is practised and there is no eighth step, hence no tomorrow.
  const last = weekOf({ firstWeek: { days }, todayKey: "2026-03-07" });
  expect(last).toMatchObject({ day: 7, tomorrow: null, tomorrowEffort: null, compareOnDay7: true });
  // An eighth date makes the day 7 + 1 = 8, past the end of the plan.
  expect(buildFirstWeek({ ...member, firstWeek: { days }, todayKey: "2026-03-08" })).toBeNull();
  expect(buildFirstWeek({ ...member, firstWeek: null })).toBeNull();
  expect(buildFirstWeek({ ...member, trainers: [] })).toBeNull();
});

test("a trainer that is off leaves its day to another one", () => {
  // With diagnosis, situation and speech off too, five of the seven steps go to "trainer" but keep
  // the key of their day, and with it the title.
  const week = weekOf({ trainers: ["tongue", "trainer"], firstMinute: false, voiceWarmup: false });
  expect(week.steps.map(({ key, mascot }) => `${key}: ${mascot}`)).toEqual([
    "first_minute: trainer",
    "tongue: tongue",
    "trainer: trainer",
    "repeat: trainer",
    "situation: trainer",
    "voice: trainer",
    "summary: trainer",
  ]);
  expect(week.compareOnDay7).toBe(false);
  // Without "trainer" the first trainer that is on steps in, and "tongue" takes 2 minutes instead
  // of 1.
  expect(weekOf({ trainers: ["tongue"] }).steps[2]).toMatchObject({ mascot: "tongue", minutes: 2 });
  expect(weekOf({ voiceWarmup: false }).steps[5]).toMatchObject({ key: "speech", minutes: 5 });
  expect(weekOf({ pendingImpromptu: true }).steps[3]?.target).toEqual({ kind: "continue" });
});

test("the second wording changes three lines and no title", () => {
  const [before, after] = [weekOf({}), weekOf({ d2: true })];
  expect(after.steps.map(({ title }) => title)).toEqual(before.steps.map(({ title }) => title));
  // Steps are compared by position, which holds because the wording changes neither their number
  // nor their order.
  const reworded = after.steps.filter(({ task }, index) => task !== before.steps[index]?.task);
  expect(reworded.map(({ key }) => key)).toEqual(["trainer", "situation", "voice"]);
});
