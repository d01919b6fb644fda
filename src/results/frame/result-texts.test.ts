/*
 * Checks the short Russian texts of a result: the scale line, the analysis time and the binding of
 * words that should not be parted.
 */
import { expect, test } from "vitest";
import { bindWords } from "../../ui/kit/BoundText";
import { analysisTimeLine } from "./analysis-time";
import { resultScaleLine } from "./result-band";

// Pairs 70 with 69 and 40 with 39 to hold both band edges; 1, 2 and 11 points left need three
// different word forms.
test.each([
  [100, "из 100 · хорошо от 70"],
  [70, "из 100 · хорошо от 70"],
  [69, "из 100 · до «хорошо» 1 балл"],
  [68, "из 100 · до «хорошо» 2 балла"],
  [59, "из 100 · до «хорошо» 11 баллов"],
  [40, "из 100 · до «хорошо» 30 баллов"],
  [39, "из 100 · начните с главного ниже"],
])("a score of %i is told how far it is to the next band", (score, line) => {
  expect(resultScaleLine(score)).toBe(line);
});

// 9960 stays below ten seconds yet rounds up to "10,0".
test.each([
  [4240, "Разбор за 4,2 с"],
  [9960, "Разбор за 10,0 с"],
  [12_600, "Разбор за 13 с"],
  [0, null],
  [-5, null],
  [Number.NaN, null],
  [null, null],
])("%d ms of analysis read %j", (ms, line) => {
  expect(analysisTimeLine(ms)).toBe(line);
});

test("short words, dashes and units go with what they belong to", () => {
  expect(bindWords("Мысль понятна, не хватает примера — 20–30 см от лица")).toEqual([
    "Мысль",
    "понятна,",
    "не хватает",
    "примера —",
    "20–30 см от лица",
  ]);
});
