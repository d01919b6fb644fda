/*
 * Checks the texts and counts that levelPathModel makes of a trainer's row, without drawing
 * anything. modelOf puts a test's changes into the row from levelRow and builds the model, while
 * step, trial and challenge make the pieces of those changes. Challenges are on throughout; the
 * rules are version 3 and a trial can't be started from the sheet unless a test says otherwise.
 */
import { expect, test } from "vitest";
import { levelRow } from "../testing";
import { levelPathModel } from "./path-model";

const modelOf = (changes: object, rulesVersion = 3, canStart = false) =>
  levelPathModel(levelRow(changes, rulesVersion), { challengesOn: true, canStart });

/**
 * The need is 5 unless more changes it, so a have of 5 makes a finished step and 1 an unfinished
 * one.
 */
const step = (id: string, have: number, more = {}) => ({
  id,
  label: "С сервера",
  have,
  need: 5,
  ...more,
});
const trial = (state: string, more = {}) => ({
  id: "3.trial",
  label: "Испытание",
  state,
  need: 1,
  ...more,
});
/**
 * With live off it stands for a challenge that the app lacks. have is the length of the streak so
 * far, out of 3.
 */
const challenge = (status: string, targetLevel: number, live = true, have = 0) => ({
  next: { status, targetLevel, streak: { have, need: 3 } },
  challenges: [{ targetLevel, name: "Минута", task: "Говорите минуту.", live }],
});

test.each([
  [
    3,
    "Свободно · 10 дней практики",
    "Мастер · 35 дней практики · Две минуты, без подсказок · обычно ≈ 4 месяца",
    "Гуру · 40 дней после «Мастера» · Тема и сторона спора — с барабана · обычно ≈ 8 месяцев",
  ],
  [
    2,
    "Свободно · 5 дней практики",
    "Мастер · 12 дней практики · Две минуты, без подсказок · обычно ≈ 2 месяца",
    "Гуру · испытание после «Мастера» · Тема и сторона спора — с барабана",
  ],
])("the ladder's captions under rules %i", (rulesVersion, first, fifth, sixth) => {
  // The rungs start at level 1, so index 4 is the fifth level and index 5 the sixth.
  const { firstCaption, rungs } = modelOf({}, rulesVersion);
  expect([firstCaption, rungs[4]?.caption, rungs[5]?.caption]).toEqual([first, fifth, sixth]);
});

// In the first case a and b are unfinished, and with the locked trial they make 3 steps and 3
// segments. A finished step leaves the count but keeps its segment, so one open trial goes with 2
// segments. A finished trial keeps none.
test.each([
  [
    "a step that comes soon isn't counted, a locked trial is",
    { reqs: [step("a", 1), step("b", 0), step("c", 0, { soon: true })], trial: trial("locked") },
    "3 шага до «Свободно»",
    3,
  ],
  [
    "only the trial is left",
    { reqs: [step("a", 5)], trial: trial("open", { usedToday: true }) },
    "1 испытание до «Свободно»",
    2,
  ],
  [
    "a locked trial is a step",
    { reqs: [step("a", 5)], trial: trial("locked") },
    "1 шаг до «Свободно»",
    2,
  ],
  [
    "all is done",
    { reqs: [step("a", 5)], trial: trial("done") },
    "✓ Всё готово — «Свободно» откроется после занятия",
    1,
  ],
  [
    "a challenge that the app lacks",
    { reqs: [step("a", 1)], challenge: challenge("open", 3, false) },
    "1 шаг до «Свободно»",
    1,
  ],
])("the goal: %s", (_, changes, words, segmentCount) => {
  const { goal, segments } = modelOf(changes);
  expect(`${goal?.num} ${goal?.words}`).toBe(words);
  expect(segments).toHaveLength(segmentCount);
});

// In the last case the challenge aims at level 4 while the next level is 3, so the row's own trial
// is described instead. Its name is the part of the label after the colon, with a capital letter.
test.each([
  [
    { challenge: challenge("open", 3) },
    "Испытание «Минута»",
    "Можно сегодня",
    "Говорите минуту. Начать можно на первом экране тренажёра.",
  ],
  [
    { challenge: challenge("pending", 3, true, 2) },
    "Испытание «Минута»",
    "Начато",
    "Говорите минуту. Подряд: 2 из 3.",
  ],
  [
    { challenge: challenge("open", 3, false) },
    "Испытание «Минута»",
    "Скоро",
    "Говорите минуту. Пока испытания нет, уровень откроется по шагам.",
  ],
  [
    {
      challenge: challenge("open", 4),
      trial: trial("open", {
        id: "new",
        label: "Испытание мастера: пять дней подряд",
        usedToday: true,
      }),
    },
    "Испытание «Пять дней подряд»",
    "Завтра",
    "",
  ],
])("the trial's entry %#", (changes, name, chip, text) => {
  // No case has an action, since modelOf leaves canStart off here.
  expect(modelOf(changes).trial).toMatchObject({ name, chip, text, action: null });
});

test("steps are worded by the rules' version, and by the server where we have no words", () => {
  // The last id is also a name that plain objects inherit, so a bare lookup by id would find a
  // function where there are no words.
  const reqs = ["3.spheres", "5.days", "6.days", "constructor"].map((id) => step(id, 1));
  const wordsUnder = (rulesVersion: number) =>
    modelOf({ reqs }, rulesVersion).steps.map(({ label, note }) => `${label}|${note}`);
  // Both ids with days count the same thing but are worded differently, so the number before the
  // dot matters too.
  expect(wordsUnder(3)).toEqual([
    "Сферы тем|Темы из пяти разных сфер",
    "Дни практики|",
    "Дни после «Мастера»|",
    "С сервера|",
  ]);
  // The step still needs 5, so the four in this note comes from the rules' version and not from
  // the step.
  expect(wordsUnder(2)[0]).toBe("Сферы тем|Темы из четырёх разных сфер");
});
