/*
 * Runs `impromptuNextTrainers` over a table of cases and checks both suggestions. The cases cover
 * a tie of all criteria, a tie of two, a weakest criterion that already leads to `speech`, and a
 * missing filler count.
 */
import { expect, test } from "vitest";
import { scoresOf } from "../../../voice/testing";
import { impromptuNextTrainers } from "./next-trainers";

const CALM = "Паразитов немного. Разомнитесь перед следующей записью.";
const WARM_UP = "Разомнитесь перед следующей записью.";

// Each case runs with a limit of 3 fillers. The values 2.9 and 3 stand on either side of it: the
// first still counts as few, the second doesn't.
test.each([
  {
    name: "all the same",
    scores: scoresOf(55),
    fillers: 2.9,
    first: ["situation", "Все критерии — по 55."],
    second: ["tongue", CALM],
  },
  {
    name: "two are the lowest",
    scores: scoresOf(70, { clarity: 40, vocabulary: 40.4 }),
    fillers: 3,
    first: ["diagnosis", "Ясность и Словарь — по 40, ниже других."],
    second: [
      "speech",
      "Слова-паразиты и заминки: 3 на 100 слов. Проговорите речь по суфлёру без них.",
    ],
  },
  {
    name: "the teleprompter isn't named twice",
    scores: scoresOf(70, { structure: 50 }),
    fillers: 8,
    first: ["speech", "Структура 50 — ниже других."],
    second: ["tongue", WARM_UP],
  },
  {
    name: "nobody counted the fillers",
    scores: scoresOf(70, { specificity: 50 }),
    fillers: null,
    first: ["trainer_research", "Конкретика 50 — ниже других."],
    second: ["tongue", WARM_UP],
  },
])("where to go on: $name", ({ scores, fillers, first, second }) => {
  const [weakest, fluency] = impromptuNextTrainers(scores, fillers, 3);
  // The first reason goes on with advice from `TRAINER_ADVICE`, so it is cut to the length of the
  // expected opening, and the advice can be reworded without touching the table. The second reason
  // has to match in full.
  expect([weakest.id, weakest.reason.slice(0, first[1]?.length)]).toEqual(first);
  expect([fluency.id, fluency.reason]).toEqual(second);
});
