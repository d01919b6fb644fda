/*
 * Checks both limits, characters and words, and the rounding of the reading time.
 */
import { expect, test } from "vitest";
import { countOwnTextWords, isOwnTextTooLong, ownTextReadingSeconds } from "./own-text";

test("a speech may take ten minutes to read, and not a word more", () => {
  // These 1400 words are 8400 characters; padding brings them to exactly 16,000, so both limits
  // are reached and neither is exceeded.
  const tenMinutes = "слово ".repeat(1400);
  expect(isOwnTextTooLong(tenMinutes.padEnd(16_000))).toBe(false);
  expect(isOwnTextTooLong(`${tenMinutes}слово`)).toBe(true);
  expect(isOwnTextTooLong("я".repeat(16_001))).toBe(true);
});

test("the reading time follows the words, not the blanks", () => {
  expect(countOwnTextWords(" \n\u00a0 ")).toBe(0);
  expect(countOwnTextWords("Добрый  день,\nколлеги")).toBe(3);
  expect([1, 2, 140].map(ownTextReadingSeconds)).toEqual([0, 1, 60]);
});
