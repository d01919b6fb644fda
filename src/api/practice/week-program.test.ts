/*
 * Checks how a week from the server is cleaned into seven known days, how the favourite takes its
 * slot, and how the days of the first week are numbered. A faulty week is compared with the whole
 * of DEFAULT_WEEK_SCHEDULE, because one bad day costs the server all of them.
 */
import { expect, test } from "vitest";
import { firstWeekDayNumber, streakStepLabel } from "../schemas/progress";
import {
  cleanWeekSchedule,
  DEFAULT_WEEK_SCHEDULE,
  quoteTrainerTitles,
  resolveWeekSchedule,
} from "./week-program";

test("the server's week replaces ours day by day", () => {
  // Spin turns into impromptu and merges with the one after it, and tongue goes, so three slots
  // leave one. The empty day 2 stays empty instead of taking ours.
  expect(
    cleanWeekSchedule({ version: 2, days: { 1: ["spin", "impromptu", "tongue"], 2: [] } }),
  ).toEqual({ ...DEFAULT_WEEK_SCHEDULE, 1: ["impromptu"], 2: [] });
});

test.each([
  ["four trainers a day", { days: { 1: ["retell", "speech", "persuasion", "diagnosis"] } }],
  ["an eighth day", { days: { 1: ["retell"], 8: ["retell"] } }],
  ["an unknown trainer", { days: { 1: ["chess"] } }],
  ["no days", { days: {} }],
  ["nothing", null],
])("with %s our own week stays", (_, week) => {
  expect(cleanWeekSchedule(week)).toEqual(DEFAULT_WEEK_SCHEDULE);
});

test("the last day has room for the favourite", () => {
  expect(resolveWeekSchedule(DEFAULT_WEEK_SCHEDULE, "retell")[7]).toEqual(["erudition", "retell"]);
  expect(resolveWeekSchedule(DEFAULT_WEEK_SCHEDULE, "erudition")[7]).toEqual(["erudition"]);
  expect(resolveWeekSchedule({ 7: ["favorite"] })).toMatchObject({ 1: [], 7: [] });
});

test.each([
  [2, "2026-03-12", 3],
  [3, "2026-03-03", 3],
  [7, "2026-03-07", 7],
  [7, "2026-03-12", null],
])("after %d days of practice, %s is day %j of the first week", (count, today, number) => {
  // One zero before the digit makes real dates for up to nine days only.
  const days = Array.from({ length: count }, (_, index) => `2026-03-0${index + 1}`);
  expect(firstWeekDayNumber({ days }, today)).toBe(number);
});

test("a streak shows its next step, and trainers their titles", () => {
  expect(streakStepLabel(-2)).toBe("Серия 0 → 1");
  expect(quoteTrainerTitles(["impromptu", "retell"])).toBe("«Экспромт» и «Пересказ»");
});
