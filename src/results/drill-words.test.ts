/*
 * Fixes the wording of the voice drills: how figures are rounded and signed, which Russian word
 * form follows a number, and what a retelling with lost thoughts is told.
 */
import { expect, test } from "vitest";
import { retellVerdictBody } from "./retell-verdict";
import {
  breathCyclesLine,
  firstBreathHint,
  formatDecimal,
  formatSignedDecimal,
  roundedDelta,
  semitoneWord,
  streakLine,
} from "./voice-warmup-words";

test("figures of the voice have at most one decimal, and a change has its sign", () => {
  expect([5, 5.25, 0.04, 2.95, null].map(formatDecimal)).toEqual(["5", "5,3", "0", "3", "—"]);
  expect([0, 1.25, -2.5].map(formatSignedDecimal)).toEqual(["+0", "+1,3", "-2,5"]);
  // Subtracting 9.2 from 11.5 leaves a binary remainder, so an exact 2.3 shows that the result is
  // rounded. An unknown earlier value gives null and not 0.
  expect([roundedDelta(11.5, 9.2), roundedDelta(12, 12), roundedDelta(5, null)]).toEqual([
    2.3,
    0,
    null,
  ]);
});

test("words follow their numbers", () => {
  // The word follows the number as displayed: 2.04 is shown as 2 and takes its form. A true
  // fraction such as 2.5 takes "полутона", and 21 is singular like 1.
  const halfTones = [null, 1, 2, 2.04, 2.5, 5, 21].map(semitoneWord);
  expect(halfTones.join(" ")).toBe(
    "полутонов полутон полутона полутона полутона полутонов полутон",
  );
  expect([0, 1, 4].map(streakLine)).toEqual([null, "Серия: 1 день", "Дней подряд: 4"]);
  expect([0, 12, 21].map(breathCyclesLine)).toEqual([null, "12 циклов дыхания", "21 цикл дыхания"]);
  expect(firstBreathHint(0)).toMatch(/один цикл — 14 секунд\.$/);
});

test("a retelling that lost thoughts hears how many", () => {
  // The count is of thoughts that were heard, out of three: 1 heard means two lost. Only the first
  // sentence is compared.
  const beginnings = [0, 1, 2].map((count) => retellVerdictBody("incomplete", count).split(".")[0]);
  expect(beginnings).toEqual([
    "Главные мысли не прозвучали",
    "Две главные мысли потерялись",
    "Одна из главных мыслей потерялась",
  ]);
});
