/*
 * Checks the helpers that turn a model's analysis into a score, clean texts, one next step and a
 * history row. Most cases are about `chooseNextAction`: first the model's own step, then the
 * limits for offering an expert, then the ways in which a text can name a material.
 */
import { describe, expect, test } from "vitest";
import { analysisWith, scoresOf } from "../testing";
import {
  analysisHistoryDigest,
  chooseNextAction,
  cleanModelText,
  cleanModelTexts,
  overallScore,
} from "./analysis";

// The mean is rounded: 352 / 5 = 70.4 gives 70, 353 / 5 = 70.6 gives 71, and 0.5 goes up to 1. No
// scores give 0, not NaN.
test.each([
  [[70, 71, 70, 71, 70], 70],
  [[70, 71, 70, 71, 71], 71],
  [[1, 0], 1],
  [[], 0],
])("the scores %j are %i overall", (scores, overall) => {
  expect(overallScore(Object.fromEntries(scores.entries()))).toBe(overall);
});

test("what the model left blank is no text", () => {
  expect([" — – - ", "", null, undefined].map(cleanModelText)).toEqual([null, null, null, null]);
  expect(cleanModelTexts([" слово ", "—"])).toEqual(["слово"]);
});

/**
 * In capitals, so that the tests can see ids being put into lower case.
 */
const ID = "3F2B8C1E-5D4A-4C6B-9E7F-0A1B2C3D4E5F";
const LABEL = "Открыть материал по теме";

describe("the next step", () => {
  // The blank label and reason make the fallbacks visible: a default label, and a reason taken
  // from the analysis.
  const material = { kind: "material", label: " ", why: " " } as const;

  test("is the model's own, as long as it leads somewhere", () => {
    const own = { kind: "talsa", label: "Позвать", why: "Поможет" } as const;
    expect(chooseNextAction(analysisWith({ nextAction: own }))).toEqual(own);

    // The step has no id, so it is found in the drill's text. The line break and tab in that text
    // shrink to one space in the reason.
    const named = analysisWith({ nextAction: material, nextDrill: `Откройте\n\t ${ID}.` });
    expect(chooseNextAction(named)).toEqual({
      kind: "material",
      id: ID.toLowerCase(),
      label: LABEL,
      why: `Откройте ${ID}.`,
    });
    // No text names a material, so the step turns into practice but keeps the model's reason,
    // trimmed.
    const nowhere = analysisWith({ nextAction: { ...material, why: " Почитайте " } });
    expect(chooseNextAction(nowhere)).toMatchObject({ kind: "practice", why: "Почитайте" });
  });

  const LOW = "Оценка низкая и надёжная — живой взгляд даст больше, чем ещё один текст.";
  // 0.75 and 40 are both still inside the limits; at 0.74 even a score of 10 brings no expert.
  // With a score of 80, a word such as "Эксперт" has to appear in the texts.
  test.each([
    [0.75, 40, "", "talsa", LOW],
    [0.74, 10, "", "practice", "Скажите короче."],
    [0.9, 80, "Нужен Эксперт.", "talsa", "Здесь уже полезен живой взгляд специалиста."],
    [0.9, 80, "Всё ясно.", "practice", "Скажите короче."],
  ])("with confidence %d, score %i and «%s» is %s", (confidence, score, summary, kind, why) => {
    const analysis = analysisWith({
      confidence,
      summary,
      scores: scoresOf(score),
      nextDrill: "Скажите короче.",
    });
    expect(chooseNextAction(analysis)).toMatchObject({ kind, why });
  });

  // A slug keeps its case, a UUID doesn't. After "buy__" the UUID has no word boundary before it,
  // so it is found as a slug instead. Digits alone are no slug.
  test.each([
    ["Прочитайте статью, slug: strong-Start", "strong-Start"],
    ["item__pauses_2", "pauses_2"],
    [`Material_id = ${ID}`, ID.toLowerCase()],
    [`buy__${ID}`, ID.toLowerCase()],
    ["Прочитайте статью, slug: 12345", undefined],
    ["Прочитайте статью", undefined],
  ])("of «%s» leads to %s", (summary, id) => {
    // Confidence of 0.5 keeps the expert step out of the way.
    const { kind, ...action } = chooseNextAction(analysisWith({ summary, confidence: 0.5 }));
    expect([kind, action.id]).toEqual([id ? "material" : "practice", id]);
  });

  test("says why in a few lines at most", () => {
    const why = (nextDrill: string) => chooseNextAction(analysisWith({ nextDrill })).why;
    expect(why("я".repeat(280))).toHaveLength(280);
    // 278 letters, a space and two more make 281, one over the limit; the cut drops the space
    // before the ellipsis.
    expect(why(`${"я".repeat(278)} яя`)).toBe(`${"я".repeat(278)}…`);
  });
});

test("the history remembers the score, the advice and the material", () => {
  const analysis = analysisWith({ scores: scoresOf(64), summary: "slug: pauses — прочитайте" });
  expect(analysisHistoryDigest(analysis)).toEqual({
    score: 64,
    summary: "slug: pauses — прочитайте",
    recommendations: analysis.growthPoints,
    materialIds: ["pauses"],
    nextAction: chooseNextAction(analysis),
  });
  // The key is absent when there is no material, not an empty list.
  expect(analysisHistoryDigest(analysisWith({}))).not.toHaveProperty("materialIds");
});
