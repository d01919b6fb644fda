import { expect, test } from "vitest";
import { formatShortDuration } from "./modes";

test("settings tell times as short as they can", () => {
  expect([45, 60, 90, 600].map(formatShortDuration)).toEqual([
    "45 с",
    "1 мин",
    "1.5 мин",
    "10 мин",
  ]);
});
