/*
 * Checks which texts dayKey takes: 2028-02-29 is a leap day, while 2026-02-30 only looks like a
 * day.
 */
import * as v from "valibot";
import { expect, test } from "vitest";
import { dayKey } from "./atoms";

test("a day is one that the calendar has", () => {
  const days = ["2026-03-09", "2028-02-29", "2026-13-01", "2026-02-30", "2026-00-00", "2026-3-9"];
  expect(days.filter((day) => v.is(dayKey, day))).toEqual(["2026-03-09", "2028-02-29"]);
});
