/*
 * Pins rounding to tenths with a comma, without a trailing or negative zero.
 */
import { expect, test } from "vitest";
import { formatTenthsRu } from "./numbers-ru";

test.each([
  [4.25, "4,3"],
  [5, "5"],
  [-0.04, "0"],
])("%d is written %s", (value, text) => {
  expect(formatTenthsRu(value)).toBe(text);
});
