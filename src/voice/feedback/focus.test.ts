import { describe, expect, test } from "vitest";
import type { ScoreReason } from "../../api/schemas/coach-analysis";
import type { CriterionKey } from "../../api/schemas/criteria";
import { analysisWith, scoresOf } from "../testing";
import {
  cleanInsightText,
  cleanQuoteText,
  coachFocusAdvice,
  coachFocusFeedback,
  distinctFocusText,
  EMPTY_FOCUS,
  firstTipLowercased,
  hasFocusFeedback,
  retryLabelForFocus,
  tipCriteria,
} from "./focus";

const reasonsWith = (reasons: Partial<Record<CriterionKey, ScoreReason>>) => {
  const none = { quote: "", insight: "" };
  return {
    goalFit: none,
    clarity: none,
    structure: none,
    specificity: none,
    vocabulary: none,
    ...reasons,
  };
};

describe("the focus of an analysis", () => {
  test("is the first of the weakest criteria, with its words and the tip that is about it alone", () => {
    const analysis = analysisWith({
      scores: scoresOf(80, { clarity: 55, structure: 55 }),
      scoreReasons: reasonsWith({
        clarity: { quote: " «Ну, это всё сложно»", insight: "40–69: мысль теряется" },
      }),
      growthPoints: ["—", "Скажите проще и приведите случай.", "Начните проще."],
    });
    const focus = coachFocusFeedback(analysis);
    expect(focus).toEqual({
      metric: { key: "clarity", label: "Ясность", value: 55 },
      title: null,
      quote: "Ну, это всё сложно",
      note: "Мысль теряется",
      doIt: "Начните проще.",
    });
    expect(retryLabelForFocus(focus, "Ещё раз")).toBe("Ещё раз — проще и яснее");
  });

  test("takes a tip about something else when none fits, and says so on the button", () => {
    const analysis = analysisWith({
      scores: scoresOf(80, { vocabulary: 20 }),
      growthPoints: ["Добавьте вывод.", "Закончите просьбой."],
    });
    const focus = coachFocusFeedback(analysis);
    expect([focus.doIt, focus.looseTip]).toEqual(["Добавьте вывод.", true]);
    expect(retryLabelForFocus(focus, "Ещё раз")).toBe("Ещё раз — с этим советом");
  });

  test("without any tip leaves the next drill as it stands", () => {
    const analysis = analysisWith({ growthPoints: ["—"], nextDrill: " – " });
    expect(coachFocusFeedback(analysis).doIt).toBeNull();
    expect(coachFocusAdvice(analysis)).toBe(" – ");
  });
});

test.each<[string, CriterionKey[]]>([
  ["Уберите «короче» и добавьте пример", ["specificity", "vocabulary"]],
  ["Оставьте «сложно» в прошлом", ["clarity"]],
  ["Фразу это всё сложно разбейте на две цифры", ["clarity"]],
  ["Поставьте точку опоры", ["structure"]],
  ["Сделайте прицельнее", []],
])("the tip «%s» is about %j", (tip, criteria) => {
  const reasons = reasonsWith({ clarity: { quote: "«Это всё сложно»", insight: "" } });
  expect(tipCriteria(tip, reasons)).toEqual(criteria);
});

test("what the model wrote is shown without its wrapping", () => {
  expect([" „Да“ ", "«»", "—"].map(cleanQuoteText)).toEqual(["Да", null, null]);
  expect(cleanInsightText("0 - 19 : нет вывода")).toBe("Нет вывода");
  expect(firstTipLowercased(["—", "Скажите главное"])).toBe("скажите главное");
  expect(firstTipLowercased(["AI-разбор показал"])).toBe("AI-разбор показал");
});

test("nothing is said twice", () => {
  expect(distinctFocusText("Добавьте ещё пример!", ["", "И… добавьте еще пример, да"])).toBeNull();
  expect(distinctFocusText("Добавьте пример", [null, "Добавьте"])).toBe("Добавьте пример");
  expect(distinctFocusText("—", [])).toBeNull();
});

test("a note alone is no feedback", () => {
  expect(hasFocusFeedback({ ...EMPTY_FOCUS, note: "Тихо" })).toBe(false);
  expect(hasFocusFeedback({ ...EMPTY_FOCUS, doIt: "Громче" })).toBe(true);
  expect(retryLabelForFocus(null, "Ещё раз")).toBe("Ещё раз");
});
