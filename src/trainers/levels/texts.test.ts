/*
 * Pins down the wording for levels: headlines, ladder, counts, what is left, and the note after a
 * take. Rows go through the same parser as server data, so the tables list just the fields that
 * differ from a common level 2 row.
 */
import { expect, test } from "vitest";
import { parseTrainerLevelRow } from "./api";
import { levelRemainingLine, remainingIsSelfReported } from "./remaining";
import {
  ladderLevels,
  levelHeadline,
  levelLastTakeNote,
  levelShortHeadline,
  newLevelsPhrase,
  percentOf,
  requirementCountText,
  trialStateText,
} from "./texts";

/**
 * The share 0.456 shows that percentages are rounded: it reads 46% below.
 */
const rowWith = (fields: object) =>
  parseTrainerLevelRow(
    {
      trainer: "trainer",
      title: "Экспромт",
      level: 2,
      tier: "Уверенно",
      progress: 0.456,
      next: { level: 3, tier: "Свободно" },
      ...fields,
    },
    2,
  );

// In the last row a next level exists, yet the master's title stands in for the percentage, as
// level 5 has left the regular path.
test.each([
  [{}, "До «Свободно» — 46%", "До уровня 3 — 46%"],
  [{ next: null }, "Высший уровень", "Высший уровень"],
  [
    { level: 5, masterTitle: "Мастер экспромта", next: { level: 6, tier: "Гуру" } },
    "Мастер экспромта",
    "Мастер экспромта",
  ],
])("with %o the headline is %s, in short %s", (fields, headline, short) => {
  expect(levelHeadline(rowWith(fields))).toBe(headline);
  expect(levelShortHeadline(rowWith(fields))).toBe(short);
});

test("the ladder ends with the master until the level above him is in sight", () => {
  expect(ladderLevels(rowWith({ level: 4 }))).toEqual([1, 2, 3, 4, 5]);
  expect(ladderLevels(rowWith({ level: 5, next: { level: 6, tier: "Гуру" } }))).toHaveLength(6);
});

test("counts and shares read well at their ends", () => {
  // 1.7 and -0.2 are clamped, 0.005 is half a percent and rounds up to 1, and NaN counts as 0.
  expect([1.7, -0.2, 0.005, Number.NaN].map(percentOf)).toEqual([100, 0, 1, 0]);
  // 11 takes the form for many although it ends in 1, while 21 takes the singular.
  expect([1, 3, 11, 21].map(newLevelsPhrase)).toEqual([
    "1 новый уровень",
    "3 новых уровня",
    "11 новых уровней",
    "21 новый уровень",
  ]);
  expect(requirementCountText({ soon: true, have: 0, need: 3 })).toBe("Скоро");
  expect(requirementCountText({ soon: true, have: 1, need: 3 })).toBe("1 из 3");
  const open = { state: "open", usedToday: false, have: 1, need: 3 } as const;
  expect(trialStateText(open)).toBe("1 из 3");
  // A trial that needs a single success shows its state, as "0 из 1" would tell little.
  expect(trialStateText({ ...open, need: 1 })).toBe("Открыто");
  expect(trialStateText({ ...open, usedToday: true })).toBe("Сегодня уже было");
});

const DAYS = { id: "3.days", label: "Дни практики", have: 2, need: 5 };
const TRIAL = { id: "3.trial", label: "Две минуты", state: "open", have: 1, need: 3 };
const DONE = { ...DAYS, have: 5 };

// DONE is passed over, then DAYS leaves 5 - 2 = 3. A requirement that is soon, or a row without a
// next level, leaves no line at all.
test.each([
  [{ reqs: [DONE, DAYS] }, "Ещё 3 · Дни практики"],
  [{ reqs: [{ ...DAYS, selfReported: true }] }, "Ещё 3 · Дни практики (по вашей оценке)"],
  [{ reqs: [{ ...DAYS, soon: true }] }, null],
  [{ reqs: [DAYS], next: null }, null],
  [{ reqs: [DONE], trial: TRIAL }, "Две минуты · осталось 2"],
  [{ reqs: [DONE], trial: { ...TRIAL, state: "soon" } }, null],
])("what is left of %o: %s", (fields, line) => {
  const row = rowWith(fields);
  expect(levelRemainingLine(row)).toBe(line);
  // The flag has to agree with the mark in the line; a null line stands for false.
  expect(remainingIsSelfReported(row)).toBe(line?.includes("по вашей оценке") ?? false);
});

/**
 * A take given a reason is one that did not count.
 */
const last = (id: string, reason?: string) => ({
  last: { id, at: "2026-03-09T12:00:00Z", counted: !reason, reason },
});

// The earlier row always ends with take "old", so a reason on that same id is old news and the
// headline stays. For "nothing_new" a note on the open requirement decides between the explanation
// and the headline.
test.each([
  ["that counted", last("new"), "До уровня 3 — 46%"],
  ["that was known before", last("old", "text_answer"), "До уровня 3 — 46%"],
  ["that was written", last("new", "text_answer"), "В уровень идёт ответ голосом"],
  ["that added nothing", { ...last("new", "nothing_new"), reqs: [DAYS] }, "До уровня 3 — 46%"],
  [
    "that added nothing to what is explained",
    { ...last("new", "nothing_new"), reqs: [DONE, { ...DAYS, note: "За пять недель" }] },
    "Дни практики — За пять недель",
  ],
])("after a take %s", (_, fields, note) => {
  expect(levelLastTakeNote(rowWith(fields), rowWith(last("old")))).toBe(note);
});
