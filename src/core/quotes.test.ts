/*
 * Checks that inner quotes change their marks and that one cut off at either end gets its missing
 * half.
 */
import { expect, test } from "vitest";
import { inQuotes } from "./quotes";

test.each([
  ["говорить прямо", "«говорить прямо»"],
  ["сказать «нет» вовремя", "«сказать „нет“ вовремя»"],
  ["сказать «нет", "«сказать „нет“»"],
  ["нет» — это навык", "«„нет“ — это навык»"],
])("quotes inside quotes are the other ones: %s", (text, shown) => {
  expect(inQuotes(text)).toBe(shown);
});
