/*
 * Checks which noun form follows a number: 11 to 14 differ from 21 and 22, and signs and fractions
 * don't count.
 */
import { expect, test } from "vitest";
import { countWithPluralRu, dayWord } from "./plural-ru";

test.each([
  ["день", [1, 21, 101, -1, 1.7]],
  ["дня", [2, 3, 4, 22, 104]],
  ["дней", [0, 5, 11, 12, 14, 19, 25, 111, 112]],
])("%s", (word, numbers) => {
  expect(new Set(numbers.map(dayWord))).toEqual(new Set([word]));
});

test("a number stands with its word", () => {
  expect(countWithPluralRu(42, "слово", "слова", "слов")).toBe("42 слова");
});
