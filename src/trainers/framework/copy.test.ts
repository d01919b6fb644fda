/*
 * Pins down how durations are rounded and which help lines each trainer shows with a lever.
 */
import { expect, test } from "vitest";
import { formatDurationRu, trainerHowLines } from "./copy";

// 70 and 100 seconds go to the nearest minute, while 90 and 150 keep their half.
test.each([
  [-5, "0 секунд"],
  [21, "21 секунда"],
  [45, "45 секунд"],
  [60, "1 минута"],
  [70, "1 минута"],
  [90, "1,5 минуты"],
  [100, "2 минуты"],
  [150, "2,5 минуты"],
  [300, "5 минут"],
])("%i seconds are %s", (seconds, text) => {
  expect(formatDurationRu(seconds)).toBe(text);
});

// Three matches, because each of the three trainers mentions the button once.
test("with a lever no help sends to a column, where a touch spins it, nor to modes above", () => {
  const help = (["trainer", "situation", "speech"] as const).flatMap(trainerHowLines).join(" ");
  expect(help).not.toMatch(/колонк|сверху/i);
  expect(help.match(/нажмите «Выбрать…»/g)).toHaveLength(3);
});

test("diction's cards can't be repeated from the newer entry", () => {
  expect(trainerHowLines("tongue")).toHaveLength(2);
  expect(trainerHowLines("trainer")).toHaveLength(3);
});
