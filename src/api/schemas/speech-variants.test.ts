/*
 * Tests the gap in an example sentence, the counting of words and the rules for a set of variants.
 * The variants are checked by their first message, with undefined for a valid set.
 */
import * as v from "valibot";
import { expect, test } from "vitest";
import {
  countPhraseWords,
  fillVariantGap,
  speechVariantsSchema,
  variantGapRanges,
} from "./speech-variants";

test("one's own case goes into the gap, and into nothing that only looks like it", () => {
  // The pattern ignores case, so both places are filled. "$1" must come out as written and not be
  // read as a reference to a group.
  expect(fillVariantGap("Ваш случай. Например, ваш случай!", "ремонт за $1")).toBe(
    "ремонт за $1. Например, ремонт за $1!",
  );
  // "Да, " takes 4 units and the gap 10, hence 4 to 14.
  expect(variantGapRanges("Да, ваш случай")).toEqual([{ start: 4, end: 14 }]);
  // The last one begins with a letter of two units. Looking at the second unit alone would miss
  // that it is a letter.
  const lookalikes = ["вашслучай", "ваш случайный", "неваш случай", "𐐷ваш случай"];
  expect(lookalikes.flatMap(variantGapRanges)).toEqual([]);
});

test("a hyphen or an apostrophe keeps a word together", () => {
  // The dash between spaces and the ellipsis add no words.
  expect(countPhraseWords("Кто-то — don't, 2 раза…")).toBe(4);
});

const EXAMPLE = "Например, ваш случай.";

test.each<[string, object, string?]>([
  ["the example alone", { withExample: EXAMPLE }],
  ["as many words as allowed", { direct: "да ".repeat(35) }],
  ["none at all", {}, "No variant"],
  ["two lines", { direct: "Раз\nдва" }, "A variant is one line of text"],
  [
    "an example without a gap",
    { withExample: "Нет" },
    "The example must carry the gap exactly once",
  ],
  ["a gap elsewhere", { direct: EXAMPLE }, "Only the example has the gap"],
  ["a word too many", { direct: "да ".repeat(36) }, "Too many words"],
])("variants with %s", (_, variants, fault) => {
  const { issues } = v.safeParse(speechVariantsSchema, { source: "ai", ...variants });
  expect(issues?.[0].message).toBe(fault);
});

test("variants with an unknown field are refused", () => {
  expect(v.is(speechVariantsSchema, { source: "ai", direct: "Я помогаю", note: "" })).toBe(false);
});
