/*
 * Checks the card's texts and the line breaking as plain functions, without a canvas.
 */
import { expect, test } from "vitest";
import { wrap } from "./draw-progress-card";
import { buildProgressCard, type ProgressShareInput, progressCaption } from "./progress-card";

const cardOf = (input: Partial<ProgressShareInput>) =>
  buildProgressCard({
    trainer: "impromptu",
    before: 40,
    after: 55,
    criterion: null,
    fillersPer100: null,
    ...input,
  });

// The change is taken between the scores as shown: 60.4 and 60 both read 60, hence 0. NaN counts
// as 0, and 104.6 stops at 100.
test.each([
  [40, 55, "40 → 55: +15"],
  [55, 40, "55 → 40: −15"],
  [60.4, 60, "60 → 60: 0"],
  [Number.NaN, 104.6, "0 → 100: +100"],
])("scores of %s and %s are shown as whole ones", (before, after, line) => {
  const card = cardOf({ before, after });
  expect(`${card.before} → ${card.after}: ${card.delta}`).toBe(line);
});

test("what changed most stands below, and changes that nobody sees don't", () => {
  // Shown with one decimal at most: 3,3 and 1.
  const fillersPer100 = { before: 3.25, after: 1.04 };
  const detailOf = (delta: number) =>
    cardOf({ criterion: { key: "clarity", delta }, fillersPer100 }).detail;
  expect(detailOf(-2.6)).toBe("Ясность −3 · слова-паразиты: 3,3\u00A0→\u00A01 на 100 слов");
  // 0.4 rounds to no change, so the criterion is left out.
  expect(detailOf(0.4)).toBe("слова-паразиты: 3,3\u00A0→\u00A01 на 100 слов");
  expect(cardOf({}).detail).toBeNull();
  expect(progressCaption(cardOf({}))).toBe(
    "Моя речь за две попытки: 40 → 55. Тренирую речь в Sanvel.",
  );
});

test("lines are filled word by word", () => {
  // With one unit per letter, "раз два" takes 7 of 8, while the 13 letters of the next word fit
  // nowhere.
  const byLetters = (text: string) => text.length;
  expect(wrap("раз два необыкновенно три", 8, byLetters)).toEqual([
    "раз два",
    "необыкновенно",
    "три",
  ]);
});
