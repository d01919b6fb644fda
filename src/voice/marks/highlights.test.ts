/*
 * Checks where phrases are found in a text, which of them are lit when they overlap, and how the
 * text is cut into pieces.
 */
import { expect, test } from "vitest";
import { findPhraseRange, highlightRanges, highlightSegments } from "./highlights";

// "İ" grows to two characters under plain `toLowerCase`, which would move "ну" from 2 to 3.
test.each([
  ["Нужно, ну", " ну ", 0, 7],
  ["ненужного", "Нужно", 0, 2],
  ["İ ну", "ну", 0, 2],
  ["ну, ну", "ну", 1, 4],
  ["нужно", "ну", 0, undefined],
  ["нужно", " ", 0, undefined],
])("in «%s» the phrase «%s» from %i on is at %s", (text, phrase, from, start) => {
  expect(findPhraseRange(text, phrase, from)?.start).toBe(start);
});

test("a phrase is lit once, and where none is given, words of the list are", () => {
  const text = "Ну, я уверен, ну да";
  const lit = (highlights: { kind: "filler" | "confident"; phrase: string }[]) =>
    highlightSegments(text, highlightRanges(text, highlights, [" ну ", "", "короче"])).map(
      (segment) => (segment.kind ? `[${segment.text}]` : segment.text),
    );
  expect(lit([])).toEqual(["[Ну]", ", я уверен, ну да"]);
  // "я уверен" claims 4 to 12, so "уверен, ну" at 6 to 16 is dropped, and "ну" is lit at its first
  // place.
  expect(
    lit([
      { kind: "confident", phrase: "я уверен" },
      { kind: "filler", phrase: "уверен, ну" },
      { kind: "filler", phrase: "ну" },
    ]),
  ).toEqual(["[Ну]", ", ", "[я уверен]", ", ну да"]);
  expect(highlightSegments("", [{ start: 0, end: 2, kind: "filler" }])).toEqual([]);
});
