/*
 * Pins the Russian wording of the mode helpers: whole minutes lose their decimals, half minutes
 * keep one, and the help text follows the layout given by `hasLever`.
 */
import { expect, test } from "vitest";
import { formatShortDuration, gameHowLines } from "./modes";

test("settings tell times as short as they can", () => {
  expect([45, 60, 90, 600].map(formatShortDuration)).toEqual([
    "45 с",
    "1 мин",
    "1.5 мин",
    "10 мин",
  ]);
});

// Joined into one string so that a pattern can check the order across separate lines.
test("the help names the way to a sphere and the place of the mode as the entry has them", () => {
  const helpOf = (hasLever: boolean) => gameHowLines("cuff", hasLever).join(" ");
  expect(helpOf(false)).toMatch(/колонки «О чём».* Режим сверху:/);
  expect(helpOf(true)).toMatch(/нажмите «Выбрать…».* Режим — в «Ещё…»:/);
});
