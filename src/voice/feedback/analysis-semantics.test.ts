/*
 * Checks the sentence about coverage and the choice of examples, both as plain functions. The
 * inputs are untidy on purpose, with stray spaces, full stops and dashes, because the results are
 * put on the screen as they are.
 */
import { expect, test } from "vitest";
import type { TopicSemantics } from "../../api/schemas/coach-analysis";
import { analysisWith } from "../testing";
import { analysisExamples, coverageLine } from "./analysis-semantics";

const semanticsWith = (changes: Partial<TopicSemantics>): TopicSemantics => ({
  coverage: "partial",
  core: "",
  missing: "",
  fragments: [],
  unclear: 0,
  ...changes,
});

// The ending ".!" is cut so that the sentence closes with one full stop. A lone full stop or dash
// leaves nothing to name, and full coverage ignores what is missing.
test.each([
  ["partial", " Пример из жизни.! ", "Тема раскрыта частично. Не хватило: пример из жизни."],
  ["partial", " . ", "Тема раскрыта частично."],
  ["partial", "—", "Тема раскрыта частично."],
  ["none", "Вывод", "Тема не раскрыта. Не хватило: вывод."],
  ["full", "Вывод", "Тема раскрыта."],
] as const)("coverage %s without «%s»", (coverage, missing, line) => {
  expect(coverageLine(semanticsWith({ coverage, missing }))).toBe(line);
});

test("examples are the given ones, or else the improved answer", () => {
  const examplesOf = (changes: Partial<TopicSemantics>, improvedAnswer = "Это, сука, важно") =>
    analysisExamples(analysisWith({ improvedAnswer, semantics: semanticsWith(changes) }));
  const example = (text: string) => ({ label: " Короче ", text });

  // The blank example is dropped first; the one left still beats the improved answer, although
  // `example` is true.
  expect(examplesOf({ examples: [example(" "), example(" Да. ")], example: true })).toEqual([
    { label: "Короче", text: "Да." },
  ]);
  expect(examplesOf({ example: true })).toEqual([{ label: "", text: "Это, с***, важно" }]);
  // A blank improved answer yields no example, not an empty one.
  expect(examplesOf({ example: true }, " ")).toEqual([]);
  expect(examplesOf({ example: false })).toEqual([]);
});
