/*
 * Checks the readers at their edges: what Number would turn into a number, such as true or an
 * empty text, must still count as absent.
 */
import { expect, test } from "vitest";
import { asRecord, listOf, numberValue, stringValue } from "./readers";

test.each([
  [" 7 ", 7],
  ["0x1F", 31],
  ["1e3", 1000],
  [0, 0],
  ["", undefined],
  ["  ", undefined],
  ["12px", undefined],
  ["Infinity", undefined],
  [true, undefined],
  [null, undefined],
  [[5], undefined],
  [Number.NaN, undefined],
])("the number in %j is %j", (value, number) => {
  expect(numberValue(value)).toBe(number);
});

test("a text may be blank but not empty, and only things with fields are records", () => {
  expect([" ", "", 5].map(stringValue)).toEqual([" ", undefined, undefined]);
  expect([["a"], null, 5, "text"].map(asRecord)).toEqual([["a"], {}, {}, {}]);
});

test("a list keeps what could be read, and anything else is an empty one", () => {
  expect(listOf(["a", 5, "", "b"], stringValue)).toEqual(["a", "b"]);
  // An array-like object is no list, though it has a length and an item.
  expect(listOf({ length: 1, 0: "a" }, stringValue)).toEqual([]);
});
