/*
 * Checks how past analyses become a profile of criteria, and how the weakest of these becomes the
 * next step. `analysis` dates its sessions back from the real clock and takes scores in the order
 * of CRITERION_KEYS, so the periods are tested through dates alone. Each profile is built first
 * and then handed to weakestCriterionStep, with `ALL` standing for every base trainer being on.
 */
import { expect, test } from "vitest";
import { CRITERION_KEYS } from "../../api/schemas/criteria";
import { BASE_TRAINER_KEYS } from "../../api/trainers/start-now";
import { signedDeltaText } from "../../core/numbers-ru";
import { buildCriteriaProfile, weakestCriterionStep } from "./criteria-profile";

const ALL = new Set(BASE_TRAINER_KEYS);

const analysis = (daysAgo: number, ...scores: number[]) => ({
  createdAt: new Date(Date.now() - daysAgo * 86_400_000).toISOString(),
  scores: Object.fromEntries(CRITERION_KEYS.map((key, index) => [key, scores[index]])),
});

test("the last 30 days are held against the 30 before, and the weakest criterion is the next step", () => {
  // The first criterion averages 72 and 75 to 73.5, shown as 74, against 70 from day 40: +4. Day
  // 61 is outside both periods; if counted, its zeros would halve the earlier means.
  const profile = buildCriteriaProfile([
    analysis(1, 72, 64, 41, 80, 58),
    analysis(29, 75, 61, 40, 77, 59),
    analysis(40, 70, 70, 35, 79, 59),
    analysis(61, 0, 0, 0, 0, 0),
  ]);
  expect(profile?.criteria.map(({ score, delta }) => `${score} ${signedDeltaText(delta)}`)).toEqual(
    ["74 +4", "63 −7", "41 +6", "79 0", "59 0"],
  );
  expect(weakestCriterionStep(profile, ALL)).toMatchObject({
    trainer: "speech",
    title: "Структура — 41, ниже других",
    body: "Соберите тезис, пример и вывод, затем проговорите по суфлёру.",
  });
  // The step is dropped, not passed on to the next weakest criterion.
  const withoutSpeech = new Set(BASE_TRAINER_KEYS.filter((id) => id !== "speech"));
  expect(weakestCriterionStep(profile, withoutSpeech)).toBeNull();
});

test("without a recent analysis all count, and nothing is compared", () => {
  // Day 35 would belong to the earlier period, but with nothing recent both dated analyses are
  // averaged: 40 and 60 give 50.
  const profile = buildCriteriaProfile([analysis(35, 40), analysis(90, 60), {}]);
  expect(profile).toMatchObject({
    period: "all",
    analyses: 2,
    criteria: [{ key: "goalFit", score: 50, delta: null }],
  });
  expect(buildCriteriaProfile([{}])).toBeNull();
});

test.each([
  [[60, 60, 60, 60, 60], "Все критерии — по 60", "situation", 0],
  [[70, 50, 70, 50, 50], "Ясность, Конкретика и Словарь — по 50, ниже других", "diagnosis", 3],
])("equal scores %j share the title", (scores, title, trainer, marked) => {
  const profile = buildCriteriaProfile([analysis(1, ...scores)]);
  expect(weakestCriterionStep(profile, ALL)).toMatchObject({ title, trainer });
  expect(profile?.criteria.filter(({ weakest }) => weakest)).toHaveLength(marked);
});
