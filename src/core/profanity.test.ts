/*
 * Checks what is masked and what only resembles it.
 */
import { expect, test } from "vitest";
import { maskProfanity, maskWord } from "./profanity";

test("swearing shows its first letter, and the rest of the text stays as it was", () => {
  // A stress mark or a hyphenated ending goes under the stars with its word, while the quotes and
  // punctuation around it stay.
  expect(maskProfanity("Ну и Су\u0301ка, на́хуй-то! Ёбаный «похер» — э…")).toBe(
    "Ну и С***, н***! Ё*** «п***» — э…",
  );
  // The emoji is kept as one whole character, not half of a surrogate pair.
  expect(maskWord(" 😀блин ")).toBe("😀***");
  expect(maskWord(" ")).toBe("");
});

test.each(["долбаёб", "хуле", "хули", "суку", "суке", "сучка", "сукин"])("%s is masked", (word) => {
  expect(maskProfanity(`Вот ${word}.`)).toBe(`Вот ${word[0]}***.`);
});

test("words that only look like it are shown", () => {
  const harmless =
    "Учебный год, хлеба, сразу, страховка, сражение, оскорблять, Херсон, херувим, суккулент, " +
    "Екатеринбург, Ебург, мудрый, команда, небо, психуя, подстрахуй, гондола, " +
    "хулиган, сукно, сучок, долбать, употреблять";
  expect(maskProfanity(harmless)).toBe(harmless);
});
